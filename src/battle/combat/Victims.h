#pragma once

#include "battle/combat/IDamageable.h"
#include "engine/base/Math.h"
#include "engine/physics/Physics.h"
#include "engine/scene/SceneObject.h"
#include "state/BattleState.h"

namespace Corvane
{

// Calls `hit` with everybody in a circle who stands on one of these layers. Whom the hits before have sent away is left
// out.
template <class Hit>
void ForEachVictim(engine::Vec2 centre, float radius, int layers, const Hit& hit)
{
    for (const engine::Collider* found : engine::Physics::OverlapCircle(centre, radius, static_cast<uint32_t>(layers)))
    {
        auto* victim = found->Owner<IDamageable>();
        if (victim && found->IsActiveAndEnabled() && !victim->IsDead())
            hit(*victim);
    }
}

// Splash: calls `hit` with everybody beside the one who was struck, and with his share of the damage. The nearer he
// stands, the larger it is; 0 for those whose edge alone is reached.
template <class Hit>
void ForEachSplashed(engine::Vec2 centre, float radius, int layers, const IDamageable* struck, const Hit& hit)
{
    ForEachVictim(centre, radius, layers, [&](IDamageable& victim) {
        const float distance = (victim.GetTransform().Position().XY() - centre).Length();
        const float share = engine::Clamp01(1 - distance / radius) * BattleState::spatterHurt;
        if (&victim != struck)
            hit(victim, share);
    });
}

} // namespace Corvane
