// Petrify: soldiers of stone, who stand still and last long.

#include "battle/skills/NewSkillsBattleSkill.h"

namespace Corvane
{

void NewSkillsBattleSkill::CastPetrify() {}

bool NewSkillsBattleSkill::IsPlayerPetrified(const Player&)
{
    return false;
}

void NewSkillsBattleSkill::ClearPlayerPetrify(Player&, bool) {}

void NewSkillsBattleSkill::ReleaseAllPetrify() {}

} // namespace Corvane
