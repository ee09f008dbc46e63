/*
 * Decides when the king's head sleeps, wakes or plays a short reaction. Each step measures the
 * time since the later of two events, the head's own last stirring and the last press on the
 * screen.
 */
#include "king/KingSpineController.h"

#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/ui/Touch.h"

#include <algorithm>
#include <array>
#include <utility>

namespace Corvane
{

REGISTER_COMPONENT(KingBodySpineController);
REGISTER_COMPONENT(KingHeadSpineController);

const char* KingHeadSpineController::ChooseAction() const
{
    static constexpr std::array Actions = {"random", "sleep", "speak"};
    return Actions[engine::Random::Range(0, static_cast<int>(Actions.size()) - 1)];
}

void KingHeadSpineController::OnEnabled()
{
    IdleFigure::OnEnabled();
    Stir();
}

void KingHeadSpineController::OnStep()
{
    constexpr double patience = 25;
    const double lastEvent = std::max(m_LastEvent, engine::Touch::LastPress());
    const bool isAlone = engine::Clock::UnscaledTime() - lastEvent > patience;
    // The exchange stores the new state and yields the old one, so StandBy is called once at each
    // change and not on every step.
    if (std::exchange(m_IsAsleep, isAlone) != isAlone)
        StandBy(isAlone ? "sleep" : "standby");
}

void KingHeadSpineController::Stir()
{
    m_LastEvent = engine::Clock::UnscaledTime();
    if (std::exchange(m_IsAsleep, false))
        StandBy("standby");
}

void KingHeadSpineController::React(const char* animation, double seconds)
{
    Stir();
    // Running routines end before the reaction starts, and the idle loop begins again only after
    // the given seconds.
    StopAllRoutines();
    PlayAnimation(animation, false);
    CallAfter(seconds, [this] { StartIdleLoop(); });
}

} // namespace Corvane
