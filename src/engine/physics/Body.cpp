/*
 * Takes part in Physics only while enabled, and starts from rest each time.
 */
#include "engine/physics/Body.h"

#include "engine/physics/Physics.h"
#include "engine/scene/Fields.h"

namespace engine
{

REGISTER_COMPONENT(Body);

void Body::Describe(Fields& f)
{
    f("mass", m_Mass);
    f("simulated", m_Simulated);
}

void Body::OnCreated()
{
    // Without a circle this stays empty, and Physics::Step moves the body without pushing.
    m_Shape = Object().Get<CircleCollider>();
}

void Body::OnEnabled()
{
    m_Velocity = {};
    Physics::Add(*this);
}

void Body::OnDisabled()
{
    Physics::Remove(*this);
}

} // namespace engine
