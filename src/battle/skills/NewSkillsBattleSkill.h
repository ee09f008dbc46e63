#pragma once

namespace Corvane
{

class Enemy;
class GFPlayer;
class Player;
class PlayerHealth;
struct DamageData;

// The battle skills that change who fights whom: charm, stone, black hole, reflection, merging. Nobody can cast them
// yet, so no unit is under any of them.
class NewSkillsBattleSkill
{
public:
    static void ResetBattle() {}

    static void CastBuffShockwave() {}
    static void CastMissile() {}
    static void CastChaos() {}
    static void CastMine() {}
    static void CastSplit() {}
    static void CastHeal() {}
    static void CastPetrify() {}
    static void CastBlackHole() {}
    static void CastReflect() {}
    static void CastMerge() {}

    static void ApplyReflectIfActive(const DamageData&, const PlayerHealth&) {} // the attacker takes it back
    static bool IsMergeAbsorbingUnit(const GFPlayer*) { return false; }
    static void ClearPlayerPetrify(Player&, bool /*forEntityHide*/) {}
    static bool IsPetrified(const Player&) { return false; }
    static bool IsEnemyCharmed(const Enemy&) { return false; }
    static bool IsEnemyHeld(const Enemy&) { return false; }
};

} // namespace Corvane
