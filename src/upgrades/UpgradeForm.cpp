/*
 * Puts two unit prices on their buttons and lets a button be pressed when the coins reach its
 * price. The prices are fields filled through Describe, and the comparison is made at opening, so
 * coins that come later leave the buttons as they were.
 */
#include "upgrades/UpgradeForm.h"

#include "engine/scene/Fields.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

REGISTER_COMPONENT(UpgradeForm);

void UpgradeForm::Describe(engine::Fields& f)
{
    f("_buy2Text", _buy2Text);
    f("_buy3Text", _buy3Text);
    f("_buy2Button", _buy2Button);
    f("_buy3Button", _buy3Button);
    f("currentPrice2", currentPrice2);
    f("currentPrice3", currentPrice3);
}

void UpgradeForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    const double coins = CurrencyManager::Instance().GetCoins();
    _buy2Text->SetContent(std::to_string(currentPrice2));
    _buy3Text->SetContent(std::to_string(currentPrice3));
    _buy2Button->SetInteractable(coins >= currentPrice2);
    _buy3Button->SetInteractable(coins >= currentPrice3);
}

} // namespace Corvane
