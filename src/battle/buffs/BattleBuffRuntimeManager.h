#pragma once

namespace Corvane
{

// One of three offered buffs at milestones of a battle's kills. Not offered yet: a battle goes by without them.
class BattleBuffRuntimeManager
{
public:
    // Another unit in place of the next decoy.
    struct DecoySpawnOverride
    {
        int PlayerId = 0;
        double BaseAtk = 0, BaseHp = 0;
    };

    static void BeginBattle() {}
    static void EndBattle() {}
    static void NotifyKillProgressChanged() {}
    static bool TryPeekNextDecoySpawnOverride(DecoySpawnOverride&) { return false; }
    static bool TryConsumeNextDecoySpawnOverride(DecoySpawnOverride&) { return false; }
    static int GetPendingDecoySpawnCount() { return 0; }
};

} // namespace Corvane
