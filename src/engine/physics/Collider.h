#pragma once

#include "engine/scene/SceneObject.h"

namespace engine
{

// A shape in the world that searches find: `CircleCollider: { layer: Enemy, radius: 0.4 }`. Without a Body beside it, it
// stands in nobody's way.
class Collider : public Component
{
public:
    uint32_t LayerMask() const { return m_LayerMask; } // one bit

    // Whether a circle reaches the shape.
    virtual bool Touches(Vec2 centre, float radius) const = 0;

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

private:
    friend class Physics;

    uint32_t m_LayerMask = 1;
    int m_Place = -1; // in the order in which shapes appeared

    // Looked up once: components stay where they are.
    mutable const void* m_OwnerType = nullptr;
    mutable void* m_Owner = nullptr;
};

class CircleCollider : public Collider
{
public:
    float Radius() const { return m_Radius; }
    void SetRadius(float radius) { m_Radius = radius; }

    bool Touches(Vec2 centre, float radius) const override;
    void Describe(Fields& f) override;

private:
    float m_Radius = 0.4f;
};

class BoxCollider : public Collider
{
public:
    bool Touches(Vec2 centre, float radius) const override;
    void Describe(Fields& f) override;

private:
    Vec2 m_Size{1, 1};
};

} // namespace engine
