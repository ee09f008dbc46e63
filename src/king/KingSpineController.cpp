#include "king/KingSpineController.h"

#include "engine/base/Random.h"

#include <array>

namespace Corvane
{

REGISTER_COMPONENT(KingBodySpineController);
REGISTER_COMPONENT(KingHeadSpineController);

void KingSpineController::StartIdleLoop()
{
    StopAllRoutines();
    StartRoutine(Idle());
}

engine::Routine KingSpineController::Idle()
{
    while (true) {
        PlayAnimation(m_Habit.standby, true);
        do
            co_await engine::Seconds(engine::Random::Range(m_Habit.minInterval, m_Habit.maxInterval));
        while (engine::Random::Range(0.0f, 1.0f) > m_Habit.probability);
        co_await engine::Seconds(PlayAnimation(ChooseAction(), false));
    }
}

float KingSpineController::PlayAnimation(const char* animation, bool loop)
{
    const auto& track = skeletonGraphic->Track();
    if (track && track->Name() == animation)
        return track->Length();
    const auto played = skeletonGraphic->Play(animation, loop);
    return played ? played->Length() : 1;
}

const char* KingHeadSpineController::ChooseAction() const
{
    static constexpr std::array Actions = {"random", "sleep", "speak"};
    return Actions[engine::Random::Range(0, static_cast<int>(Actions.size()) - 1)];
}

void KingHeadSpineController::React(const char* animation, double seconds)
{
    StopAllRoutines();
    PlayAnimation(animation, false);
    CallAfter(seconds, [this] { StartIdleLoop(); });
}

} // namespace Corvane
