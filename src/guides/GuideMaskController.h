#pragma once

#include "engine/ui/Canvas.h"
#include "guides/GuideArrow.h"
#include "guides/GuideWithMaskParams.h"

namespace Corvane
{

// A step of the tutorial, for as long as it is shown. The bright part closes in on the target; until it is there, no
// touch passes. Then it follows the target, the arrow comes, and touches pass where it is bright.
class GuideMaskController : public engine::Component
{
public:
    void Init(GuideWithMaskParams params);

    const GuideWithMaskParams& Params() const { return m_Params; }
    bool IsAnimatingFocus() const { return m_Focus.IsRunning(); }

    // As shares of the screen.
    const engine::Rect& HighlightRect() const { return m_CurrentHighlightRect; }
    bool LetsThrough(engine::Vec2 share) const;

    void HandleMaskClick();

    void OnLateStep() override;

private:
    engine::Routine FocusAnimation();
    void ShowArrow();
    void EndWith(std::function<void()> GuideWithMaskParams::*callback);

    GuideWithMaskParams m_Params;
    engine::Ref<engine::Canvas> m_Canvas;
    engine::Rect m_CurrentHighlightRect;
    engine::RoutineHandle m_Focus;
};

} // namespace Corvane
