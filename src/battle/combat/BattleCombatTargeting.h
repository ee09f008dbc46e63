#pragma once

#include "battle/combat/IDamageable.h"
#include "engine/base/Math.h"
#include "engine/physics/Collider.h"

#include <array>
#include <functional>

namespace Corvane
{

// The search that every unit's choice of a target runs on.
class BattleCombatTargeting
{
public:
    static constexpr int DefaultOverlapBufferSize = 64;
    static constexpr int DefaultDetectInterval = 3; // frames between two searches of a unit

    // Whose shapes a circle touches, as far as they have room: it stands on the stack of whoever searches.
    class Overlap
    {
    public:
        engine::Collider* const* begin() const { return m_Found.data(); }
        engine::Collider* const* end() const { return m_Found.data() + m_Count; }

    private:
        friend class BattleCombatTargeting;
        std::array<engine::Collider*, DefaultOverlapBufferSize> m_Found;
        int m_Count;
    };
    static Overlap OverlapCircleNonAlloc(engine::Vec2 position, float radius, int layerMask);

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
    static bool HasAnySoldierInRange(engine::Vec2 position, float radius, int layerMask,
                                     const Acquire& canAcquireTarget = {});
    // Whether shots are on their way to somebody there.
    static bool ShouldHoldRangedLine(engine::Vec2 position, float attackRadius, int layerMask,
                                     const Acquire& canAcquireTarget = {});

    // Spreads the searches over the frames.
    static bool ShouldRunDetectThisFrame(int unit, int interval);
};

} // namespace Corvane
