#pragma once

#include "battle/bases/BaseHealth.h"

namespace Corvane
{

class PlayerBase;

// The health of the player's base, as its upgrades make it. When it is gone, the battle is lost.
class PlayerBaseHealth : public BaseHealth
{
public:
    void SetHp(double hp); // of a rush level
    void RestHpBar();      // stands again, in full health

    double ComputeProjectileRealDamage(const DamageData& damageData) final;

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override { m_Events.Release(); }

protected:
    void ApplySingleDamage(const DamageData& hit) override;
    Building* ShownBuilding() const override;
    void HideBuilding() override;

private:
    void Init();
    void HandleHealthUpgrade();
    void Die();

    engine::Ref<PlayerBase> _playerBase;
};

} // namespace Corvane
