/*
 * Draws the current task of the day's chain and lets the player claim it. The panel is redrawn
 * when the component is enabled, when the day changes or the time becomes known, and when the
 * manager reports progress. A finished task starts the breathing and, for a player who still needs
 * it, the guide routine. A claim goes to DailyTaskManager, whose answer decides whether the next
 * task is drawn or the panel disappears.
 */
#include "daily/tasks/DailyTaskForm.h"

#include "core/GameEntry.h"
#include "core/LocalStringUtils.h"
#include "core/NumberUtility.h"
#include "core/UISoundManager.h"
#include "core/reports/SysEventLogger.h"
#include "core/visual/AnimationUtils.h"
#include "daily/DailyRefreshManager.h"
#include "daily/tasks/DailyTaskManager.h"
#include "engine/scene/Fields.h"
#include "engine/ui/Touch.h"
#include "guides/NewThing.h"
#include "rewards/FlyType.h"
#include "rewards/RewardEffectManager.h"
#include "state/CurrencyManager.h"
#include "state/ValidateManager.h"

#include <fmt/format.h>

namespace Corvane
{

REGISTER_COMPONENT(DailyTaskForm);

namespace
{

constexpr double SecondsToSettle = 1; // the battle's coins fly home

} // namespace

void DailyTaskForm::Describe(engine::Fields& f)
{
    f("Panel", m_Panel);
    f("rewardButton", rewardButton);
    f("rewardBG", rewardBG);
    f("taskOrder", taskOrder);
    f("taskProccess", taskProccess);
    f("diamondNum", diamondNum);
    f("RewardButtonCallBack", &DailyTaskForm::RewardButtonCallBack);
}

void DailyTaskForm::OnStarted()
{
    m_Events += DailyTaskManager::OnTargetNumUpgradeSuccess.Subscribe([this](const DailyTask& task) {
        // A hidden panel skips the news, because InitializeDailyTask reads the task afresh when it
        // brings the panel back.
        if (m_Panel->IsActive())
            setDailyTaskInfo(task);
    });
    for (auto* news : {&DailyRefreshManager::OnDayRefreshed, &ValidateManager::OnTimeTold})
        m_Events += news->Subscribe([this] {
            if (Object().IsActive())
                InitializeDailyTask();
        });
}

void DailyTaskForm::OnDisabled()
{
    guideMask.Hide(); // it comes again
}

// A new day has its tasks even while nobody knows whether the clock is right. They count nothing until then.
void DailyTaskForm::InitializeDailyTask()
{
    CurrencyManager& store = CurrencyManager::Instance();
    const DailyTask* task = nullptr;
    if (store.IsDailyTaskOpen()) {
        const framework::HoldSaves together;
        // Asked once, so that the draw and the saving of its date follow the same answer. Without
        // the date the draw would stay due, and the next GetDailyTask would replace the chain.
        const bool isNewDay = DailyTaskManager::IsDrawDue();
        // The two calls differ while the time isn't validated: initDailyTask draws all the same,
        // but GetDailyTask answers null. The panel is then hidden until OnTimeTold brings us here
        // again.
        task = isNewDay ? DailyTaskManager::initDailyTask() : DailyTaskManager::GetDailyTask();
        if (isNewDay)
            store.SaveDailyTaskRefeshTime();
    }
    m_Panel->SetActive(task);
    if (task)
        setDailyTaskInfo(*task);
}

void DailyTaskForm::setDailyTaskInfo(const DailyTask& task)
{
    const auto& texts = *GameEntry::Localization;
    // The order counts from 1, so the second task of five ends in "2/5".
    taskOrder->SetContent(
        fmt::format("{} {}/{}", texts.GetString("Daily"), task.order, DailyTaskManager::GetChainLength()));
    const std::string words = texts.GetString(task.name, task.playerName);
    taskProccess->SetContent(fmt::format("{} {}/{}", words,
                                         NumberUtility::SimplifyAndRoundNumber(task.currentTargetNum),
                                         NumberUtility::SimplifyAndRoundNumber(int64_t(task.targetNum))));
    diamondNum->SetContent(std::to_string(task.rewardNum));
    Breathe(task.currentTargetNum >= task.targetNum);
}

void DailyTaskForm::Breathe(bool isFinished)
{
    rewardBG->SetActive(isFinished);
    if (isFinished) {
        AnimationUtils::Instance().StartBreathingAnimation(m_Panel.Get(), 1.03f, 1);
        // Breathe runs again with each redraw of a finished task. This check keeps a second guide
        // from starting beside one that waits or is shown.
        if (!guideMask.IsShown() && !m_Guiding.IsRunning())
            m_Guiding = StartRoutine(ShowGuide());
    } else {
        AnimationUtils::Instance().StopBreathingAnimation(m_Panel.Get());
        guideMask.Hide();
        StopRoutine(m_Guiding);
    }
}

// Whoever has never been paid for a task is shown how, as soon as nothing else wants his attention.
engine::Routine DailyTaskForm::ShowGuide()
{
    co_await engine::Seconds(SecondsToSettle);
    if (!CurrencyManager::Instance().IsDailyTaskAwardGuide())
        co_return;
    co_await engine::Until([this] { return NewThing::IsFor(this); });
    NewThing::Take(this);
    // Nothing is paid before the time is known, and then the mask would let nobody go on.
    co_await guideMask.ShowWhenPossible({.Target = rewardButton, .IsDue = [] {
                                             return ValidateManager::IsTimeValidated() &&
                                                    CurrencyManager::Instance().IsDailyTaskAwardGuide();
                                         }});
}

void DailyTaskForm::RewardButtonCallBack()
{
    const DailyTask* task = DailyTaskManager::GetDailyTask();
    if (!task)
        return;
    const int diamonds = task->rewardNum;
    const DailyTask* next = DailyTaskManager::GetTaskAward(task->id);
    // GetTaskAward answers the very same element when it paid nothing, so comparing the pointers
    // is enough. With 3 of 10 done, next equals task and the tap has no effect.
    if (next == task)
        return; // not finished
    UISoundManager::PlayButtonClickSound();
    // The diamonds were already credited by GetTaskAward; the effect gets the amount that was read
    // before the claim.
    RewardEffectManager::Instance()->AddDiamondsEffect(&diamondNum->Object(), diamonds,
                                                       static_cast<int>(FlyType::DiamondsUi));
    // This comes before the next task is drawn, because Breathe hides the mask as well for an
    // unfinished one, and the click on the arrow would then go unlogged.
    HideGuideArrow();
    m_Panel->SetActive(next);
    if (next)
        setDailyTaskInfo(*next);
}

void DailyTaskForm::HideGuideArrow()
{
    // A guide that is still waiting must not come up after the claim.
    StopRoutine(m_Guiding);
    if (CurrencyManager::Instance().IsDailyTaskAwardGuide())
        CurrencyManager::Instance().IsDailyTaskAwardGuide(true); // he knows, also when he was quicker than the arrow
    if (guideMask.Hide())
        SysEventLogger::LogEvent({SysLogEnum::FunctionNameFirst::Hints, SysLogEnum::ActionType::ClickArrowDailyTask});
}

} // namespace Corvane
