/*
 * Draws one quest of the season and takes the presses on it. The quest itself is kept by
 * SeasonQuestManager; the row holds only its slot, indexId, and reads the record anew at each
 * Refresh. A change therefore shows only after the next Refresh, which SeasonForm calls for all
 * its rows. A claim goes through SeasonQuestManager and may lead on to the offer of the second
 * track.
 */
#include "events/seasons/SeasonQuestItem.h"

#include "core/screens/UIExtension.h"
#include "core/visual/AnimationUtils.h"
#include "engine/scene/Fields.h"
#include "events/seasons/SeasonQuestManager.h"
#include "events/seasons/SeasonRewardManager.h"
#include "rewards/PackRewards.h"
#include "state/SeasonManager.h"

#include <fmt/format.h>

namespace Corvane
{

REGISTER_COMPONENT(SeasonQuestItem);

namespace
{

constexpr float PulseScale = 1.03f, LockPulseScale = 1.2f, PulseSeconds = 0.85f;

void Pulse(engine::SceneObject& object, float scale, bool pulses)
{
    // A pulse that already runs is left alone, so repeated calls of Refresh do not start it over.
    AnimationUtils& pulse = AnimationUtils::Instance();
    if (!pulses)
        pulse.StopBreathingAnimation(&object);
    else if (!pulse.IsBreathing(&object))
        pulse.StartBreathingAnimation(&object, scale, PulseSeconds);
}

} // namespace

void SeasonQuestItem::Describe(engine::Fields& f)
{
    f("indexId", indexId);
    f("questText", questText);
    f("processImg", processImg);
    f("processNum", processNum);
    f("taskDone", taskDone);
    f("rewardButton", rewardButton);
    f("dovelBottleNum", dovelBottleNum);
    f("rewardCompleted", rewardCompleted);
    f("lockButton", lockButton);
    f("lockImage", lockImage);
    f("openStatus", openStatus);
    f("unopenStatus", unopenStatus);
    f("buyStatus", buyStatus);
    f("GetReward", &SeasonQuestItem::GetReward);
    f("OpenLockForm", &SeasonQuestItem::OpenLockForm);
}

void SeasonQuestItem::Refresh()
{
    const SeasonQuestBO& quest = SeasonQuestManager::GetQuest(indexId);
    const bool isOpen = quest.processStart;
    // The lock plays no part here: a finished quest that needs the second track counts as waiting
    // too, and then both the row and its lock pulse.
    const bool isWaiting = !quest.getReward && quest.processNum >= quest.totalNum;
    // Buying the second track takes the lock away, but buyStatus stays on, as it follows payLock
    // alone.
    const bool isLocked = isOpen && quest.payLock && !quest.getReward && !SeasonManager::GetSeasonActivate();

    questText->SetKey(quest.name);
    questText->Fill(std::to_string(quest.totalNum));
    processNum->SetContent(fmt::format("{}/{}", quest.processNum, quest.totalNum));
    // The cast keeps the fraction: 3 of 4 fills 0.75, where whole numbers would give 0.
    processImg->SetFillAmount(static_cast<float>(quest.processNum) / static_cast<float>(quest.totalNum));
    dovelBottleNum->SetContent(std::to_string(quest.rewardNum));

    openStatus->SetActive(isOpen);
    unopenStatus->SetActive(!isOpen);
    buyStatus->SetActive(isOpen && quest.payLock);
    taskDone->SetActive(isWaiting);
    lockButton->SetActive(isLocked);
    lockImage->SetActive(isLocked);
    rewardCompleted->SetActive(quest.getReward);
    Pulse(Object(), PulseScale, isWaiting);
    Pulse(*lockImage, LockPulseScale, isWaiting && isLocked);
}

bool SeasonQuestItem::IsClaimed() const
{
    return SeasonQuestManager::GetQuest(indexId).getReward;
}

void SeasonQuestItem::GetReward()
{
    // Read before the claim, because the claim adds the bottles from which the level follows.
    const int levelBefore = SeasonRewardManager::GetLevel();
    if (!SeasonQuestManager::GetDovelBottleReward(indexId))
        return;
    PackRewards::Fly(*rewardButton, SeasonQuestManager::GetQuest(indexId).rewardNum, FlyType::DovelBottlesUi);
    // The offer comes only when this claim has raised the level and the second track is not yet
    // active.
    if (SeasonRewardManager::GetLevel() > levelBefore && !SeasonManager::GetSeasonActivate())
        UIExtension::OpenUIForm(UIFormId::SeasonUpActivate, 1);
}

void SeasonQuestItem::OpenLockForm()
{
    UIExtension::OpenUIForm(UIFormId::SeasonActivate, 1);
}

} // namespace Corvane
