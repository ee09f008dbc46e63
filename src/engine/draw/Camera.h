#pragma once

#include "engine/draw/DrawList.h"
#include "engine/scene/Component.h"

namespace engine
{

// Looks at the world. The one that is active is the main camera; there may be none.
class Camera : public Component
{
public:
    static Camera* Main() { return s_Main && s_Main->IsActiveAndEnabled() ? s_Main.Get() : nullptr; }

    void Describe(Fields& f) override;
    void OnEnabled() override;

    // Half of the height that it sees, in units.
    float Size() const { return m_Size; }
    void SetSize(float size) { m_Size = size; }

    // Width ÷ height of the window.
    float Aspect() const;

    View GetView() const;
    Rect Sight() const; // what it sees of the world

    Vec3 WorldToScreen(Vec3 world) const;     // pixels from the bottom left; z is the distance
    Vec3 ScreenToWorld(Vec3 pixels) const;

    // Raised before each drawing of the main camera.
    static inline Event<> OnBeforeDraw;

private:
    static inline Ref<Camera> s_Main;
    float m_Size = 20;
};

} // namespace engine
