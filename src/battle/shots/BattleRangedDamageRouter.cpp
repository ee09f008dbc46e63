/*
 * Splits the damage of a shot between its victim and one neighbour. A living victim takes no more
 * than its health, and the rest goes to the nearest enemy of the shooter within a small circle;
 * for a dead victim the whole hit goes there. Damage is worked out once and then handed on as a
 * fixed amount.
 */
#include "battle/shots/BattleRangedDamageRouter.h"

#include "battle/combat/BattleTargetLayers.h"
#include "engine/physics/Physics.h"

#include <array>
#include <limits>

namespace Corvane
{
double BattleRangedDamageRouter::ApplyProjectileHit(IDamageable& primaryTarget, const DamageData& damageData,
                                                    const FlyEffectDataBase& shot, engine::Vec2 hitPosition)
{
    // Buildings get the hit as it came, chances included, and pass nothing on. The result is the
    // base damage.
    if (primaryTarget.IsBuilding()) {
        primaryTarget.TakeDamage(damageData);
        return damageData.BaseDamage;
    }
    const double health = primaryTarget.GetCurHealth();
    // Asked only once, since the dice fall in here; a second call could give another amount than
    // the one being split.
    const double real = primaryTarget.ComputeProjectileRealDamage(damageData);
    if (real <= health) {
        primaryTarget.TakeDamage(CloneExactDamage(damageData, real));
        return real;
    }
    if (health > 0)
        primaryTarget.TakeDamage(CloneExactDamage(damageData, health));
    // With 30 health and 50 real damage, the victim takes 30, the neighbour 20, and 30 is
    // returned. The neighbour's own surplus isn't passed on again.
    if (IDamageable* next = FindOverflowRedirectTarget(primaryTarget, shot, hitPosition))
        next->TakeDamage(CloneExactDamage(damageData, real - health));
    return health;
}

double BattleRangedDamageRouter::ApplyRedirectDamage(const IDamageable& primaryTarget, const DamageData& damageData,
                                                     const FlyEffectDataBase& shot, engine::Vec2 hitPosition)
{
    IDamageable* next = FindOverflowRedirectTarget(primaryTarget, shot, hitPosition);
    if (!next)
        return 0;
    // Worked out anew for the neighbour, as no amount was settled for the dead victim.
    const double real = next->ComputeProjectileRealDamage(damageData);
    next->TakeDamage(CloneExactDamage(damageData, real));
    return real;
}

// The dice have been rolled, so the copy carries no chances.
DamageData BattleRangedDamageRouter::CloneExactDamage(const DamageData& source, double amount)
{
    DamageData exact = source;
    exact.BaseDamage = amount;
    exact.HitCount = 1;
    exact.BlockChance = exact.CriticalChance = exact.CriticalDamage = 0;
    return exact;
}

IDamageable* BattleRangedDamageRouter::FindOverflowRedirectTarget(const IDamageable& primaryTarget,
                                                                  const FlyEffectDataBase& shot,
                                                                  engine::Vec2 hitPosition)
{
    // Without a shooter or its collider the sides can't be compared, and that test is left out.
    const auto* shooter = shot.self ? shot.self->Get<engine::Collider>() : nullptr;
    std::array<engine::Collider*, 64> found;
    const int count = engine::Physics::OverlapCircle(hitPosition, RangedOverflowRedirectRadius,
                                                     static_cast<uint32_t>(shot.targetLayer), found);
    IDamageable* nearest = nullptr;
    float nearestDistance = std::numeric_limits<float>::max();
    for (int i = 0; i < count; ++i) {
        auto* candidate = found[i]->Owner<IDamageable>();
        if (!candidate || candidate == &primaryTarget || candidate->IsDead() || candidate->IsBuilding() ||
            (shooter &&
             BattleTargetLayers::FightsForPlayer(*shooter) == BattleTargetLayers::FightsForPlayer(*found[i])))
            continue;
        // Squared lengths are enough for comparing. On a tie the one found first stays.
        const float distance = (candidate->GetTransform().Position().XY() - hitPosition).SquaredLength();
        if (distance < nearestDistance) {
            nearest = candidate;
            nearestDistance = distance;
        }
    }
    return nearest;
}

} // namespace Corvane
