#pragma once

#include "guides/GuideStep.h"
#include "upgrades/CoinUpgrade.h"

namespace Corvane
{

// Raises the food that the base produces in a battle.
class FoodProdutionUpgrade : public CoinUpgrade
{
public:
    FoodProdutionUpgrade() : CoinUpgrade("food", SysLogEnum::ActionObject::Food) {}

    void UpgradeFillRate() { OnTap(); }

    // The first stop on the way to the evolution.
    void ShowGuideForEvolutionFlow();

    void Describe(engine::Fields& f) override;
    void OnEnabled() override;

protected:
    void OnPointerDown() override;
    void OnPointerUp() override;

private:
    engine::Routine ShowGuide();
    engine::Routine LeadBackToBattle();

    int Count() const override;
    void SaveCount(int count) override;
    Step StepAt(int count) const override;
    std::string Format(double value) const override;

    GuideStep m_Guide;
    engine::RoutineHandle m_Guiding;
    bool _isGuideForEvolutionFlow = false;
    bool m_IsStepDone = false, m_WasGuided = false; // by the present press, and into it
};

} // namespace Corvane
