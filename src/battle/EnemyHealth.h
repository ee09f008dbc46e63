#pragma once

#include "battle/UnitHealth.h"

namespace Corvane
{

class EnemyAnimation;
class GFEnemy;

// The health of an enemy or boss. His death pays out all that a kill is worth.
class EnemyHealth : public UnitHealth
{
public:
    // Each time he is shown, before Enemy::Init. The battle's difficulty comes on top of both strengths.
    void SetAtkHealth(double attack, double health, double dropCoin, float fixY);

    // From now on he reports what he loses to the boss's health screen, and his death counts in a boss level.
    void SetIsBoss() { isBoss = true; }

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    bool isBoss = false;
};

} // namespace Corvane
