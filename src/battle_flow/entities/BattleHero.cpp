/*
 * Registers BattleHero with the engine as a component.
 */
#include "battle_flow/entities/BattleHero.h"

namespace Corvane
{

REGISTER_COMPONENT(BattleHero);

} // namespace Corvane
