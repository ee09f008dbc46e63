/*
 * Tracks whether a finger holds a control and shows it by tint and zoom. The pointer events set
 * m_Held and go through SetPressed, which notes the time and the zoom at each change; Zoom works
 * out the current size from these whenever it is asked, so nothing has to be updated per frame.
 */
#include "engine/ui/Control.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/scene/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Tween.h"

namespace engine
{
namespace
{

constexpr Color PressedTint{0.86f, 0.84f, 0.82f, 1};

// Small things give more than large ones, so that each seems equally soft.
constexpr float DeepestPress = 0.07f;
constexpr float PressInPixels = 16;
constexpr double PressSeconds = 0.06, ReleaseSeconds = 0.2;

} // namespace

void Control::Describe(Fields& f)
{
    f("interactable", m_Interactable);
    f("tint", m_HasTint);
    f.Optional("face", m_Face);
    f("normalColor", m_NormalColor);
    f("disabledColor", m_DisabledColor);
    f("highlighted", m_HighlightedSprite);
    f("disabled", m_DisabledSprite);
}

void Control::OnCreated()
{
    Object().AddRect();
    ShowTint();
}

void Control::OnDisabled()
{
    m_Held = m_Pressed = false;
    // A negative time means no press to animate, so the control comes back at full size.
    m_PressedAt = -1;
    ShowTint();
}

Image* Control::Face() const
{
    return m_Face ? m_Face.Get() : Object().Get<Image>();
}

void Control::SetInteractable(bool interactable)
{
    m_Interactable = interactable;
    ShowTint();
}

void Control::SetHasTint(bool tint)
{
    m_HasTint = tint;
    ShowTint();
}

bool Control::MayAct() const
{
    return m_Interactable && IsActiveAndEnabled() && CanvasGroup::IsInteractable(Object());
}

void Control::OnPointerDown(const Pointer&)
{
    m_Held = true;
    SetPressed(MayAct());
}

void Control::OnPointerUp(const Pointer&)
{
    m_Held = false;
    SetPressed(false);
}

void Control::OnPointerEnter(const Pointer&)
{
    // A finger that slid off and returns presses again, but one that began elsewhere does not.
    SetPressed(m_Held && MayAct());
}

void Control::OnPointerExit(const Pointer&)
{
    SetPressed(false);
}

void Control::SetPressed(bool pressed)
{
    // Without this a repeated call would start the easing anew.
    if (m_Pressed == pressed)
        return;
    // Must be read before the state and time change: a release halfway through a press then grows
    // from the size reached, without a jump.
    m_ZoomBefore = Zoom();
    m_Pressed = pressed;
    m_PressedAt = Clock::UnscaledTime();
    ShowTint();
}

void Control::ShowTint()
{
    if (Image* face = Face())
        face->SetTint(!m_HasTint ? Color() : !m_Interactable ? m_DisabledColor : m_Pressed ? PressedTint : Color());
}

float Control::Zoom() const
{
    if (m_PressedAt < 0)
        return 1;
    const double time = (Clock::UnscaledTime() - m_PressedAt) / (m_Pressed ? PressSeconds : ReleaseSeconds);
    // A finished press does not end here; its time is held at 1 below, so the control stays small
    // until released.
    if (time >= 1 && !m_Pressed)
        return 1;
    const Vec2 size = Object().Rect()->Size();
    // A longer side of 200 gives 0.08, capped at 0.07; one of 800 gives 0.02.
    const float depth = std::min(DeepestPress, PressInPixels / std::max({size.x, size.y, 1.0f}));
    const float eased = Ease(m_Pressed ? Easing::OutQuad : Easing::OutBack, static_cast<float>(std::min(time, 1.0)));
    return Lerp(m_ZoomBefore, m_Pressed ? 1 - depth : 1, eased);
}

SceneObject* Control::FindAround(std::string_view name) const
{
    // Searches below the control first, then below each parent in turn.
    for (const SceneObject* object = &Object(); object; object = object->Parent())
        if (SceneObject* found = object->FindDeep(name))
            return found;
    return nullptr;
}

} // namespace engine
