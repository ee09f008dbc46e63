#pragma once

#include "engine/ui/Touch.h"

namespace engine
{

// Lets a thing of the world be touched within a circle around its middle: `TouchArea: { radius: 1.2 }`.
class TouchArea : public Component, public TouchTarget
{
public:
    bool IsHit(Vec2 pixels) const override;

    // The object whose area in the world lies nearest under a point of the window.
    static SceneObject* Nearest(Vec2 pixels);

    void Describe(Fields& f) override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    float m_Radius = 1; // in the object's own units
};

} // namespace engine
