// Mines: a row of them falls across the field, and waits there.

#include "battle/skills/NewSkillsBattleSkill.h"

namespace Corvane
{

void NewSkillsBattleSkill::CastMine() {}

std::vector<engine::Vec3> NewSkillsBattleSkill::ComputeMinePositions(int)
{
    return {};
}

void NewSkillsBattleSkill::RegisterActiveMine(BattleMine&) {}

void NewSkillsBattleSkill::UnregisterActiveMine(BattleMine&) {}

void NewSkillsBattleSkill::HideAllActiveMines() {}

} // namespace Corvane
