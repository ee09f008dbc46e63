// Split: two smaller soldiers in place of each.

#include "battle/skills/NewSkillsBattleSkill.h"

namespace Corvane
{

void NewSkillsBattleSkill::CastSplit() {}

void NewSkillsBattleSkill::ApplySplitClonePresentation(GFPlayerData&, float, CloneOf, bool) {}

} // namespace Corvane
