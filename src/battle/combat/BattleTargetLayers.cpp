/*
 * Takes the player's layer as proof enough, and asks units on other layers whether they have
 * changed sides.
 */
#include "battle/combat/BattleTargetLayers.h"

#include "battle/combat/IDamageable.h"

namespace Corvane
{

bool BattleTargetLayers::FightsForPlayer(const engine::Collider& unit)
{
    return (unit.LayerMask() & EnemySidePlayerMask) || unit.Owner<IDamageable>()->HasChangedSides();
}

} // namespace Corvane
