/*
 * Shapes are listed in Physics while enabled. The list takes a copy of the layer mask, so a later
 * change of layer counts only after enabling again.
 */
#include "engine/physics/Collider.h"

#include "engine/physics/Physics.h"
#include "engine/scene/Fields.h"

namespace engine
{

REGISTER_COMPONENT(CircleCollider);
REGISTER_COMPONENT(BoxCollider);

void Collider::Describe(Fields& f)
{
    std::string layer;
    f("layer", layer);
    if (!layer.empty())
        m_LayerMask = Physics::Layer(layer);
}

void Collider::OnEnabled()
{
    Physics::Add(*this);
}

void Collider::OnDisabled()
{
    Physics::Remove(*this);
}

void CircleCollider::Describe(Fields& f)
{
    Collider::Describe(f);
    f("radius", m_Radius);
}

void BoxCollider::Describe(Fields& f)
{
    Collider::Describe(f);
    // Described as a full size but kept as half: 2 by 1 becomes 1 by 0.5.
    Vec2 size = m_Half * 2;
    f("size", size);
    m_Half = size / 2;
}

} // namespace engine
