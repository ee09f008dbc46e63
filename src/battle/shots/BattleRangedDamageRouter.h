#pragma once

#include "battle/combat/FlyEffectData.h"

namespace Corvane
{

// Gives a shot's victim exactly what it can still take, and the surplus to whoever stands closest beside it. The
// results are what the first one took.
class BattleRangedDamageRouter
{
public:
    static constexpr float RangedOverflowRedirectRadius = 0.1f;

    static double ApplyProjectileHit(IDamageable& primaryTarget, const DamageData& damageData,
                                     const FlyEffectDataBase& shot, engine::Vec2 hitPosition);
    // For a victim that has died meanwhile.
    static double ApplyRedirectDamage(const IDamageable& primaryTarget, const DamageData& damageData,
                                      const FlyEffectDataBase& shot, engine::Vec2 hitPosition);

private:
    static DamageData CloneExactDamage(const DamageData& source, double amount);
    static IDamageable* FindOverflowRedirectTarget(const IDamageable& primaryTarget, const FlyEffectDataBase& shot,
                                                   engine::Vec2 hitPosition);
};

} // namespace Corvane
