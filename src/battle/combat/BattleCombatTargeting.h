#pragma once

#include "battle/combat/IDamageable.h"
#include "engine/base/Math.h"
#include "engine/physics/Collider.h"

#include <functional>

namespace Corvane
{

// The search that every unit's choice of a target runs on. Each side has a buffer for its results; read them before the
// next search of that side.
class BattleCombatTargeting
{
public:
    static constexpr int DefaultOverlapBufferSize = 64;
    static constexpr int DefaultDetectInterval = 3; // frames between two searches of a unit

    static int OverlapCircleNonAlloc(engine::Vec2 position, float radius, int layerMask, bool usePlayerBuffer);
    static engine::Collider* GetOverlapResult(int index, bool usePlayerBuffer);

    // Shots in flight do not change whom a unit picks.
    static bool IsValidChaseTarget(const IDamageable* damageable)
    {
        return damageable && !damageable->IsDead() && damageable->CanFall();
    }
    static bool CanStartRangedShot(const IDamageable* damageable) { return IsValidChaseTarget(damageable); }
    // For shooters who would rather leave alone whom the shots in flight will kill.
    static bool IsValidRangedTarget(const IDamageable* damageable, bool isRanged)
    {
        return IsValidChaseTarget(damageable) && !(isRanged && damageable->IsDeadMark());
    }

    using Acquire = std::function<bool(const engine::SceneObject&)>;
    static bool HasAnySoldierInRange(engine::Vec2 position, float radius, int layerMask, bool usePlayerBuffer,
                                     const Acquire& canAcquireTarget = {});
    // Whether shots are on their way to somebody there.
    static bool ShouldHoldRangedLine(engine::Vec2 position, float attackRadius, int layerMask, bool usePlayerBuffer,
                                     const Acquire& canAcquireTarget = {});

    // Spreads the searches over the frames.
    static bool ShouldRunDetectThisFrame(int unit, int interval);
};

} // namespace Corvane
