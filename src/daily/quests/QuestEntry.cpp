/*
 * Keeps the quest entry of the main screen up to date, along with the one quest offered beside it.
 * Refresh asks QuestManager for that quest, stores its id and sets text, button and pulse
 * accordingly. It runs again on quest progress and on a claim in the quest screen, while
 * GetQuestReward pays the offered quest on the spot.
 */
#include "daily/quests/QuestEntry.h"

#include "badges/RedPointManager.h"
#include "core/visual/AnimationUtils.h"
#include "daily/quests/QuestDaily.h"
#include "daily/quests/QuestManager.h"
#include "engine/scene/Fields.h"
#include "rewards/Counters.h"

namespace Corvane
{

REGISTER_COMPONENT(QuestEntry);

namespace
{

constexpr float PulseScale = 1.06f, PulseSeconds = 0.8f;

} // namespace

void QuestEntry::Describe(engine::Fields& f)
{
    DailyEntry::Describe(f);
    f("questButton", questButton);
    f("questRedPoint", questRedPoint);
    f("questQuickObject", questQuickObject);
    f("questQuickButton", questQuickButton);
    f("questQuickBackground", questQuickBackground);
    f("questText", questText);
    f("GetQuestReward", &QuestEntry::GetQuestReward);
}

void QuestEntry::Follow()
{
    Counters::Set(Counter::QuestMedals, &questButton->Object());
    // Before the quest screen, which shows the lists that this looks after.
    const auto refresh = [this] {
        if (IsActiveAndEnabled())
            Refresh();
    };
    m_Events += QuestManager::OnTargetNumUpgradeSuccess.Subscribe(refresh);
    m_Events += QuestDaily::OnGetRewardUpgrade.Subscribe(refresh);
}

void QuestEntry::Refresh()
{
    DailyEntry::Refresh();
    // The day is turned before the quest is chosen, or one from yesterday's list could be offered.
    if (IsShown())
        QuestManager::RefreshQuestByDate();
    const auto quest = IsShown() ? QuestManager::GetFirstClaimableQuestInfo() : std::nullopt;
    const bool isFinished = quest && quest->IsFinished();
    questId = quest ? quest->Id : 0;

    questRedPoint->SetActive(RedPointManager::IsDue(RedPointId::Quest));
    questQuickObject->SetActive(quest.has_value());
    questQuickButton->SetInteractable(isFinished);
    questQuickBackground->SetActive(isFinished);
    if (quest) {
        questText->SetKey(quest->Type);
        questText->Fill(quest->Progress());
    }

    AnimationUtils& pulse = AnimationUtils::Instance();
    // A pulse that is already running is left alone, so frequent refreshes don't start it over.
    if (!isFinished)
        pulse.StopBreathingAnimation(questQuickBackground.Get());
    else if (!pulse.IsBreathing(questQuickBackground.Get()))
        pulse.StartBreathingAnimation(questQuickBackground.Get(), PulseScale, PulseSeconds);
}

void QuestEntry::GetQuestReward()
{
    const int shown = questId;
    Refresh(); // a new day may have begun, or the clock may not be trusted any more
    // If the refresh put another quest in place, the tap pays nothing, as the player meant the one
    // he saw. Pay doesn't raise OnGetRewardUpgrade, so the next quest has to be fetched here.
    if (questId == shown && QuestDaily::Pay(shown, questQuickButton->Object()))
        Refresh();
}

} // namespace Corvane
