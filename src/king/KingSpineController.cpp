#include "king/KingSpineController.h"

#include "engine/base/Random.h"

#include <array>

namespace Corvane
{

REGISTER_COMPONENT(KingBodySpineController);
REGISTER_COMPONENT(KingHeadSpineController);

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
