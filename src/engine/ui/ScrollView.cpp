#include "engine/ui/ScrollView.h"

#include "engine/base/Clock.h"
#include "engine/scene/Fields.h"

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

} // namespace

REGISTER_COMPONENT(ScrollView);

void ScrollView::Describe(Fields& f)
{
    f("Content", m_Content);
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
}

float ScrollView::Room() const
{
    return m_Content ? std::max(Content().Size().y - Viewport().Size().y, 0.0f) : 0;
}

float ScrollView::Scrolled() const
{
    return m_Content->LocalPosition().y + Content().LocalRect().max.y - Viewport().LocalRect().max.y;
}

void ScrollView::ScrollTo(float scrolled)
{
    const Vec3 place = m_Content->LocalPosition();
    m_Content->SetLocalPosition({place.x, place.y + scrolled - Scrolled(), place.z});
}

void ScrollView::SetContentHeight(float height)
{
    const float scrolled = Scrolled();
    Content().SetSize({Content().Size().x, height});
    ScrollTo(scrolled);
}

float ScrollView::Position() const
{
    return Room() > 0 ? 1 - Scrolled() / Room() : 1;
}

void ScrollView::SetPosition(float position)
{
    m_State = State::Resting;
    ScrollTo((1 - position) * Room());
}

void ScrollView::OnTouched()
{
    if (m_State == State::Rolling)
        m_Speed = 0;
}

void ScrollView::OnDragStart(const Pointer&)
{
    m_State = State::Dragged;
    m_Speed = m_Dragged = 0;
}

void ScrollView::OnDrag(const Pointer& pointer)
{
    const float scale = Object().WorldMatrix().y.y;
    const float moved = scale != 0 ? pointer.moved.y / scale : 0;
    const float scrolled = Scrolled();
    const bool isBeyond = scrolled < 0 || scrolled > Room();
    m_Dragged += moved;
    ScrollTo(scrolled + moved * (isBeyond ? Resistance : 1));
}

void ScrollView::OnDragEnd(const Pointer&)
{
    if (m_State == State::Dragged)
        m_State = State::Rolling;
}

void ScrollView::OnLateStep()
{
    if (!m_Content)
        return;
    const float seconds = Clock::UnscaledDelta();
    const float scrolled = Scrolled(), nearest = std::clamp(scrolled, 0.0f, Room());
    switch (m_State) {
    case State::Resting:
        if (scrolled != nearest)
            ScrollTo(nearest);
        break;
    case State::Dragged:
        // The last few frames count, so that a finger which rests before it lifts throws nothing.
        if (seconds > 0)
            m_Speed = Lerp(m_Speed, std::exchange(m_Dragged, 0.0f) / seconds, 0.4f);
        break;
    case State::Rolling: {
        const bool isBeyond = scrolled != nearest;
        const float next = scrolled + m_Speed * seconds;
        m_Speed *= std::exp(-(isBeyond ? EndFriction : Friction) * seconds);
        ScrollTo(isBeyond ? nearest + (next - nearest) * std::exp(-PullBack * seconds) : next);
        if (std::abs(m_Speed) < SlowestSpeed && std::abs(scrolled - nearest) < 0.5f)
            m_State = State::Resting;
        break;
    }
    }
}

} // namespace engine
