/*
 * Runs one guide step: builds a canvas with the mask on it, moves the bright rectangle and decides
 * when the step is over. With the animation the rectangle starts larger than the screen and a
 * routine closes it in before the arrow appears; without it both are there at once. Afterwards
 * OnLateStep measures the target anew each time, and the mask reads the result for drawing and for
 * touches. Endings decided here go through HideGuideWithMask of CommonItem.
 */
#include "guides/GuideMaskController.h"

#include "core/GameEntry.h"
#include "core/visual/CanvasMatchController.h"
#include "engine/base/Clock.h"
#include "engine/ui/Touch.h"
#include "guides/CommonItemComponent.h"
#include "guides/GuideMaskImage.h"
#include "guides/GuideTargetUtility.h"

namespace Corvane
{

using engine::Rect;
using engine::Vec2;

namespace
{

constexpr double HoldDuration = 0.5, FocusDuration = 0.6;
constexpr Rect WholeScreen{{-0.05f, -0.05f}, {1.05f, 1.05f}}; // and a little more: nothing is dark yet

} // namespace

void GuideMaskController::Init(GuideWithMaskParams params)
{
    m_Params = std::move(params);
    engine::SceneObject& canvas = engine::SceneObject::Create("GuideMaskCanvas", &Object());
    m_Canvas = &canvas.Add<engine::Canvas>();
    m_Canvas->SetScreen(true);
    m_Canvas->SetOrder(m_Params.SortOrder);
    canvas.Add<CanvasMatchController>(); // like the screen on which the target lies

    engine::SceneObject& mask = engine::SceneObject::Create("Mask", &canvas);
    mask.AddRect().Stretch();
    mask.Add<GuideMaskImage>().SetController(*this);

    if (m_Params.EnableFocusAnimation) {
        m_CurrentHighlightRect = WholeScreen;
        m_Focus = StartRoutine(FocusAnimation());
    } else {
        m_CurrentHighlightRect = GuideTargetUtility::ComputeTargetHighlightRect(m_Params);
        ShowArrow();
    }
}

engine::Routine GuideMaskController::FocusAnimation()
{
    co_await engine::UnscaledSeconds(HoldDuration);
    for (double elapsed = 0; elapsed < FocusDuration;) {
        elapsed += engine::Clock::UnscaledDelta();
        // Fast at first and slow at the end: after 0.3 of the 0.6 seconds rest is 0.5 and share
        // already 0.875. The clamp lets the last pass end at exactly 1, even when a long frame
        // overshoots.
        const float rest = 1 - engine::Clamp01(static_cast<float>(elapsed / FocusDuration)),
                    share = 1 - rest * rest * rest;
        // Measured in each pass, so that the rectangle still arrives on a target that moves
        // meanwhile.
        const Rect target = GuideTargetUtility::ComputeTargetHighlightRect(m_Params);
        m_CurrentHighlightRect = {WholeScreen.min + (target.min - WholeScreen.min) * share,
                                  WholeScreen.max + (target.max - WholeScreen.max) * share};
        co_await engine::NextFrame();
    }
    ShowArrow();
}

void GuideMaskController::ShowArrow()
{
    const engine::SceneObject* target = m_Params.Target.Get();
    if (!target)
        return;
    engine::Canvas::UpdateAll();
    // Offsets and gaps of the arrow are added after this conversion, so they count in units of the
    // canvas and not in window pixels.
    const auto inCanvas = [&](Vec2 pixels) { return m_Canvas->Object().WorldMatrix().Inverse().Point(pixels); };
    Vec2 place = inCanvas(engine::Touch::MiddleOf(*target)) + Vec2(0, m_Params.ArrowOffsetY);
    if (m_Params.ArrowAnchorMode == GuideArrowAnchorMode::AboveTargetTop && target->Rect()) {
        const auto corners = target->Rect()->WorldCorners();
        place = inCanvas(((corners[1] + corners[2]) * 0.5f).XY()) + Vec2(0, m_Params.ArrowGapAboveTargetTop);
    }
    GameEntry::CommonItem->ShowGuideArrow(m_Canvas->Object(), place.x, place.y, m_Params.ArrowScaleY,
                                          m_Params.SortOrder + 1);
    if (m_Params.DialogueText)
        GameEntry::CommonItem->ShowGuideDialogue(m_Canvas->Object(), m_Params.DialogueText);
}

// The margins count once more, for fingers are wide.
bool GuideMaskController::LetsThrough(Vec2 share) const
{
    if (IsAnimatingFocus())
        return false;
    // The rectangle has its margins already. With a left margin of 0.02 and a target that begins
    // at 0.40, it is bright from 0.38 and touches pass from 0.36.
    const Rect area = GuideTargetUtility::AddMargins(m_CurrentHighlightRect, m_Params);
    return share.x >= area.min.x && share.x <= area.max.x && share.y >= area.min.y && share.y <= area.max.y;
}

void GuideMaskController::HandleMaskClick()
{
    if (m_Params.AllowDismissOnMaskClick && !IsAnimatingFocus())
        EndWith(&GuideWithMaskParams::OnDismissed);
}

// After everything has moved.
void GuideMaskController::OnLateStep()
{
    const engine::SceneObject* target = m_Params.Target.Get();
    // Asked during the animation too, and ends the step without calling either callback. A target
    // that is gone falls through to the check below.
    if (target && m_Params.IsDue && !m_Params.IsDue())
        return GameEntry::CommonItem->HideGuideWithMask(*this);
    // Until the routine is done the rectangle is its own; setting it here would make the bright
    // part jump.
    if (IsAnimatingFocus())
        return;
    // One that doesn't answer would lock the player in: nothing else takes his taps.
    if (GuideTargetUtility::IsTargetVisibleForGuide(target) && engine::Touch::CanTap(*target))
        m_CurrentHighlightRect = GuideTargetUtility::ComputeTargetHighlightRect(m_Params);
    else
        EndWith(&GuideWithMaskParams::OnInvalidDismissed);
}

// The screen hears of it first, and may begin another step in the same breath.
void GuideMaskController::EndWith(std::function<void()> GuideWithMaskParams::*callback)
{
    // The callback may end or replace this very step, so no member is touched afterwards unless
    // the reference still holds. The function is copied for the same reason: the original lies in
    // m_Params.
    const engine::Ref<GuideMaskController> self = this;
    if (const auto call = m_Params.*callback)
        call();
    if (self)
        GameEntry::CommonItem->HideGuideWithMask(*self);
}

} // namespace Corvane
