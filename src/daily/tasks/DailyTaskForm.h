#pragma once

#include "engine/ui/Text.h"
#include "guides/GuideStep.h"

namespace Corvane
{

struct DailyTask;

// The task of the moment, on the battle tab. It breathes when it is done, and a tap pays it and shows the next one.
// After the day's last one nothing is left of it until tomorrow.
class DailyTaskForm : public engine::Component
{
public:
    void RewardButtonCallBack();

    void Describe(engine::Fields& f) override;
    void OnStarted() override;
    void OnEnabled() override { InitializeDailyTask(); }
    void OnDisabled() override;

private:
    void InitializeDailyTask();
    void setDailyTaskInfo(const DailyTask& task);
    void Breathe(bool isFinished);
    engine::Routine ShowGuide();
    void HideGuideArrow();

    engine::Ref<engine::SceneObject> m_Panel; // what is to be seen of it
    engine::Ref<engine::SceneObject> rewardButton, rewardBG;
    engine::Ref<engine::Text> taskOrder, taskProccess, diamondNum;

    GuideStep guideMask;
    engine::RoutineHandle m_Guiding;
};

} // namespace Corvane
