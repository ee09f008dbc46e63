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

bool CircleCollider::Touches(Vec2 centre, float radius) const
{
    const float reach = radius + m_Radius;
    return (Object().Position().XY() - centre).SquaredLength() <= reach * reach;
}

void BoxCollider::Describe(Fields& f)
{
    Collider::Describe(f);
    f("size", m_Size);
}

bool BoxCollider::Touches(Vec2 centre, float radius) const
{
    const Vec2 way = centre - Object().Position().XY();
    const Vec2 outside(std::max(std::abs(way.x) - m_Size.x / 2, 0.0f), std::max(std::abs(way.y) - m_Size.y / 2, 0.0f));
    return outside.SquaredLength() <= radius * radius;
}

} // namespace engine
