// What all skills share: their routines, places in the field, and damage.

#include "battle/skills/NewSkillsBattleSkill.h"

#include "battle/bases/BaseManager.h"
#include "battle/combat/BattleTargetLayers.h"
#include "battle/combat/Victims.h"
#include "battle/units/Enemy.h"
#include "battle/units/EnemyHealth.h"
#include "battle/units/GFPlayer.h"
#include "battle/units/Player.h"
#include "battle/units/PlayerHealth.h"
#include "core/GameEntry.h"

#include <algorithm>

using namespace engine;

namespace Corvane
{
namespace
{

// Walks through all loaded entities and keeps their order. Whatever has no such component, or is
// inactive, is left out; the dead are not, so the callers remove them.
template <class Unit>
std::vector<Unit*> CollectUnits()
{
    std::vector<Unit*> units;
    for (const auto& entity : GameEntry::Entity->GetAllLoadedEntities())
        if (auto* unit = entity->Object().Get<Unit>(); unit && entity->Object().IsActive())
            units.push_back(unit);
    return units;
}

} // namespace

// --- from cast to reset ---------------------------------------------------------------------------------------------

Component& NewSkillsBattleSkill::GetRunner()
{
    return *BaseManager::Instance();
}

// The handle must be the skill's own static one: the next cast and ResetBattle find the routine
// only through it. The old routine is stopped before its handle is overwritten, or it could no
// longer be reached.
void NewSkillsBattleSkill::Restart(RoutineHandle& running, Routine routine)
{
    GetRunner().StopRoutine(running);
    running = GetRunner().StartRoutine(std::move(routine));
}

// The effects are taken back by hand because a stopped routine does not reach its own end:
// Reflect, for one, would never come to its EndReflection, and the shields would stay up until
// their time is over.
void NewSkillsBattleSkill::ResetBattle()
{
    ReleaseAllReflect();
    ReleaseAllPetrify();
    ReleaseAllCharmed();
    ReleaseAllFromBlackHoles();
    HideAllActiveMines();
    for (const RoutineHandle& routine : {s_healCoroutine, s_missileCoroutine, s_mineSpawnCoroutine, s_splitCoroutine,
                                         s_mergeCoroutine, s_reflectCoroutine})
        GetRunner().StopRoutine(routine);
}

// --- the field ------------------------------------------------------------------------------------------------------

std::vector<Player*> NewSkillsBattleSkill::CollectSoldiers()
{
    std::vector<Player*> soldiers = CollectUnits<Player>();
    // A hero id other than 0 marks a hero. The dead are removed here because a unit can be dead
    // while its entity is still loaded and active.
    std::erase_if(soldiers,
                  [](const Player* unit) { return unit->gfPlayer->GetHeroId() != 0 || unit->playerHealth->isDead; });
    return soldiers;
}

std::vector<Enemy*> NewSkillsBattleSkill::CollectEnemies()
{
    std::vector<Enemy*> enemies = CollectUnits<Enemy>();
    std::erase_if(enemies, [](const Enemy* unit) { return unit->enemyHealth->isDead; });
    return enemies;
}

Vec3 NewSkillsBattleSkill::GetPlayerSidePosition()
{
    const BaseManager* bases = BaseManager::Instance();
    return bases && bases->PlayerBase ? bases->PlayerBase->Object().Position() : Vec3();
}

Vec3 NewSkillsBattleSkill::GetEnemySidePosition()
{
    const BaseManager* bases = BaseManager::Instance();
    return bases && bases->EnemyBase ? bases->EnemyBase->Object().Position() : Vec3();
}

Vec3 NewSkillsBattleSkill::GetBattlefieldCenter()
{
    const BaseManager* bases = BaseManager::Instance();
    // Both bases are needed. The two getters below give the origin for a missing one, so with a
    // single base at x = 8 the middle would come out at 4, a place that means nothing.
    if (!bases || !bases->PlayerBase || !bases->EnemyBase)
        return {};
    return (GetPlayerSidePosition() + GetEnemySidePosition()) * 0.5f;
}

// --- damage ---------------------------------------------------------------------------------------------------------

void NewSkillsBattleSkill::DealCircleDamageToEnemies(Vec3 centre, float radius, double multiplier,
                                                     const std::string& attackerLabel)
{
    // One hit is made for all victims, so each takes the same damage wherever he stands in the
    // circle: a skill attack of 200 with multiplier 1.5 deals 300.
    const DamageData hit{
        .AttackerName = attackerLabel, .BaseDamage = SkillCast::GetSkillAttack() * multiplier, .PositionZ = centre.z};
    ForEachVictim(centre.XY(), radius, BattleTargetLayers::PlayerSideEnemyMask,
                  [&](IDamageable& victim) { victim.TakeDamage(hit); });
}

} // namespace Corvane
