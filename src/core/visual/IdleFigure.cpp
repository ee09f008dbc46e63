/*
 * Loops the standby animation and now and then plays one action, chosen by the derived class, to
 * its end.
 */
#include "core/visual/IdleFigure.h"

#include "engine/base/Random.h"

namespace Corvane
{

void IdleFigure::StartIdleLoop()
{
    StopAllRoutines();
    StartRoutine(Idle());
}

void IdleFigure::StandBy(const char* animation)
{
    m_Habit.standby = animation;
    PlayAnimation(animation, true);
}

engine::Routine IdleFigure::Idle()
{
    while (true) {
        PlayAnimation(m_Habit.standby, true);
        // Each failed roll costs another whole wait. With a probability of 0.35, about one wait in
        // three ends in an action.
        do
            co_await engine::Seconds(engine::Random::Range(m_Habit.minInterval, m_Habit.maxInterval));
        while (engine::Random::Range(0.0f, 1.0f) > m_Habit.probability);
        co_await engine::Seconds(PlayAnimation(ChooseAction(), false));
    }
}

float IdleFigure::PlayAnimation(const char* animation, bool loop)
{
    const auto& track = skeletonGraphic->Track();
    if (track && track->Name() == animation && track->loop == loop)
        return track->Length();
    const auto played = skeletonGraphic->Play(animation, loop);
    // One second stands in for the length if nothing could be played, so that Idle still pauses.
    return played ? played->Length() : 1;
}

} // namespace Corvane
