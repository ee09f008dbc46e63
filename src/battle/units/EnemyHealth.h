#pragma once

#include "battle/units/UnitHealth.h"

namespace Corvane
{

class Enemy;
class GFEnemy;
struct SkillCast;

// The health of an enemy or boss. His death pays out all that a kill is worth.
class EnemyHealth : public UnitHealth
{
public:
    EnemyHealth() : UnitHealth(CampType::Enemy) {}

    // Each time he is shown, before Enemy::Init. The battle's difficulty comes on top of both strengths.
    void SetAtkHealth(double attack, double health, double dropCoin, float barHeight);

    // What he loses goes to the boss's health screen, and his death counts in a boss level.
    void SetIsBoss() { isBoss = true; }

    bool HasChangedSides() const override;

    // Struck with his own strength; that of the soldiers is PlayerHealth's.
    void BattleSkillShockwave(const SkillCast& cast);

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

protected:
    double GetRealHurt(const DamageData& hit) override;
    void OnHurt(double damage) override;
    void Die() override;

private:
    void BattleSkillPush(const SkillCast& cast);
    engine::Routine BuffPushDamageAfterEffectCoroutine(int effectId, double damage);
    void TakeSkillDamage(double damage);

    void PayKill(engine::Vec3& place);
    void PayCoins(engine::Vec3 place);
    void DropFinds(engine::Vec3& place);

    double dropAmmoount = 10; // coins, before the boosts
    engine::Ref<GFEnemy> gfEnemy;
    engine::Ref<Enemy> m_Enemy;
};

} // namespace Corvane
