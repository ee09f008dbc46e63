/*
 * Registers PlayerManager among the engine's components and does nothing else here.
 */
#include "battle/PlayerManager.h"

namespace Corvane
{

REGISTER_COMPONENT(PlayerManager);

} // namespace Corvane
