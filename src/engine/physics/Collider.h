#pragma once

#include "engine/scene/SceneObject.h"

namespace engine
{

// A shape in the world that searches find: `CircleCollider: { layer: Enemy, radius: 0.4 }`. Without a Body beside it,
// it stands in nobody's way.
class Collider : public Component
{
public:
    uint32_t LayerMask() const { return m_LayerMask; } // one bit

    // Whether a circle reaches the shape.
    bool Touches(Vec2 centre, float radius) const
    {
        const Vec2 way = Object().Position().XY() - centre;
        const float x = std::max(std::abs(way.x) - m_Half.x, 0.0f), y = std::max(std::abs(way.y) - m_Half.y, 0.0f);
        return x * x + y * y <= (radius + m_Radius) * (radius + m_Radius);
    }

    // The nearest component of a type at or above the shape's object.
    template <class T>
    T* Owner() const
    {
        static const char type = 0;
        if (m_OwnerType != &type) {
            m_OwnerType = &type;
            m_Owner = Object().GetAbove<T>();
        }
        return static_cast<T*>(m_Owner);
    }

    void Describe(Fields& f) override;
    void OnEnabled() override;
    void OnDisabled() override;

protected:
    // All points up to the radius around a box. A circle's box is a point, and a box's radius is 0.
    Vec2 m_Half;
    float m_Radius = 0;

private:
    uint32_t m_LayerMask = 1;

    // Looked up once: components stay where they are.
    mutable const void* m_OwnerType = nullptr;
    mutable void* m_Owner = nullptr;
};

class CircleCollider : public Collider
{
public:
    CircleCollider() { m_Radius = 0.4f; }

    float Radius() const { return m_Radius; }

    void Describe(Fields& f) override;
};

class BoxCollider : public Collider
{
public:
    void Describe(Fields& f) override;
};

} // namespace engine
