/*
 * Lays a line between two points and shows it closed, open or filling up, through the one image
 * lineOpen.
 */
#include "runes/RuneLine.h"

#include "engine/scene/Fields.h"
#include "engine/ui/Tween.h"

#include <cmath>

namespace Corvane
{

REGISTER_COMPONENT(RuneLine);

void RuneLine::Describe(engine::Fields& f)
{
    f("lineOpen", lineOpen);
}

void RuneLine::Join(engine::Vec2 from, engine::Vec2 to)
{
    const engine::Vec2 way = to - from;
    engine::RectTransform& rect = *Object().Rect();
    rect.SetAnchoredPosition(from);
    // From (0, 0) to (30, 40) the length is 50 and the angle about 53 degrees; the thickness
    // stays.
    rect.SetSize({std::hypot(way.x, way.y), rect.Size().y});
    Object().SetLocalRotation(engine::Quat::AboutZ(std::atan2(way.y, way.x) * 180 / engine::Pi));
}

void RuneLine::Show(bool isOpen)
{
    // A LightUp still running would go on overwriting the fill that is set here.
    engine::Tweens::Kill(Object());
    lineOpen->Object().SetActive(isOpen);
    lineOpen->SetFillAmount(1);
}

void RuneLine::LightUp(float seconds)
{
    Show(true);
    lineOpen->SetFillAmount(0);
    engine::Tweens::Value(Object(), 0, 1, seconds, [this](float share) {
        lineOpen->SetFillAmount(share);
    }).Ease(engine::Easing::InOutSine);
}

} // namespace Corvane
