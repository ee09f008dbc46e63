/*
 * Shows a quest with its progress and rewards, and pays it when its button is pressed. Pay is
 * static and takes only an id and a place to fly from, so the quick button on the main screen uses
 * it as well. It checks the quest anew against QuestManager rather than relying on what the row
 * shows, and leaves it to the caller to have the screens redrawn.
 */
#include "daily/quests/QuestDaily.h"

#include "badges/RedPointManager.h"
#include "core/GameEntry.h"
#include "core/LocalStringUtils.h"
#include "core/visual/ColorUtils.h"
#include "daily/quests/QuestManager.h"
#include "datatables/DailyTables.h"
#include "engine/scene/Fields.h"
#include "rewards/PackRewards.h"

namespace Corvane
{

REGISTER_COMPONENT(QuestDaily);

namespace
{

constexpr std::string_view QuestKinds[] = {"Diamond"};
constexpr PackRewards QuestRewards{QuestKinds};

void ShowAmount(engine::SceneObject& reward, engine::Text& label, int amount)
{
    reward.SetActive(amount > 0);
    label.SetContent(std::to_string(amount));
}

} // namespace

void QuestDaily::Describe(engine::Fields& f)
{
    f("title", title);
    f("completed", completed);
    f("reward1", reward1);
    f("count1", count1);
    f("reward2", reward2);
    f("count2", count2);
    f("cliamButton", cliamButton);
    f("CliamReward", &QuestDaily::CliamReward);
}

void QuestDaily::OnCreated()
{
    LocalStringUtils::UpdateLocalization(Object()); // a copy, made after the screen's texts were translated
}

void QuestDaily::Show(const QuestInfo& quest)
{
    id = quest.Id;
    Object().SetName("Quest" + std::to_string(id));
    title->SetKey(quest.Type);
    title->Fill(quest.Progress());
    completed->SetActive(quest.IsFinished());
    cliamButton->SetInteractable(quest.IsFinished());
    ColorUtils::SetButtonColorState(*cliamButton, quest.IsFinished());
    // Despite its name this looks up the table row of the id, claimable or not. It is used
    // unchecked, so the quest shown must stand in the table.
    const DRQuest* row = QuestManager::GetFirstClaimableQuestObject(id);
    ShowAmount(*reward1, *count1, row->Medal);
    ShowAmount(*reward2, *count2, row->Diamond);
}

bool QuestDaily::Pay(int questId, engine::SceneObject& from)
{
    QuestManager::RefreshQuestByDate();
    if (!QuestManager::CanBeClaimed(questId))
        return false;
    const framework::HoldSaves together;
    const DRQuest& quest = *QuestManager::GetFirstClaimableQuestObject(questId);
    const bool isWeekly = quest.Frequency == QuestManager::QuestWeeklyGroupName;
    QuestManager::Claim(questId, isWeekly);
    // Medals are only shown flying, not credited: GetMedalNum adds them up from the claimed
    // quests, so Claim has already counted them.
    PackRewards::Fly(from, quest.Medal, FlyType::QuestMedalUi);
    QuestManager::ReportClaim(isWeekly);
    if (quest.Diamond > 0) {
        QuestRewards.Give(PackRewardType::Diamond, quest.Diamond, from);
        QuestManager::ReportClaim(isWeekly);
    }
    RedPointManager::Refresh(RedPointId::Quest);
    return true;
}

void QuestDaily::CliamReward()
{
    Pay(id, cliamButton->Object());
    // Raised even if nothing was paid, because Pay may have turned the day and the lists on screen
    // are then out of date.
    OnGetRewardUpgrade.Raise();
}

} // namespace Corvane
