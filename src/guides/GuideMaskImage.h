#pragma once

#include "engine/draw/Drawable.h"
#include "engine/ui/Touch.h"

namespace Corvane
{

class GuideMaskController;

// The darkness around the target of a guide: a frame over the whole screen with a hole of soft round corners.
class GuideMaskImage : public engine::Drawable, public engine::TouchTarget, public engine::TouchListener
{
public:
    void SetController(GuideMaskController& controller) { m_Controller = &controller; }

    void Draw(engine::DrawList& list) override;
    bool IsHit(engine::Vec2 pixels) const override; // everywhere but in the hole
    void OnPointerClick(const engine::Pointer&) override;

private:
    engine::Ref<GuideMaskController> m_Controller;
};

} // namespace Corvane
