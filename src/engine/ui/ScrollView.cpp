/*
 * Moves a content object within a viewport by finger, wheel or code. Everything is reckoned in the
 * distance scrolled, which lies between First() and First() + Room() at rest; the outward Position
 * runs from 1 at the beginning to 0 at the end. Input methods set the state, speed and goal, and
 * OnLateStep carries the motion on. A glide is a tween beside these states, so whatever takes over
 * must kill it first.
 */
#include "engine/ui/ScrollView.h"

#include "engine/base/Clock.h"
#include "engine/scene/Fields.h"
#include "engine/ui/Layout.h"

#include <algorithm>
#include <cmath>

namespace engine
{
namespace
{

constexpr float Friction = 2.2f;    // share of the speed that is lost in a second, as an exponent
constexpr float EndFriction = 16;   // the same beyond an end
constexpr float PullBack = 13;      // how fast it comes back from there
constexpr float Resistance = 0.35f; // how far it follows the finger beyond an end
constexpr float SlowestSpeed = 20;
constexpr float FromBeginning = 0.35f; // share of the viewport before a part that is looked for
constexpr float Notch = 220;           // a piece, for one notch of a mouse's wheel
constexpr float Throw = 0.3f;          // seconds of its speed that decide to which page it goes on

} // namespace

REGISTER_COMPONENT(ScrollView);

void ScrollView::Describe(Fields& f)
{
    f("Content", m_Content);
    f("horizontal", m_Horizontal);
    f("page", m_Page);
}

void ScrollView::OnCreated()
{
    Object().AddRect();
    if (m_Content)
        m_Content->AddRect();
}

void ScrollView::OnDisabled()
{
    m_State = State::Resting;
    m_Glide.Kill();
}

float ScrollView::Room() const
{
    // With pages the last one can be reached whole: a length of 900 and pages of 300 leave 600,
    // for stops at 0, 300 and 600.
    return m_Content ? std::max(Length(Content()) - (m_Page > 0 ? m_Page : Length(Viewport())), 0.0f) : 0;
}

float ScrollView::Scrolled() const
{
    const Vec2 place = m_Content->LocalPosition().XY();
    const Rect content = Content().LocalRect(), viewport = Viewport().LocalRect();
    // How far the content's left or top edge has gone past the viewport's; 0 when they meet.
    return m_Horizontal ? viewport.min.x - content.min.x - place.x : place.y + content.max.y - viewport.max.y;
}

float ScrollView::Nearest(float scrolled) const
{
    const float first = First();
    // From a first of 0 and pages of 300, 430 goes to 300 and 460 to 600.
    if (m_Page > 0)
        scrolled = first + std::round((scrolled - first) / m_Page) * m_Page;
    return std::clamp(scrolled, first, first + Room());
}

void ScrollView::ScrollTo(float scrolled)
{
    // Keeps to no limits, since a drag may go beyond the ends.
    const float moved = scrolled - Scrolled();
    m_Content->SetLocalPosition(m_Content->LocalPosition() + (m_Horizontal ? Vec3(-moved, 0) : Vec3(0, moved)));
}

void ScrollView::SetContentHeight(float height)
{
    // A new size grows around the pivot and can shift the top edge, so the distance is restored
    // afterwards.
    const float scrolled = Scrolled();
    Content().SetSize({Content().Size().x, height});
    ScrollTo(scrolled);
}

float ScrollView::Position() const
{
    return Room() > 0 ? 1 - (Scrolled() - First()) / Room() : 1;
}

void ScrollView::SetPosition(float position)
{
    // Otherwise a running motion would carry the content off again.
    m_State = State::Resting;
    m_Glide.Kill();
    ScrollTo(First() + (1 - position) * Room());
}

float ScrollView::PositionOf(const RectTransform& part) const
{
    // The part may not have been put in its place yet.
    if (auto* layout = m_Content->Get<Layout>())
        layout->Arrange();
    const auto [corner, begin, right, _] = Content().WorldCorners();
    const auto place = [&](Vec3 point) { return Along(m_Horizontal, (point - begin).XY()); };
    // A ratio of two distances from the same corner, so the world's scale and sign cancel out. A
    // part at 0.6 of a length of 1000 gives 600; with a viewport of 400 the view goes to 600 - 140
    // = 460.
    const float before = Length(Content()) * place(part.WorldCenter()) / place(m_Horizontal ? right : corner);
    const float scrolled = before - FromBeginning * Length(Viewport());
    return Room() > 0 ? 1 - Clamp01((scrolled - First()) / Room()) : 1;
}

void ScrollView::GlideTo(float position, float seconds)
{
    m_State = State::Resting;
    m_Glide.Kill();
    m_Glide = Tweens::Value(Object(), Position(), position, seconds, [this](float now) {
                  ScrollTo(First() + (1 - now) * Room());
              }).Ease(Easing::OutCubic);
}

void ScrollView::OnTouched()
{
    m_Glide.Kill();
    // Stays rolling without speed, so that content beyond an end is still pulled back. With pages
    // an arrival goes on, or it would stop between two of them.
    if (m_State == State::Rolling)
        m_Speed = 0;
    else if (m_State == State::Arriving && m_Page == 0)
        m_State = State::Resting;
}

void ScrollView::OnDragStart(const Pointer&)
{
    m_State = State::Dragged;
    m_Speed = m_Dragged = 0;
}

void ScrollView::OnDrag(const Pointer& pointer)
{
    const Matrix& world = Object().WorldMatrix();
    // Turns the pointer's way into the view's own units; horizontally it is negated, as a finger
    // going right scrolls back.
    const float scale = m_Horizontal ? -world.x.x : world.y.y;
    const float moved = scale != 0 ? Along(m_Horizontal, pointer.moved) / scale : 0;
    const float scrolled = Scrolled();
    const bool isBeyond = scrolled < First() || scrolled > First() + Room();
    m_Dragged += moved;
    ScrollTo(scrolled + moved * (isBeyond ? Resistance : 1));
}

void ScrollView::OnDragEnd(const Pointer&)
{
    // Something else, such as SetPosition, may have ended the drag meanwhile.
    if (m_State != State::Dragged)
        return;
    m_State = m_Page > 0 ? State::Arriving : State::Rolling;
    // With pages of 300, a speed of 500 at 100 aims at 250 and so goes on to 300; let go at rest,
    // it returns to 0.
    m_Goal = Nearest(Scrolled() + m_Speed * Throw);
}

void ScrollView::OnWheel(int notches)
{
    if (m_State == State::Dragged)
        return;
    m_Glide.Kill();
    // Counting from the goal lets quick notches add up.
    const float from = m_State == State::Arriving ? m_Goal : Scrolled();
    m_Goal = Nearest(from - static_cast<float>(notches) * (m_Page > 0 ? m_Page : Notch));
    m_State = State::Arriving;
}

void ScrollView::OnLateStep()
{
    if (!m_Content)
        return;
    const float seconds = Clock::UnscaledDelta();
    const float scrolled = Scrolled(), nearest = std::clamp(scrolled, First(), First() + Room());
    switch (m_State) {
    case State::Resting:
        // Brings it back when the content has become shorter.
        if (scrolled != nearest)
            ScrollTo(nearest);
        break;
    case State::Dragged:
        // The last few frames count, so that a finger which rests before it lifts throws nothing.
        if (seconds > 0)
            m_Speed = Lerp(m_Speed, std::exchange(m_Dragged, 0.0f) / seconds, 0.4f);
        break;
    case State::Arriving: {
        const bool isThere = std::abs(scrolled - m_Goal) < 0.5f;
        // The exponential makes the pace independent of the frame rate: at 60 frames a second
        // about a fifth of the way goes each time. It would never quite arrive, hence the jump for
        // the last half unit.
        ScrollTo(isThere ? m_Goal : m_Goal + (scrolled - m_Goal) * std::exp(-PullBack * seconds));
        if (isThere)
            m_State = State::Resting;
        break;
    }
    case State::Rolling: {
        const bool isBeyond = scrolled != nearest;
        const float next = scrolled + m_Speed * seconds;
        m_Speed *= std::exp(-(isBeyond ? EndFriction : Friction) * seconds);
        ScrollTo(isBeyond ? nearest + (next - nearest) * std::exp(-PullBack * seconds) : next);
        // Slowness alone is not enough, since beyond an end it still has to come back.
        if (std::abs(m_Speed) < SlowestSpeed && std::abs(scrolled - nearest) < 0.5f)
            m_State = State::Resting;
        break;
    }
    }
}

} // namespace engine
