#pragma once

#include "battle/AttachedEffect.h"
#include "battle/BaseCharacter.h"

namespace Corvane
{

class EnemyAnimation;
class EnemyHealth;
struct DREnemyBoss;

// One of the enemy's fighters. He comes out of his base, goes for whoever is nearest on the way to the player's, and
// strikes or shoots him.
class Enemy : public BaseCharacter
{
public:
    engine::Ref<EnemyHealth> enemyHealth;
    engine::Ref<EnemyAnimation> enemyAnimation;

    // Each time he is shown, after EnemyHealth::SetAtkHealth.
    virtual void Init(const GFEnemyData& data);

    // Whoever has a skill of his own can't be frozen, pushed, charmed or swallowed by battle skills.
    bool IsBossUnit() const { return bossSkill != 0; }
    int GetTargetLayer() const { return targetLayer; }

    void MoveTowardsTarget(IDamageable& target) override;
    void Attack(IDamageable& target) override;

    // He has changed sides, or a black hole has taken or released him: whom he was after counts no more.
    void ResetCombatTargetForChaos();

    // --- what skills do to him (EnemyStatusEffects.cpp) -------------------------------------------------------------

    bool IsFreeze() const { return m_Freeze.IsRunning(); } // or stunned
    bool IsPush() const { return m_Push.IsRunning(); }

    // Those of heroes spare no boss.
    void HeroSkill_KnockbackArea(float pushX);
    void HeroSkill_Stun(float stunDuration, int atkSound);
    void HeroSkill_BleedArea(float keepTime, int hitTimes, const DamageData& damageData);
    void HeroSkill_ElectricOrb(float keepTime);
    void HeroSkill_LightningStrikeRange(float keepTime);

    // Takes off the effects that he wears, and tells how many there were.
    int ResetAttachedSkillEffectIdsForHide();

    void OnCreated() override;
    void OnStep() override;
    void OnDisabled() override;

protected:
    // He raises his weapon: movement, sound, and the routine that lands the hit.
    virtual void BeginAttack(IDamageable& target);
    virtual void AddAttackTimes() {} // a blow was carried through

    int bossSkill = 0;                          // 0 for none
    const DREnemyBoss* m_drEnemyBoss = nullptr; // only in boss levels, and only of those who count there

private:
    engine::Routine ShowCol();
    void RestInfo();
    void BattleEnd();
    void ActIsDie(const std::string& name, const std::string& attacker);
    void SetWeight(bool attacking);
    void SetDepth();

    // --- targets ----------------------------------------------------------------------------------------------------
    void SetCharmed(bool charmed);
    IDamageable* FindTarget(float radius) const;
    void SetTarget(IDamageable* target);
    void DetectTarget();
    void DetectAndAttackInRange();
    void Face(const IDamageable& target);

    // --- attacks ----------------------------------------------------------------------------------------------------
    engine::Routine AttackCoroutine(TargetRef target);
    std::shared_ptr<FlyEffectDataBase> MakeShot(IDamageable& target) const;

    // --- status effects ---------------------------------------------------------------------------------------------
    void BattleSkillFreeze();
    void BattleSkillPush();
    engine::Routine BattleSkillFreezeIE(float seconds);
    engine::Routine PushTo(float x, float speed);
    engine::Routine Bleed(float wait, int hitTimes, DamageData hit);

    bool IsInit = false;
    bool isInitial = false; // he is still making his entrance
    bool m_SeesEnemies = false;
    const DREnemy* m_drEnemy = nullptr;
    TargetRef m_PlayerBase, m_EnemyBase; // where he goes when there is nobody to fight

    bool m_IsCharmed = false;
    static inline int s_CharmedCount = 0; // while there are none, nobody looks for them

    engine::RoutineHandle m_Freeze, m_Push;
    AttachedEffect m_FreezeEffect, m_BleedEffect;
};

} // namespace Corvane
