/*
 * Describes two coin bundles as data and runs the form logic that hands either of them out. If the
 * bundle is already owned, the form closes as soon as it opens; otherwise BuyCoin stores the
 * multiplier, switches the display to owned, adds the diamonds and counts the offer. Find leads
 * from an offer to its bundle.
 */
#include "shop/coins/CoinBundleForm.h"

#include "core/reports/SysEventLogger.h"
#include "engine/scene/Fields.h"
#include "engine/ui/SecondTap.h"
#include "framework/settings/SettingComponent.h"
#include "rewards/PackRewards.h"
#include "shop/medals/PayMoreManager.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

REGISTER_COMPONENT(Buyx2CoinForm);
REGISTER_COMPONENT(BuyCoinForm);

// The lambdas ask for the CurrencyManager only when called, so building these constants at program
// start does not need it.
const CoinBundle CoinBundle::Twice = {
    .Offer = Shop::Coinbundle,
    .Multiply = 2,
    .Owned = [] { return CurrencyManager::Instance().GetBattleCoinMultiply2(); },
    .Save = [](int multiply) { CurrencyManager::Instance().SaveBattleCoinMultiply2(multiply); },
    .Diamonds = 500,
    .Logged = SysLogEnum::ActionType::ShopBuyX2Coin,
};
const CoinBundle CoinBundle::Threefold = {
    .Offer = Shop::Merchantbundle,
    .Multiply = 3,
    .Owned = [] { return CurrencyManager::Instance().GetBattleCoinMultiply3(); },
    .Save = [](int multiply) { CurrencyManager::Instance().SaveBattleCoinMultiply3(multiply); },
    .Diamonds = 3500,
    .Logged = SysLogEnum::ActionType::ShopBuyX3Coin,
};

const CoinBundle* CoinBundle::Find(Shop offer)
{
    for (const CoinBundle* bundle : {&Twice, &Threefold})
        if (bundle->Offer == offer)
            return bundle;
    // Any other offer, such as Shop::Fund, is no coin bundle.
    return nullptr;
}

void CoinBundleForm::Describe(engine::Fields& f)
{
    f("m_BuyBtn", m_BuyBtn);
    f("m_IsBuyObj", m_IsBuyObj);
    f("BuyCoin", &CoinBundleForm::BuyCoin);
}

void CoinBundleForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    engine::SecondTap::Ignore();
    ShowOwned(m_Bundle.IsOwned());
    if (m_Bundle.IsOwned())
        Close(true);
}

void CoinBundleForm::ShowOwned(bool isOwned)
{
    m_BuyBtn->SetActive(!isOwned);
    m_IsBuyObj->SetActive(isOwned);
}

void CoinBundleForm::BuyCoin()
{
    if (m_Bundle.IsOwned()) // taken in the shop meanwhile
        return;
    // Lives until the method returns, so it spans the multiplier, the diamonds and the count of
    // the offer.
    const framework::HoldSaves together;
    m_Bundle.Save(m_Bundle.Multiply);
    // Comes before Fly and CountOffer, which are both given m_IsBuyObj: this call makes it active.
    ShowOwned(true);
    CurrencyManager::Instance().AddDiamonds(m_Bundle.Diamonds, false);
    PackRewards::Fly(*m_IsBuyObj, m_Bundle.Diamonds, FlyType::DiamondsUi);
    SysEventLogger::LogEvent({SysLogEnum::FunctionNameFirst::BuyX2CoinForm, SysLogEnum::ActionType::Buy});
    PayMoreManager::CountOffer(m_Bundle.Offer, *m_IsBuyObj);
}

} // namespace Corvane
