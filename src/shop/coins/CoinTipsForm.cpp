/*
 * Drives a small screen that shows the coin balance and a single button. Whoever owns the Twice
 * bundle is led to the shop tab, anyone else to the screen that sells the bundle. OnOpen picks
 * label and icon to match, and Help decides anew at the click, logs the choice and closes the
 * screen.
 */
#include "shop/coins/CoinTipsForm.h"

#include "core/NumberUtility.h"
#include "core/UISoundManager.h"
#include "core/reports/SysEventLogger.h"
#include "core/screens/MapTabs.h"
#include "core/screens/UIExtension.h"
#include "engine/scene/Fields.h"
#include "engine/ui/SecondTap.h"
#include "shop/coins/CoinBundleForm.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

REGISTER_COMPONENT(CoinTipsForm);

void CoinTipsForm::Describe(engine::Fields& f)
{
    f("curCoins", curCoins);
    f("buyx2CoinText", buyx2CoinText);
    f("buyx2CoinButton", buyx2CoinButton);
    f("buyx2CoinIcon", buyx2CoinIcon);
    f("shopIcon", shopIcon);
}

void CoinTipsForm::OnInit(const framework::UserData& userData)
{
    UGuiForm::OnInit(userData);
    buyx2CoinButton->OnClick.Add(this, &CoinTipsForm::Help);
    // The event's own number is ignored; ShowCoins reads the balance itself, as it does on
    // opening.
    m_Events += CurrencyManager::OnCoinUpgrade.Subscribe([this](double) { ShowCoins(); });
}

void CoinTipsForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    engine::SecondTap::Ignore();
    ShowCoins();
    // IsOwned asks for at least this bundle's factor, so a higher one counts as owning it too.
    const bool isOwned = CoinBundle::Twice.IsOwned();
    shopIcon->SetActive(isOwned);
    buyx2CoinIcon->SetActive(!isOwned);
    buyx2CoinText->SetKey(isOwned ? "SHOP" : "Buyx2CoinForm2");
    UISoundManager::PlayButtonClickSound();
}

void CoinTipsForm::ShowCoins()
{
    curCoins->SetContent(NumberUtility::SimplifyAndRoundNumber(CurrencyManager::Instance().GetCoins()));
}

// The bundle, or the shop for whoever has it.
void CoinTipsForm::Help()
{
    using enum SysLogEnum::ActionType;
    const bool isOwned = CoinBundle::Twice.IsOwned();
    if (isOwned)
        MapTabs::OnWanted.Raise(MapTabs::Shop);
    else
        UIExtension::OpenUIForm(UIFormId::Buyx2CoinForm);
    SysEventLogger::LogEvent({SysLogEnum::FunctionNameFirst::CoinTipsForm, isOwned ? OpenShop : OpenShopBuyX2CoinForm});
    Close();
}

} // namespace Corvane
