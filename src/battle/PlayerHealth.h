#pragma once

#include "battle/combat/IDamageable.h"
#include "engine/scene/SceneObject.h"

namespace Corvane
{

class GFPlayer;

// The health of a soldier or hero: takes hits, heals, wears the effects of skills, shows its bar, and dies.
class PlayerHealth : public engine::Component, public IDamageable
{
public:
    double atk = 0; // what his attacks deal
    double maxHealth = 100, currentHealth = 0;
    float blockChance = 0, criticalChance = 0, criticalDamage = 0;
    bool isDead = false;

    // Each time he is shown, after Player::Init.
    void SetAtkHealth(const GFPlayer& unit, float fixY, float blockChance, float criticalChance, float criticalDamage);

    void LifeSteal(double amount);

    // Forgets the effects that he wears, without hiding them; tells how many there were.
    int ResetAttachedEffectEntityIdsForHide();
};

} // namespace Corvane
