#pragma once

#include "battle/BaseCharacter.h"
#include "core/entities/EntityData.h"

namespace Corvane
{

class EnemyAnimation;
class EnemyHealth;
struct DamageData;

// One of the enemy's fighters. He comes out of his base, looks for soldiers on his way to the player's, goes for the
// nearest, and strikes or shoots him.
class Enemy : public BaseCharacter
{
public:
    engine::Ref<EnemyHealth> enemyHealth;
    engine::Ref<EnemyAnimation> enemyAnimation;
    bool isFreeze = false; // frozen, stunned or of stone: he does nothing

    // Each time he is shown, after EnemyHealth::SetAtkHealth.
    void Init(const GFEnemyData& data);

    // Whoever has a skill of his own can't be frozen, pushed, charmed or swallowed by battle skills.
    bool IsBossUnit() const { return bossSkill != 0; }
    int GetTargetLayer() const { return targetLayer; }

    void MoveTowardsTarget(IDamageable& target) override;
    void Attack(IDamageable& target) override;

    // He has changed sides, or is in the grip of a black hole, or no longer: whom he was after counts no more.
    void ResetCombatTargetForChaos();

    // --- what skills do to him (EnemyStatusEffects.cpp) -------------------------------------------------------------

    void HeroSkill_KnockbackArea(float pushX); // bosses too
    void HeroSkill_Stun(float stunDuration, int atkSound);
    void HeroSkill_BleedArea(float keepTime, int hitTimes, const DamageData& damageData);
    void HeroSkill_ElectricOrb(float keepTime);
    void HeroSkill_LightningStrikeRange(float keepTime);

    // Forgets the effects that he wears, without hiding them; tells how many there were.
    int ResetAttachedSkillEffectIdsForHide();

    void OnCreated() override;
    void OnStep() override;
    void OnDisabled() override;
};

// An enemy with a skill of his own: every third blow is the skill.
class EnemyBoss;

} // namespace Corvane
