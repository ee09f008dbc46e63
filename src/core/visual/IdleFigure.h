#pragma once

#include "engine/anim/Skeleton.h"
#include "engine/scene/SceneObject.h"

namespace Corvane
{

// Keeps a figure on a screen from standing still for as long as it can be seen: now and then it does something else.
class IdleFigure : public engine::Component
{
public:
    void OnCreated() override { skeletonGraphic = Object().Get<engine::Skeleton>(); }
    void OnEnabled() override { StartIdleLoop(); }

protected:
    struct Habit
    {
        const char* standby;            // what it does all the time
        float minInterval, maxInterval; // seconds after which it may do something else
        float probability;              // that it then does
    };
    explicit IdleFigure(const Habit& habit) : m_Habit(habit) {}

    void StandBy(const char* animation); // in this way from now on

    void StartIdleLoop();
    float PlayAnimation(const char* animation, bool loop); // answers with its length; what already plays goes on
    virtual const char* ChooseAction() const = 0;

private:
    engine::Routine Idle();

    Habit m_Habit;
    engine::Ref<engine::Skeleton> skeletonGraphic;
};

} // namespace Corvane
