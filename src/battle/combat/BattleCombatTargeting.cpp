/*
 * Searches circles for units and decides when a search is due. The two range questions share one
 * loop: holding the line is the plain soldier search with a stricter filter. Results live in a
 * fixed buffer, so no search result is allocated on the heap.
 */
#include "battle/combat/BattleCombatTargeting.h"

#include "engine/base/Clock.h"
#include "engine/physics/Physics.h"

#include <cstdlib>

namespace Corvane
{

BattleCombatTargeting::Overlap BattleCombatTargeting::OverlapCircleNonAlloc(engine::Vec2 position, float radius,
                                                                            int layerMask)
{
    Overlap overlap;
    overlap.m_Count =
        engine::Physics::OverlapCircle(position, radius, static_cast<uint32_t>(layerMask), overlap.m_Found);
    return overlap;
}

bool BattleCombatTargeting::HasAnySoldierInRange(engine::Vec2 position, float radius, int layerMask,
                                                 const Acquire& canAcquireTarget)
{
    for (const engine::Collider* found : OverlapCircleNonAlloc(position, radius, layerMask)) {
        const IDamageable* soldier = found->Owner<IDamageable>();
        // The caller's filter runs last, so it only sees living targets that are not buildings.
        if (IsValidChaseTarget(soldier) && !soldier->IsBuilding() &&
            (!canAcquireTarget || canAcquireTarget(found->Object())))
            return true;
    }
    return false;
}

bool BattleCombatTargeting::ShouldHoldRangedLine(engine::Vec2 position, float attackRadius, int layerMask,
                                                 const Acquire& canAcquireTarget)
{
    // Wraps the caller's filter, which is asked only about soldiers with damage booked on them.
    return HasAnySoldierInRange(position, attackRadius, layerMask, [&](const engine::SceneObject& it) {
        return it.GetAbove<IDamageable>()->GetPendingDamage() > 0 && (!canAcquireTarget || canAcquireTarget(it));
    });
}

bool BattleCombatTargeting::ShouldRunDetectThisFrame(int unit, int interval)
{
    // With interval 3, unit 7 searches in frames 2, 5 and 8, and unit 8 in frames 1, 4 and 7. An
    // interval below 2 means every frame and also keeps 0 out of the division. The cast comes
    // before abs because the lowest int has no positive counterpart.
    return interval < 2 || (engine::Clock::Frame() + std::abs(static_cast<int64_t>(unit))) % interval == 0;
}

} // namespace Corvane
