// Missile: one great blow in the middle of the field.

#include "battle/skills/NewSkillsBattleSkill.h"

namespace Corvane
{

void NewSkillsBattleSkill::CastMissile() {}

} // namespace Corvane
