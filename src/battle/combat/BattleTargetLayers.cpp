#include "battle/combat/BattleTargetLayers.h"

#include "battle/units/Enemy.h"

namespace Corvane
{

bool BattleTargetLayers::FightsForPlayer(const engine::Collider& unit)
{
    return (unit.LayerMask() & EnemySidePlayerMask) || Enemy::IsCharmed(unit.Object());
}

} // namespace Corvane
