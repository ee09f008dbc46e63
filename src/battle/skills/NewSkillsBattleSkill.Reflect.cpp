// Reflect: soldiers return what hits them.

#include "battle/skills/NewSkillsBattleSkill.h"

namespace Corvane
{

void NewSkillsBattleSkill::CastReflect() {}

void NewSkillsBattleSkill::ApplyReflectIfActive(const DamageData&, const PlayerHealth&) {}

void NewSkillsBattleSkill::EndReflect(const Player&) {}

void NewSkillsBattleSkill::ReleaseAllReflect() {}

} // namespace Corvane
