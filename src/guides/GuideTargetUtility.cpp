/*
 * Finds the rectangle that a scene object covers and judges whether a player could see it there.
 * PlaceOf measures in window pixels, ShareOf divides by the window's size, and AddMargins widens
 * the result and keeps it within the screen. The visibility check works on the pixels, before any
 * margins.
 */
#include "guides/GuideTargetUtility.h"

#include "engine/platform/Window.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Touch.h"

#include <algorithm>

namespace Corvane
{

using engine::Rect;
using engine::Vec2;

namespace
{

// Used when there is no target, so that callers get a rectangle in any case.
constexpr Rect Somewhere{{0.3f, 0.3f}, {0.7f, 0.7f}};
constexpr float WorldTarget = 100; // pixels around a thing of the field

Rect ShareOf(const Rect& pixels)
{
    const Vec2 window = engine::Window::Size();
    return {{pixels.min.x / window.x, pixels.min.y / window.y}, {pixels.max.x / window.x, pixels.max.y / window.y}};
}

Rect Union(const Rect& a, const Rect& b)
{
    return {{std::min(a.min.x, b.min.x), std::min(a.min.y, b.min.y)},
            {std::max(a.max.x, b.max.x), std::max(a.max.y, b.max.y)}};
}

// In window pixels.
Rect PlaceOf(const engine::SceneObject& target)
{
    const engine::Canvas* canvas = engine::Canvas::Of(target);
    // What has no rectangle on a screen canvas has no size in pixels to measure, so it gets a
    // fixed square around its middle.
    if (!target.Rect() || !canvas || !canvas->IsOnScreen()) {
        const Vec2 middle = engine::Touch::MiddleOf(target), half(WorldTarget / 2, WorldTarget / 2);
        return {middle - half, middle + half};
    }
    const auto corners = target.Rect()->WorldCorners();
    Rect place{corners[0].XY(), corners[0].XY()};
    // Taking the extremes of all corners keeps the box upright around a target that is turned or
    // mirrored.
    for (const engine::Vec3& corner : corners)
        place = Union(place, {corner.XY(), corner.XY()});
    return place;
}

} // namespace

bool GuideTargetUtility::IsTargetVisibleForGuide(const engine::SceneObject* target)
{
    if (!target || !target->IsActive())
        return false;
    if (const auto* group = target->GetAbove<engine::CanvasGroup>(); group && group->Alpha() <= 0.01f)
        return false;
    // Without a rectangle neither size nor place is checked.
    if (!target->Rect())
        return true;
    const Rect place = PlaceOf(*target);
    if (place.Size().x < MinScreenPixels || place.Size().y < MinScreenPixels)
        return false;
    const Vec2 middle = place.Center(), window = engine::Window::Size();
    // The middle may lie up to 16 pixels outside: at x = -10 it still counts, at -20 no longer.
    return middle.x >= -MinScreenPixels && middle.x <= window.x + MinScreenPixels && middle.y >= -MinScreenPixels &&
           middle.y <= window.y + MinScreenPixels;
}

Rect GuideTargetUtility::GetTargetViewportRect(const engine::SceneObject* target)
{
    return target ? ShareOf(PlaceOf(*target)) : Somewhere;
}

Rect GuideTargetUtility::ComputeTargetHighlightRect(const GuideWithMaskParams& params)
{
    return AddMargins(GetTargetViewportRect(params.Target.Get()), params);
}

Rect GuideTargetUtility::AddMargins(const Rect& area, const GuideWithMaskParams& params)
{
    const auto clamp = [](Vec2 point) { return Vec2(engine::Clamp01(point.x), engine::Clamp01(point.y)); };
    Rect grown{clamp(area.min - Vec2(params.HighlightExpandLeft, params.HighlightExpandBottom)),
               clamp(area.max + Vec2(params.HighlightExpandRight, params.HighlightExpandTop))};
    // Clamping can flatten a target beyond the edge: from 1.1 to 1.3 both become 1, and the right
    // side is then moved to 1.01.
    if (grown.max.x <= grown.min.x)
        grown.max.x = grown.min.x + 0.01f;
    if (grown.max.y <= grown.min.y)
        grown.max.y = grown.min.y + 0.01f;
    return grown;
}

} // namespace Corvane
