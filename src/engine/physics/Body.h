#pragma once

#include "engine/physics/Collider.h"

namespace engine
{

// Moves its object by its velocity, and makes room: bodies with a circle beside them push each other gently apart, also
// while searches do not find that circle, and whoever walks slips past the others. The velocity stays what code has set
// last.
class Body : public Component
{
public:
    Vec2 Velocity() const { return m_Velocity; }
    void SetVelocity(Vec2 velocity) { m_Velocity = velocity; }

    float Mass() const { return m_Mass; } // the heavier one gives way less
    void SetMass(float mass) { m_Mass = mass; }

    // One that is not simulated neither moves nor pushes.
    void SetSimulated(bool simulated) { m_Simulated = simulated; }

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class Physics;

    Vec2 m_Velocity;
    float m_Mass = 1;
    bool m_Simulated = true;
    Ref<CircleCollider> m_Shape;
};

} // namespace engine
