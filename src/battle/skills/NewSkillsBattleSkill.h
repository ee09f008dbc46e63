#pragma once

#include "battle/buffs/SkillCast.h"
#include "battle/entities/EntityData.h"
#include "engine/scene/Routine.h"

#include <string>
#include <vector>

namespace engine
{
class Component;
}

namespace Corvane
{

class BattleMine;
class Enemy;
class Player;

// The battle skills that are more than a word to every unit of a side. Each has a source file of its own. Whoever is
// under a skill knows that himself. At strength 0 none is cast.
class NewSkillsBattleSkill
{
public:
    // At the start and at the end of each battle: nobody is under a skill any more, and no routine goes on that would
    // do something to somebody.
    static void ResetBattle();

    // --- missile, mines and shockwave -------------------------------------------------------------------------------

    static void CastMissile(const SkillCast& cast);
    static void CastMine(const SkillCast& cast);
    static void CastBuffShockwave(const SkillCast& cast); // by a card only; the soldiers know the usual one themselves

    static std::vector<engine::Vec3> ComputeMinePositions(int count);
    static void RegisterActiveMine(BattleMine& mine);
    static void UnregisterActiveMine(BattleMine& mine);

    // --- charm ------------------------------------------------------------------------------------------------------

    static void CastChaos(const SkillCast& cast);
    static std::vector<Enemy*> CollectChaosCandidates(); // whom a cast would charm now
    static int GetChaosControllableCount() { return static_cast<int>(CollectChaosCandidates().size()); }

    // --- split and merge --------------------------------------------------------------------------------------------

    static void CastSplit(const SkillCast& cast);
    static void CastMerge(const SkillCast& cast);

    static engine::Vec3 EvaluateMergeBallArcPosition(engine::Vec3 from, engine::Vec3 to, float progress);

    // --- heal, stone, reflection and black hole ---------------------------------------------------------------------

    static void CastHeal(const SkillCast& cast);
    static void CastPetrify(const SkillCast& cast);
    static void CastReflect(const SkillCast& cast);
    static void CastBlackHole(const SkillCast& cast);

    // --- what they share --------------------------------------------------------------------------------------------

    // Owns the routines of all skills.
    static engine::Component& GetRunner();

    // Who stands in the field, in the order in which they appeared, which decides who comes first. A hit may send away
    // others, so ask each again whether he lives before you do something to him; after a wait, hold him by an
    // EntityRef.
    static std::vector<Player*> CollectSoldiers(); // no heroes
    static std::vector<Enemy*> CollectEnemies();

    static engine::Vec3 GetPlayerSidePosition(); // that of the base; the origin without one
    static engine::Vec3 GetEnemySidePosition();
    static engine::Vec3 GetBattlefieldCenter();

    static void DealCircleDamageToEnemies(engine::Vec3 centre, float radius, double multiplier,
                                          const std::string& attackerLabel);

private:
    // In place of the one that still runs from the last cast.
    static void Restart(engine::RoutineHandle& running, engine::Routine routine);

    static inline engine::RoutineHandle s_healCoroutine, s_missileCoroutine, s_mineSpawnCoroutine, s_splitCoroutine,
        s_mergeCoroutine, s_reflectCoroutine;

    // What each skill ends with a battle.
    static void HideAllActiveMines();
    static void ReleaseAllCharmed();
    static void ReleaseAllPetrify();
    static void ReleaseAllReflect();
    static void ReleaseAllFromBlackHoles();
};

} // namespace Corvane
