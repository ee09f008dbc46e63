#pragma once

#include "battle/bars/HPBarItem.h"
#include "battle/combat/DamageData.h"
#include "battle/combat/IDamageable.h"
#include "battle/entities/EntityData.h"

#include <string>

namespace Corvane
{

class UnitAnimation;

// What the healths of soldiers and enemies share: hits and their combos, the damage that shots in flight have booked,
// the bar, and the numbers that fly up.
class UnitHealth : public engine::Component, public IDamageable
{
public:
    double atk = 0; // what the unit's own attacks deal
    double maxHealth = 100, currentHealth = 0;
    float blockChance = 0, criticalChance = 0, criticalDamage = 0;
    bool isDead = false;
    std::string AtkName; // the last attacker

    // Somebody has fallen there who could rise again, friend or foe.
    static inline engine::Event<engine::Vec3> OnFallen;

    void TakeDamage(const DamageData& damageData) override;

    bool IsBuilding() const final { return false; }
    bool IsDead() const final { return isDead; }
    bool IsDeadMark() const final { return isDeadMark; }
    void SetDeadMark(bool mark) final { isDeadMark = mark; }
    int CheckDeadMark(double damage, double expireTime) final;
    void AddPendingDamage(double damage) final { pendingDamage += damage; }
    double GetCurHealth() const final { return currentHealth; }
    double GetPendingDamage() const final { return pendingDamage; }
    void RestPendingDamage() final { pendingDamage = 0; }
    void RefreshDeadMark() final { isDeadMark = pendingDamage >= currentHealth; }
    engine::SceneObject& GetTransform() const final { return Object(); }
    double ComputeProjectileRealDamage(const DamageData& damageData) final { return GetRealHurt(damageData); }

    void ScaleMaxHealth(float multiplier); // and the current health with it
    void ScaleCombatStats(float ratio);    // and the attack too
    void HealPercentOfMax(float share);
    bool IsAtFullHealth() const;

    // No bar and nothing booked: as it appears, and as it leaves.
    void RestHpBar();

    void OnDisabled() override { RestHpBar(); }

protected:
    explicit UnitHealth(CampType camp) : m_Camp(camp) {}

    // At each show: full health, and the bar over its figure.
    void Revive(double attack, double health, float barHeight);

    virtual void ApplySingleDamage(DamageData& hit);
    virtual double GetRealHurt(const DamageData& hit) = 0; // rolls the dice
    virtual void OnHurt(double /*damage*/) {}
    virtual void Die() = 0;

    // Slides the bar from what it showed last to the health of now; a healthy unit has none.
    void ShowHealthChange();
    void ShowNumber(double amount, HitType type) const;
    void Fall(int sound); // what all deaths have in common

    engine::Ref<UnitAnimation> m_Animation;
    engine::Ref<HPBarItem> hpBar;
    engine::Ref<engine::SceneObject> _helathCanvas; // where the bar hangs
    float fixY = 0;                                 // and how high
    bool isBoss = false;                            // whose health is shown elsewhere

private:
    engine::Routine ApplyComboDamage(DamageData damageData);

    const CampType m_Camp;
    float fromHPRatio = 1;
    double pendingDamage = 0;
    bool isDeadMark = false;
};

} // namespace Corvane
