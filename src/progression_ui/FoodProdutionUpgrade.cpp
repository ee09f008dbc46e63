#include "progression_ui/FoodProdutionUpgrade.h"

#include "engine/scene/Fields.h"
#include "progression/CivilizationManager.h"
#include "state/CurrencyManager.h"

#include <fmt/format.h>

namespace Corvane
{

REGISTER_COMPONENT(FoodProdutionUpgrade);

void FoodProdutionUpgrade::Describe(engine::Fields& f)
{
    CoinUpgrade::Describe(f);
    f("timeReduceAmountText", m_ValueText);
    f("UpgradeFillRate", &FoodProdutionUpgrade::UpgradeFillRate);
}

int FoodProdutionUpgrade::Count() const
{
    return CurrencyManager::Instance().GetFoodAmount();
}

void FoodProdutionUpgrade::SaveCount(int count)
{
    CurrencyManager::Instance().SaveFoodAmount(count);
}

CoinUpgrade::Step FoodProdutionUpgrade::StepAt(int count) const
{
    const FoodProduce step = CivilizationManager::GetFoodProduce(count);
    return {step.FoodPrice, step.IsMax, fmt::format("{:.2f}/s", step.FoodSpeed)};
}

} // namespace Corvane
