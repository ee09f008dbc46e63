#pragma once

#include "battle/entities/EntityData.h"
#include "engine/scene/Routine.h"
#include "skills/SkillType.h"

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
class PlayerHealth;
struct DamageData;

// The battle skills that are more than a word to every unit of a side. Each has a source file of its own, with what it
// remembers of the battle.
//
// A buff choice casts them with a strength, an effect and a sound of its own, and these can only be asked for during
// the cast: that is until it returns, the first stretch of a routine included.
class NewSkillsBattleSkill
{
public:
    // At the start and at the end of each battle: nobody is under a skill any more, and no routine goes on that would
    // do something to somebody.
    static void ResetBattle();

    // Objects are used again. Whoever appears is under no skill that his object's last user was under.
    static void ForgetUnit(const Enemy& enemy);
    static void ForgetUnit(Player& player);

    // --- missile, mines and shockwave -------------------------------------------------------------------------------

    static void CastMissile();
    static void CastMine();
    static void CastBuffShockwave(); // by a buff choice only; the soldiers know the usual one themselves

    static std::vector<engine::Vec3> ComputeMinePositions(int count);
    static void RegisterActiveMine(BattleMine& mine);
    static void UnregisterActiveMine(BattleMine& mine);

    // --- charm ------------------------------------------------------------------------------------------------------

    static void CastChaos();
    static std::vector<Enemy*> CollectChaosCandidates(); // whom a cast would charm now
    static int GetChaosControllableCount() { return static_cast<int>(CollectChaosCandidates().size()); }
    static bool IsEnemyCharmed(const engine::SceneObject& unit);
    static bool IsAnybodyCharmed();

    // --- split and merge --------------------------------------------------------------------------------------------

    static void CastSplit();
    static void CastMerge();

    // Writes into the record of a clone, a hero's too, that he is one and how he is to look.
    static void ApplySplitClonePresentation(GFPlayerData& clone, float scale, bool tinted);

    static engine::Vec3 EvaluateMergeBallArcPosition(engine::Vec3 from, engine::Vec3 to, float progress);

    // --- heal, stone and reflection ---------------------------------------------------------------------------------

    static void CastHeal();
    static void CastPetrify();
    static void CastReflect();

    static bool IsPlayerPetrified(const Player& player);
    static void ClearPlayerPetrify(Player& player, bool forEntityHide);
    static void ApplyReflectIfActive(const DamageData& hit, const PlayerHealth& victim); // the attacker takes it back

    // --- black hole -------------------------------------------------------------------------------------------------

    static void CastBlackHole();
    static bool IsEnemyInBlackHole(const Enemy& enemy);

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

    // What a skill of strength 1 takes, at this moment.
    static double GetSkillAttack();
    static void DealCircleDamageToEnemies(engine::Vec3 centre, float radius, double multiplier,
                                          const std::string& attackerLabel);

private:
    // How strong, and how it looks and sounds. No skill is weaker than 0, and at 0 it is not cast.
    static float GetStrength(SkillType skill);
    static int GetEffectId(SkillType skill);
    static void PlaySkillSound(SkillType skill);
    static bool IsCastByBuff(SkillType skill);

    // In place of the one that still runs from the last cast.
    static void Restart(engine::RoutineHandle& running, engine::Routine routine);

    static inline engine::RoutineHandle s_healCoroutine, s_missileCoroutine, s_mineSpawnCoroutine, s_splitCoroutine,
        s_mergeCoroutine, s_reflectCoroutine;

    // What each skill forgets with a unit, and at a reset.
    static void EndCharm(const Enemy& enemy);
    static void EndReflect(const Player& player);
    static void ReleaseFromBlackHole(const Enemy& enemy);
    static void HideAllActiveMines();
    static void ReleaseAllCharmed();
    static void ReleaseAllPetrify();
    static void ReleaseAllReflect();
    static void ReleaseAllFromBlackHoles();
};

} // namespace Corvane
