#pragma once

#include "guides/GuideStep.h"

namespace Corvane
{

// Leads a new player to the start button, on which it sits: nothing else takes a tap before his first battle.
class FirstBattleGuide : public engine::Component
{
public:
    void OnEnabled() override { StartRoutine(Guide()); }
    void OnDisabled() override;

private:
    engine::Routine Guide();
    engine::Routine WaitForLayout();

    GuideStep m_Guide;
};

} // namespace Corvane
