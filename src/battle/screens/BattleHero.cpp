#include "battle/screens/BattleHero.h"

namespace Corvane
{

REGISTER_COMPONENT(BattleHero);

} // namespace Corvane
