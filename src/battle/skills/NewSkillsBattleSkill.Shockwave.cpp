// Shockwave as a buff choice casts it: every soldier strikes around him, three times.

#include "battle/skills/NewSkillsBattleSkill.h"

namespace Corvane
{

void NewSkillsBattleSkill::CastBuffShockwave() {}

} // namespace Corvane
