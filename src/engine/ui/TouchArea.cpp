/*
 * Keeps a list of the enabled touch areas, tests a point of the window against their circles and
 * picks the hit one with the smallest z.
 */
#include "engine/ui/TouchArea.h"

#include "engine/draw/Camera.h"
#include "engine/scene/Fields.h"
#include "engine/ui/Canvas.h"

namespace engine
{
namespace
{

std::vector<TouchArea*> s_Areas;

} // namespace

REGISTER_COMPONENT(TouchArea);

void TouchArea::Describe(Fields& f)
{
    f("radius", m_Radius);
}

void TouchArea::OnEnabled()
{
    s_Areas.push_back(this);
}

void TouchArea::OnDisabled()
{
    std::erase(s_Areas, this);
}

bool TouchArea::IsHit(Vec2 pixels) const
{
    const Canvas* canvas = Canvas::Of(Object());
    const Camera* camera = Camera::Main();
    const bool isInWorld = !canvas || !canvas->IsOnScreen();
    const Vec2 point = isInWorld && camera ? camera->ScreenToWorld(pixels).XY() : pixels;
    // The inverse matrix brings the point into the object's units, so radius 1 on an object scaled
    // by 2 reaches 2 units of the world.
    return Object().WorldMatrix().Inverse().Point(point).SquaredLength() <= m_Radius * m_Radius;
}

SceneObject* TouchArea::Nearest(Vec2 pixels)
{
    SceneObject* nearest = nullptr;
    // At equal z the area enabled later wins.
    for (const TouchArea* area : s_Areas)
        if (area->IsHit(pixels) && (!nearest || area->Object().Position().z <= nearest->Position().z))
            nearest = &area->Object();
    return nearest;
}

} // namespace engine
