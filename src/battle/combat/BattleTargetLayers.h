#pragma once

#include "engine/physics/Physics.h"

namespace Corvane
{

// Whom each side fights.
struct BattleTargetLayers
{
    static inline const int PlayerSideEnemyMask =
        static_cast<int>(engine::Physics::Layer("Enemy") | engine::Physics::Layer("RangedEnemy"));
    static inline const int EnemySidePlayerMask = static_cast<int>(engine::Physics::Layer("Player"));

    // Everybody fights the others.
    static bool FightsForPlayer(const engine::Collider& unit);
};

} // namespace Corvane
