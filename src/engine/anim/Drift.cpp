/*
 * Sways, turns or stretches its object on the unscaled clock, starting from the place and scale
 * noted in OnCreated, so that errors do not add up over the frames.
 */
#include "engine/anim/Drift.h"

#include "engine/base/Clock.h"
#include "engine/scene/Fields.h"

namespace engine
{

REGISTER_COMPONENT(Drift);

void Drift::Describe(Fields& f)
{
    f("sway", m_Sway);
    f("turn", m_Turn);
    f("breathe", m_Breathe);
    f("seconds", m_Seconds);
}

void Drift::OnCreated()
{
    m_Place = Object().LocalPosition();
    m_Scale = Object().LocalScale();
}

void Drift::OnAnimate()
{
    // One wave takes m_Seconds: with 2 it peaks after half a second.
    const auto wave = static_cast<float>(std::sin(Clock::UnscaledTime() * 2 * Pi / m_Seconds));
    if (m_Sway != 0)
        Object().SetLocalPosition(m_Place + Vec3(m_Sway * wave, 0));
    if (m_Turn != 0)
        Object().SetLocalRotation(Quat::AboutZ(static_cast<float>(std::fmod(Clock::UnscaledTime() * m_Turn, 360))));
    if (m_Breathe != 0)
        Object().SetLocalScale(m_Scale * Vec3(1 - m_Breathe * wave, 1 + m_Breathe * wave, 1));
}

} // namespace engine
