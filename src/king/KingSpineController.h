#pragma once

#include "engine/anim/Skeleton.h"
#include "engine/scene/SceneObject.h"

namespace Corvane
{

// Keeps a figure of the king from standing still for as long as it can be seen: now and then it does something else.
class KingSpineController : public engine::Component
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
    explicit KingSpineController(const Habit& habit) : m_Habit(habit) {}

    void StartIdleLoop();
    float PlayAnimation(const char* animation, bool loop); // answers with its length; what already plays goes on
    virtual const char* ChooseAction() const = 0;

private:
    engine::Routine Idle();

    const Habit m_Habit;
    engine::Ref<engine::Skeleton> skeletonGraphic;
};

// The whole king, in his profile.
class KingBodySpineController : public KingSpineController
{
public:
    KingBodySpineController() : KingSpineController({"Standstandby", 5, 15, 0.3f}) {}

private:
    const char* ChooseAction() const override { return "Standrandom"; }
};

// His head, in the top bar. It can be asked for a short reaction.
class KingHeadSpineController : public KingSpineController
{
public:
    KingHeadSpineController() : KingSpineController({"standby", 8, 20, 0.2f}) {}

    void PlayCelebrate() { React("celebrate", 1); }
    void PlayLike() { React("like", 1.5); }
    void PlaySleep() { React("sleep", 1); }
    void PlaySpeak() { React("speak", 1); }

private:
    void React(const char* animation, double seconds);
    const char* ChooseAction() const override;
};

} // namespace Corvane
