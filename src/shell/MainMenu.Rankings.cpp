// The leaderboard and the weekly contest among the entries of the main screen. With each reply the server also tells its
// time, on which all daily entries wait.

#include "shell/MainMenu.h"

#include "core/screens/UIExtension.h"
#include "daily/tasks/DailyGuideManager.h"
#include "engine/platform/Reachability.h"
#include "engine/scene/Fields.h"
#include "state/CurrencyManager.h"
#include "state/ValidateManager.h"

namespace Corvane
{
namespace
{

const auto& LastReply()
{
    return RankingsAPIClient::GetAPIClient().Last();
}

} // namespace

void MainMenu::DescribeRankings(engine::Fields& f)
{
    f("rangkings", rangkings);
    f("rangkingsText", rangkingsText);
    f("rangkingsTime", rangkingsTime);
    f("activityRankingsButton", activityRankingsButton);
    f("OpenRankings", &MainMenu::OpenRankings);
    f("OpenActivityRankings", &MainMenu::OpenActivityRankings);
}

void MainMenu::FollowRankings()
{
    const auto submit = [] { RankingManager::SubmitCurrentUserData(false, false); };
    m_Events += CurrencyManager::OnFirebaseUserIdSet.Subscribe(submit);
    m_Events += CurrencyManager::OnKingLevelUp.Subscribe([submit](int) { submit(); });
    m_Events += CurrencyManager::OnGoldenCupNumUpdate.Subscribe(
        [] { RankingManager::SubmitCurrentUserData(false, true); });
    m_Events += RankingManager::OnGetUserDataReady.Subscribe(this, &MainMenu::OnRankingsServerDataReady);
    m_Events += DailyGuideManager::OnRankingOpen.Subscribe(this, &MainMenu::OpenRankings);
}

void MainMenu::RefreshRankings()
{
    CurrencyManager& store = CurrencyManager::Instance();
    const bool isOpen = store.IsRankingOpen();
    rangkings->SetActive(isOpen);
    activityRankingsButton->SetActive(isOpen);
    store.SetTrophyObject(isOpen ? rangkings.Get() : nullptr);
    ShowRewardTime();
    if (isOpen && !LastReply())
        RankingManager::SubmitCurrentUserData(false, false);
    else
        AskForTime();
}

void MainMenu::ShowRewardTime()
{
    constexpr double BetweenLooks = 60;
    rangkingsText->SetKey(LastReply() ? "Leaderboard" : "Loading...");
    rangkingsTime->SetContent(LastReply() ? RankingManager::CalculateGetRewardTime().value_or("") : "");
    StopRoutine(m_RewardClock);
    m_RewardClock = CallAfter(BetweenLooks, [this] { ShowRewardTime(); });
}

// A token vouches for the device's clock for two hours.
void MainMenu::AskForTime()
{
    if (ValidateManager::IsTimeValidated() || !engine::Reachability::IsReachable())
        return;
    const auto show = [self = engine::Ref<MainMenu>(this)](const std::string&) {
        if (self)
            self->RefreshDaily();
    };
    RankingsAPIClient::GetAPIClient().RequestToken(CurrencyManager::Instance().GetRUuid(), show,
                                                   [](const std::string&) {});
}

void MainMenu::RefreshDaily()
{
    RefreshQuestInfo();
    RefreshIdle();
    RefreshWheelSpin();
    RefreshDailyBonus();
}

void MainMenu::OnRankingsServerDataReady(const RankingManager::Response& response)
{
    constexpr double BeforeReward = 0.8;
    if (!IsActiveAndEnabled())
        return; // the next one counts as much
    RefreshDaily();
    ShowRewardTime();
    StopRoutine(m_Celebration);
    m_Celebration = StartRoutine(CelebrateRank());
    if (!response.isLoop)
        CallAfter(BeforeReward, [reset = response.goldCupReset.lastReset, rank = response.userRankLast.goldCupRank] {
            RankingManager::OpenRewardForm(reset, rank);
        });
}

engine::Routine MainMenu::CelebrateRank()
{
    const IsFree isFree{Object().FindDeep("StartBtn")};
    co_await engine::Until(isFree);
    RankingManager::OpenRankingsGoldCupLevelUpForm();
}

void MainMenu::OpenRankings()
{
    if (DailyGuideManager::HasRankingGuide())
        DailyGuideManager::ResetDailyGuide();
    if (RankingManager::IsBlacklisted())
        return;
    if (LastReply())
        UIExtension::OpenUIForm(UIFormId::RankingsForm, *LastReply());
    else if (engine::Reachability::IsReachable())
        RankingManager::SubmitCurrentUserData(false, false);
    else
        UIExtension::OpenUIForm(UIFormId::NetworkNoticeForm, 1);
}

void MainMenu::OpenActivityRankings()
{
    UIExtension::OpenUIForm(UIFormId::ActivityRankingsForm);
}

} // namespace Corvane
