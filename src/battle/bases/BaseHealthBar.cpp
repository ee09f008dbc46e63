#include "battle/bases/BaseHealthBar.h"

#include "core/NumberUtility.h"
#include "engine/base/Clock.h"
#include "engine/scene/Fields.h"

#include <cmath>

namespace Corvane
{

REGISTER_COMPONENT(BaseHealthBar);

void BaseHealthBar::Describe(engine::Fields& f)
{
    f("_healthFill", _healthFill);
    f("_healthFillBottom", _healthFillBottom);
    f("_healthText", _healthText);
}

void BaseHealthBar::OnCreated()
{
    m_Size = Object().LocalScale();
}

void BaseHealthBar::SetNumber(double health)
{
    _healthText->SetContent(NumberUtility::FormatForUI(std::max(0.0, health), false));
}

// After a small hit the paler bar creeps; a heavy one is made up within a second.
void BaseHealthBar::SetShare(float share)
{
    constexpr float slow = 0.05f, heavyHit = 0.2f;
    _healthFill->SetFillAmount(share);
    const float gap = _healthFillBottom->FillAmount() - _healthFill->FillAmount();
    m_CatchingUp = gap > heavyHit ? gap : slow;
}

void BaseHealthBar::Fill()
{
    _healthFill->SetFillAmount(1);
    _healthFillBottom->SetFillAmount(1);
}

void BaseHealthBar::SetHeight(float y)
{
    const engine::Vec3 place = Object().LocalPosition();
    Object().SetLocalPosition({place.x, y, place.z});
}

void BaseHealthBar::OnStep()
{
    const float health = _healthFill->FillAmount(), behind = _healthFillBottom->FillAmount();
    if (behind != health)
        _healthFillBottom->SetFillAmount(std::max(health, behind - m_CatchingUp * engine::Clock::Delta()));
    Object().SetLocalScale(m_Size * (1 + Heartbeat()));
}

// Everybody looks at the crowd, so a house that is about to fall must catch the eye.
float BaseHealthBar::Heartbeat() const
{
    constexpr float lastThird = 1.0f / 3, swell = 0.2f;
    constexpr double beats = 2; // a second
    if (_healthFill->FillAmount() >= lastThird)
        return 0;
    return swell * static_cast<float>(std::abs(std::sin(engine::Clock::GameTime() * beats * engine::Pi)));
}

} // namespace Corvane
