// Heal: all soldiers regain health each second.

#include "battle/skills/NewSkillsBattleSkill.h"

namespace Corvane
{

void NewSkillsBattleSkill::CastHeal() {}

} // namespace Corvane
