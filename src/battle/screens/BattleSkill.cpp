#include "battle/screens/BattleSkill.h"

namespace Corvane
{

REGISTER_COMPONENT(BattleSkill);

} // namespace Corvane
