#include "battle/combat/BattleTargetLayers.h"

#include "battle/skills/NewSkillsBattleSkill.h"

namespace Corvane
{

bool BattleTargetLayers::FightsForPlayer(const engine::Collider& unit)
{
    return (unit.LayerMask() & EnemySidePlayerMask) || NewSkillsBattleSkill::IsEnemyCharmed(unit.Object());
}

} // namespace Corvane
