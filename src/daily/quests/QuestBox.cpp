/*
 * Shows a chest as taken, claimable or still locked, and pays it out on a tap. Refresh works this
 * out from the saved chests and the medals of QuestManager, and remembers whether the chest is a
 * weekly one. CliamReward repeats that check before it pays and falls back to the bubble when the
 * chest can't be opened. The active state of claimable is what carries the answer from Refresh to
 * CliamReward.
 */
#include "daily/quests/QuestBox.h"

#include "badges/RedPointManager.h"
#include "core/GameEntry.h"
#include "core/NumberUtility.h"
#include "daily/quests/QuestManager.h"
#include "engine/base/EnumNames.h"
#include "engine/platform/Reachability.h"
#include "engine/scene/Fields.h"
#include "rewards/PackRewards.h"
#include "state/CurrencyManager.h"

#include <algorithm>

namespace Corvane
{

REGISTER_COMPONENT(QuestBox);

namespace
{

constexpr double BoxBubbleSeconds = 1.5;

constexpr std::string_view BoxKinds[] = {"Diamond", "Coin", "BlueBottle", "YellowBottle", "Kingexp", "AdsCard"};
constexpr PackRewards BoxRewards{BoxKinds};

// What no chest holds would be coins.
PackRewardType KindOf(const std::string& name)
{
    // Find is dereferenced only for a name from BoxKinds, so each name added there must also be
    // one of PackRewardType.
    const bool isHeld = std::ranges::find(BoxKinds, name) != std::end(BoxKinds);
    return isHeld ? *engine::EnumNames::Find<PackRewardType>(name) : PackRewardType::Coin;
}

} // namespace

void QuestBox::Describe(engine::Fields& f)
{
    f("id", id);
    f("theDay", theDay);
    for (size_t i = 0; i < m_Rewards.size(); ++i) {
        const std::string number = std::to_string(i + 1);
        // The type is described by its name, in a local string that the call may overwrite; KindOf
        // then turns it back.
        std::string type(engine::EnumNames::Of(m_Rewards[i].type));
        f("bonusType" + number, type);
        m_Rewards[i].type = KindOf(type);
        f("amount" + number, m_Rewards[i].amount);
        f("bonusNum" + number, m_Rewards[i].label);
    }
    f("awardButton", awardButton);
    f("completed", completed);
    f("unCompleted", unCompleted);
    f("claimable", claimable);
    f("bubble", bubble);
    f("CliamReward", &QuestBox::CliamReward);
    f("BubbleStatus", &QuestBox::BubbleStatus);
}

void QuestBox::OnStarted()
{
    unCompleted->SetContent(std::to_string(theDay));
    for (const Reward& reward : m_Rewards)
        reward.label->SetContent(NumberUtility::FormatNumber(reward.amount));
}

void QuestBox::OnDisabled()
{
    // A box that is enabled again starts with its bubble closed, even if the timer hadn't run out.
    bubble->SetActive(false);
}

bool QuestBox::IsTaken() const
{
    const std::vector<QuestDO> taken = CurrencyManager::Instance().GetQuestDailyBoxs(m_IsWeekly);
    const auto mine = std::ranges::find(taken, id, &QuestDO::id);
    return mine != taken.end() && mine->getReward;
}

void QuestBox::Refresh(bool isWeekly)
{
    m_IsWeekly = isWeekly;
    const bool isTaken = IsTaken();
    completed->SetActive(isTaken);
    unCompleted->Object().SetActive(!isTaken);
    claimable->SetActive(!isTaken && QuestManager::GetMedalNum(isWeekly) >= theDay);
}

void QuestBox::CliamReward()
{
    QuestManager::RefreshQuestByDate(); // a new day may have begun unseen
    // The turn of the day may have emptied medals and chests, and the test below reads what this
    // sets.
    Refresh(m_IsWeekly);
    if (!engine::Reachability::IsReachable() || !claimable->IsActiveSelf())
        return BubbleStatus();

    {
        const framework::HoldSaves together;
        CurrencyManager::Instance().addOrUpdateQuestDailyBox(id, m_IsWeekly);
        for (const Reward& reward : m_Rewards)
            if (reward.amount > 0) {
                // The claim is reported once per reward, so a chest with two amounts above 0
                // reports twice.
                BoxRewards.Give(reward.type, reward.amount, *awardButton);
                QuestManager::ReportClaim(m_IsWeekly);
            }
    }
    RedPointManager::Refresh(RedPointId::Quest);
    OnGetRewardUpgrade.Raise();
}

void QuestBox::BubbleStatus()
{
    // A timer left from an earlier tap would cut the next bubble short: opened at 0 s, closed at 1
    // s and opened again at 1.2 s, it would vanish at 1.5 s.
    StopRoutine(m_Closing);
    bubble->SetActive(!bubble->IsActiveSelf());
    if (bubble->IsActiveSelf())
        m_Closing = CallAfter(BoxBubbleSeconds, [this] { bubble->SetActive(false); });
}

} // namespace Corvane
