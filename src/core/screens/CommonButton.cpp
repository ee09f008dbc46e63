/*
 * Shows the state of a pointer through the opacity of a canvas group, and calls the listeners on
 * entering and on pressing. Entering and leaving fade over 0.3 seconds; press and release set
 * their value at once.
 */
#include "core/screens/CommonButton.h"

#include "core/screens/UIExtension.h"

namespace Corvane
{

REGISTER_COMPONENT(CommonButton);

namespace
{

constexpr float FadeTime = 0.3f;
constexpr float OnHoverAlpha = 0.7f, OnClickAlpha = 0.6f;

} // namespace

void CommonButton::Fade(float alpha)
{
    // Otherwise an earlier fade would go on and both would write the same alpha.
    StopAllRoutines();
    StartRoutine(UIExtension::FadeToAlpha(m_CanvasGroup, alpha, FadeTime));
}

void CommonButton::OnPointerEnter(const engine::Pointer&)
{
    Fade(OnHoverAlpha);
    m_OnHover.Call();
}

void CommonButton::OnPointerExit(const engine::Pointer&)
{
    Fade(1);
}

void CommonButton::OnPointerDown(const engine::Pointer&)
{
    m_CanvasGroup->SetAlpha(OnClickAlpha);
    m_OnClick.Call();
}

void CommonButton::OnPointerUp(const engine::Pointer&)
{
    m_CanvasGroup->SetAlpha(OnHoverAlpha);
}

} // namespace Corvane
