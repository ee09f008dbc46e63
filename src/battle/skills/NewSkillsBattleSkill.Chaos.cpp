// Chaos: the nearest enemies fight their own side for a while.

#include "battle/skills/NewSkillsBattleSkill.h"

namespace Corvane
{

void NewSkillsBattleSkill::CastChaos() {}

std::vector<Enemy*> NewSkillsBattleSkill::CollectChaosCandidates()
{
    return {};
}

bool NewSkillsBattleSkill::IsEnemyCharmed(const Enemy&)
{
    return false;
}

void NewSkillsBattleSkill::EndCharm(const Enemy&) {}

void NewSkillsBattleSkill::ReleaseAllCharmed() {}

} // namespace Corvane
