#pragma once

#include "battle/bases/BaseHealth.h"

namespace Corvane
{

class EnemyBase;

// The health of the enemy's base. Each blow at it is worth coins, and its end wins the battle. Rush levels are
// won by kills, and nothing hurts it there.
class EnemyBaseHealth : public BaseHealth
{
public:
    bool CanFall() const final;
    double ComputeProjectileRealDamage(const DamageData& damageData) final;
    void ActIsDie(const std::string& name); // if it is the base that has died

    void Describe(engine::Fields& f) override;
    void OnCreated() override;

protected:
    void ApplySingleDamage(const DamageData& hit) override;
    Building* ShownBuilding() const override;
    void HideBuilding() override;

private:
    void Init();
    void HandleReturnMain();
    void ActivityBattleWin();
    void RestInfo();
    int PayDamage(double damage, float hitZ); // in how many coins
    void Die();

    // Of all coins that the base of each stage drops, 1 to 6.
    std::vector<int> GoldDrop{0, 500, 4000, 32000, 256000, 2040000, 16400000};

    engine::Ref<EnemyBase> _enemyBase;
};

} // namespace Corvane
