#include "battle/combat/BattleCombatTargeting.h"

#include "engine/base/Clock.h"
#include "engine/physics/Physics.h"

#include <array>
#include <cstdlib>

namespace Corvane
{
namespace
{

using Buffer = std::array<engine::Collider*, BattleCombatTargeting::DefaultOverlapBufferSize>;
Buffer s_PlayerOverlapBuffer, s_EnemyOverlapBuffer;

} // namespace

int BattleCombatTargeting::OverlapCircleNonAlloc(engine::Vec2 position, float radius, int layerMask,
                                                 bool usePlayerBuffer)
{
    return engine::Physics::OverlapCircle(position, radius, static_cast<uint32_t>(layerMask),
                                          usePlayerBuffer ? s_PlayerOverlapBuffer : s_EnemyOverlapBuffer);
}

engine::Collider* BattleCombatTargeting::GetOverlapResult(int index, bool usePlayerBuffer)
{
    const Buffer& buffer = usePlayerBuffer ? s_PlayerOverlapBuffer : s_EnemyOverlapBuffer;
    return index >= 0 && index < DefaultOverlapBufferSize ? buffer[index] : nullptr;
}

bool BattleCombatTargeting::HasAnySoldierInRange(engine::Vec2 position, float radius, int layerMask,
                                                 bool usePlayerBuffer, const Acquire& canAcquireTarget)
{
    const int count = OverlapCircleNonAlloc(position, radius, layerMask, usePlayerBuffer);
    for (int i = 0; i < count; ++i) {
        const engine::Collider& found = *GetOverlapResult(i, usePlayerBuffer);
        const IDamageable* soldier = found.Owner<IDamageable>();
        if (IsValidChaseTarget(soldier) && !soldier->IsBuilding() &&
            (!canAcquireTarget || canAcquireTarget(found.Object())))
            return true;
    }
    return false;
}

bool BattleCombatTargeting::ShouldHoldRangedLine(engine::Vec2 position, float attackRadius, int layerMask,
                                                 bool usePlayerBuffer, const Acquire& canAcquireTarget)
{
    return HasAnySoldierInRange(position, attackRadius, layerMask, usePlayerBuffer, [&](const engine::SceneObject& it) {
        return it.GetAbove<IDamageable>()->GetPendingDamage() > 0 && (!canAcquireTarget || canAcquireTarget(it));
    });
}

bool BattleCombatTargeting::ShouldRunDetectThisFrame(int unit, int interval)
{
    return interval < 2 || (engine::Clock::Frame() + std::abs(static_cast<int64_t>(unit))) % interval == 0;
}

} // namespace Corvane
