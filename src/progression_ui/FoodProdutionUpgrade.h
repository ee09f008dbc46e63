#pragma once

#include "progression_ui/CoinUpgrade.h"

namespace Corvane
{

// Raises the food that the base produces in a battle.
class FoodProdutionUpgrade : public CoinUpgrade
{
public:
    FoodProdutionUpgrade() : CoinUpgrade("food", SysLogEnum::ActionObject::Food) {}

    void UpgradeFillRate() { OnTap(); }

    void Describe(engine::Fields& f) override;

private:
    int Count() const override;
    void SaveCount(int count) override;
    Step StepAt(int count) const override;
};

} // namespace Corvane
