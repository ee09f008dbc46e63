/*
 * Turns the camera's place and half height into the mapping between world units, y up, and window
 * pixels, y down. GetView is the base: WorldToScreen applies it and ScreenToWorld inverts it, both
 * turning y over once more because their screen points count from the bottom.
 */
#include "engine/draw/Camera.h"

#include "engine/platform/Window.h"
#include "engine/scene/Fields.h"
#include "engine/scene/World.h"

namespace engine
{

REGISTER_COMPONENT(Camera);

void Camera::Describe(Fields& f)
{
    f("size", m_Size);
}

void Camera::OnEnabled()
{
    // The camera enabled last wins.
    s_Main = this;
}

float Camera::Aspect() const
{
    return static_cast<float>(Window::Width()) / static_cast<float>(std::max(Window::Height(), 1));
}

View Camera::GetView() const
{
    // A window 800 pixels high with size 20 gives 800 / 40 = 20 pixels per unit, so the size must
    // not be 0.
    const float pixels = static_cast<float>(Window::Height()) / (2 * m_Size);
    const Vec3 at = Object().Position();
    return {{pixels, -pixels},
            {static_cast<float>(Window::Width()) / 2 - at.x * pixels, static_cast<float>(Window::Height()) / 2 + at.y * pixels}};
}

Rect Camera::Sight() const
{
    const Vec2 middle = Object().Position().XY(), half(m_Size * Aspect(), m_Size);
    return {middle - half, middle + half};
}

Vec3 Camera::WorldToScreen(Vec3 world) const
{
    const Vec2 pixels = GetView().Point(world.XY());
    return {pixels.x, static_cast<float>(Window::Height()) - pixels.y, world.z - Object().Position().z};
}

Vec3 Camera::ScreenToWorld(Vec3 pixels) const
{
    const View view = GetView();
    return {(pixels.x - view.offset.x) / view.scale.x,
            (static_cast<float>(Window::Height()) - pixels.y - view.offset.y) / view.scale.y,
            Object().Position().z + pixels.z};
}

} // namespace engine
