/*
 * Supplies CoinUpgrade with the count, price and value of the base's health steps. Reading and
 * saving go through CurrencyManager, the prices come from CivilizationManager.
 */
#include "upgrades/PlayerBaseHealthUpgrade.h"

#include "collection/PlayerAttributeManager.h"
#include "core/NumberUtility.h"
#include "engine/scene/Fields.h"
#include "state/CivilizationManager.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

REGISTER_COMPONENT(PlayerBaseHealthUpgrade);

void PlayerBaseHealthUpgrade::Describe(engine::Fields& f)
{
    CoinUpgrade::Describe(f);
    f("healthIncreaseAmountText", m_ValueText);
    f("UpgradeHealth", &PlayerBaseHealthUpgrade::UpgradeHealth);
}

int PlayerBaseHealthUpgrade::Count() const
{
    return CurrencyManager::Instance().GetHealthAmount();
}

void PlayerBaseHealthUpgrade::SaveCount(int count)
{
    CurrencyManager& store = CurrencyManager::Instance();
    // Saved first, so that whatever AttriuteUpgrade sets off already finds the new count.
    store.SaveHealthAmount(count);
    store.AttriuteUpgrade(); // the base on the field shows its new health
}

CoinUpgrade::Step PlayerBaseHealthUpgrade::StepAt(int count) const
{
    // Price and health depend on the building as well as on the count, so the same count costs
    // differently after a move.
    const BuildingPrice step =
        CivilizationManager::GetBuildingPrice(CurrencyManager::Instance().GetPlayerBuild(), count);
    return {step.BuildingBloodPrice, step.IsMax, static_cast<double>(step.BuildingBlood),
            PlayerAttributeManager::GetHouseBoost()};
}

std::string PlayerBaseHealthUpgrade::Format(double value) const
{
    // The cast cuts the fraction off: 1249.9 is shown as 1249.
    return NumberUtility::FormatNumber(static_cast<int64_t>(value));
}

} // namespace Corvane
