#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Corvane
{

// A base's health above its house: the number, a bar, and a paler one behind it that catches up. It beats when
// little is left.
class BaseHealthBar : public engine::Component
{
public:
    void SetNumber(double health);
    void SetShare(float share); // of the full bar
    void Fill();                // both bars, at once
    void SetHeight(float y);

    void Describe(engine::Fields& f) override;
    void OnCreated() override;
    void OnStep() override;

private:
    float Heartbeat() const;

    engine::Vec3 m_Size;
    engine::Ref<engine::Image> _healthFill, _healthFillBottom;
    engine::Ref<engine::Text> _healthText;
    float m_CatchingUp = 0; // shares a second
};

} // namespace Corvane
