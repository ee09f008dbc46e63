#pragma once

#include "engine/base/Math.h"

namespace Corvane
{

// Raises the fallen. Nobody can cast it yet.
class NecromancyBattleSkill
{
public:
    static void ResetBattle() {}
    static void Cast() {}

    // Where somebody could be raised.
    static void RecordAllyDeath(engine::Vec3) {}
    static void RecordEnemyDeathForNecromancy(engine::Vec3) {}
};

} // namespace Corvane
