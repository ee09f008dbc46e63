// Merge: one super soldier in place of all.

#include "battle/skills/NewSkillsBattleSkill.h"

namespace Corvane
{

void NewSkillsBattleSkill::CastMerge() {}

engine::Vec3 NewSkillsBattleSkill::EvaluateMergeBallArcPosition(engine::Vec3 from, engine::Vec3, float)
{
    return from;
}

bool NewSkillsBattleSkill::IsMergeAbsorbingUnit(const GFPlayer*)
{
    return false;
}

} // namespace Corvane
