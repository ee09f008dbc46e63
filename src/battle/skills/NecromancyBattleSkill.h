#pragma once

#include "engine/base/Math.h"

#include <deque>

namespace Corvane
{

// Raises zombies for the player where somebody has fallen last, friend or foe.
class NecromancyBattleSkill
{
public:
    static void Cast();
    static int GetRevivableCount(); // how many a cast would raise now

    static void RecordAllyDeath(engine::Vec3 place) { PushAnchor(place); }
    static void RecordEnemyDeathForNecromancy(engine::Vec3 place) { PushAnchor(place); }

    static void ResetBattle() { s_RecentDeathAnchors.clear(); }

private:
    static constexpr int MaxDeathHistory = 48;

    static void PushAnchor(engine::Vec3 place);

    static inline std::deque<engine::Vec3> s_RecentDeathAnchors; // the newest first
};

} // namespace Corvane
