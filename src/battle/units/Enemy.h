#pragma once

#include "battle/units/AttachedEffect.h"
#include "battle/units/BaseCharacter.h"

namespace Corvane
{

class EnemyAnimation;
class EnemyHealth;
struct DREnemyBoss;
struct SkillCast;

// One of the enemy's fighters, and what skills do to him.
class Enemy : public BaseCharacter
{
public:
    Enemy() : BaseCharacter(CampType::Enemy) {}

    engine::Ref<EnemyHealth> enemyHealth;
    engine::Ref<EnemyAnimation> enemyAnimation;

    // Each time he is shown, after EnemyHealth::SetAtkHealth.
    virtual void Init(const GFEnemyData& data);

    // Whoever has a skill of his own can't be frozen, pushed, charmed or swallowed by battle skills.
    bool IsBossUnit() const { return bossSkill != 0; }
    int GetTargetLayer() const override;

    // He changes sides, or a black hole takes him or lets him go: whom he was after counts no more.
    void ResetCombatTargetForChaos();

    int heldBy = 0; // the number of the black hole that holds him

    // --- what skills do to him (EnemyStatusEffects.cpp) -------------------------------------------------------------

    bool IsFreeze() const { return m_Freeze.IsRunning(); } // or stunned
    bool IsPush() const { return m_Push.IsRunning(); }

    // For a while he fights his own side.
    void Charm(int effectId, float seconds);
    void EndCharm();
    bool IsCharmed() const;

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
    int bossSkill = 0;                          // 0 for none
    const DREnemyBoss* m_drEnemyBoss = nullptr; // only in boss levels, and only of those who count there

private:
    void RestInfo() override;
    void BattleEnd() override;
    bool IsHelpless() const override;
    bool IsThrownBack() const override { return IsPush(); }
    void SetMass(float mass) override;
    std::shared_ptr<FlyEffectDataBase> MakeShot(IDamageable& target, engine::Vec2 aim) const override;

    // --- status effects ---------------------------------------------------------------------------------------------
    void BattleSkillFreeze(const SkillCast& cast);
    void BattleSkillPush(const SkillCast& cast);
    engine::Routine BattleSkillFreezeIE(float seconds);
    engine::Routine PushTo(float x, float speed);
    engine::Routine Bleed(float wait, int hitTimes, DamageData hit);

    const DREnemy* m_drEnemy = nullptr;

    static inline double s_LastCharmEnds = 0; // no other enemy looks for foes among his own side after it
    double m_CharmEnds = 0;

    engine::RoutineHandle m_Freeze, m_Push;
    AttachedEffect m_FreezeEffect, m_BleedEffect, m_CharmEffect;
};

} // namespace Corvane
