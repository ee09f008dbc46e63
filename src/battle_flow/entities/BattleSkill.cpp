/*
 * Registers BattleSkill with the engine as a component.
 */
#include "battle_flow/entities/BattleSkill.h"

namespace Corvane
{

REGISTER_COMPONENT(BattleSkill);

} // namespace Corvane
