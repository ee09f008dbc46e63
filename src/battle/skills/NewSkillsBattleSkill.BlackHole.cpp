// Black hole: it draws the enemies in, hurts them and throws them out.

#include "battle/skills/NewSkillsBattleSkill.h"

namespace Corvane
{

void NewSkillsBattleSkill::CastBlackHole() {}

bool NewSkillsBattleSkill::IsEnemyInBlackHole(const Enemy&)
{
    return false;
}

void NewSkillsBattleSkill::ReleaseFromBlackHole(const Enemy&) {}

void NewSkillsBattleSkill::ReleaseAllFromBlackHoles() {}

} // namespace Corvane
