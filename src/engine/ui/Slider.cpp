/*
 * Keeps one value and draws fill and handle from it. A press or a drag goes through Follow to
 * SetValue, the way that code takes too, so clamping, drawing and the call to listeners happen in
 * one place.
 */
#include "engine/ui/Slider.h"

#include "engine/scene/Fields.h"
#include "engine/ui/Image.h"

namespace engine
{

REGISTER_COMPONENT(Slider);

void Slider::Describe(Fields& f)
{
    Control::Describe(f);
    f("value", m_Value);
    f.Optional("Fill", m_Fill);
    f.Optional("Handle", m_Handle);
}

void Slider::OnCreated()
{
    Control::OnCreated();
    if (m_Fill && m_Fill->GetFill() == Image::Fill::None)
        m_Fill->SetFill(Image::Fill::Horizontal);
    if (!m_Handle)
        SetHasTint(false); // a bar is no control that could be locked
    Show();
}

void Slider::SetValue(float value)
{
    value = Clamp01(value);
    if (value == m_Value)
        return;
    // Stored before the listeners are called, so one that sets the same value again returns above
    // instead of looping.
    m_Value = value;
    Show();
    OnChanged.Call(value);
}

void Slider::Show()
{
    if (m_Fill)
        m_Fill->SetFillAmount(m_Value);
    if (!m_Handle)
        return;
    RectTransform& handle = m_Handle->AddRect();
    handle.SetAnchors({m_Value, handle.AnchorMin().y}, {m_Value, handle.AnchorMax().y});
}

bool Slider::AnswersTouches() const
{
    return m_Handle && IsInteractable();
}

bool Slider::IsHit(Vec2 pixels) const
{
    return AnswersTouches() && TouchTarget::IsHit(pixels);
}

void Slider::OnPointerDown(const Pointer& pointer)
{
    Control::OnPointerDown(pointer);
    Follow(pointer);
}

void Slider::Follow(const Pointer& pointer)
{
    if (!MayAct())
        return;
    const Rect track = Object().Rect()->LocalRect();
    const float x = Object().WorldMatrix().Inverse().Point(pointer.at).x;
    // On a track from -100 to 100 a finger at 50 gives 150 / 200 = 0.75; the lower bound of 1
    // keeps an empty track from dividing by zero.
    SetValue((x - track.min.x) / std::max(track.Size().x, 1.0f));
}

} // namespace engine
