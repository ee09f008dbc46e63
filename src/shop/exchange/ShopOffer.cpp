/*
 * Sells one row of the shop's table, chosen by _shopIndex: diamonds, and with a bundle also a
 * lasting coin multiplier. Refresh hides the button of an owned bundle and switches off an offer
 * whose period is used up, and Buy checks both conditions itself. A purchase adds the diamonds,
 * counts the offer, saves the bundle and refreshes, in that order.
 */
#include "shop/exchange/ShopOffer.h"

#include "core/NumberUtility.h"
#include "core/reports/SysEventLogger.h"
#include "core/visual/ColorUtils.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Log.h"
#include "engine/scene/Fields.h"
#include "framework/settings/SettingComponent.h"
#include "rewards/PackRewards.h"
#include "shop/coins/CoinBundleForm.h"
#include "shop/exchange/OfferLimit.h"
#include "shop/medals/PayMoreManager.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

REGISTER_COMPONENT(ShopOffer);

void ShopOffer::Describe(engine::Fields& f)
{
    ShopCommodity::Describe(f);
    // The enum is described by its name: the current name goes in, and the text that results is
    // looked up. An unknown name is logged and leaves _shopIndex as it was.
    std::string name(engine::EnumNames::Of(_shopIndex));
    f("_shopIndex", name);
    if (const auto offer = engine::EnumNames::Find<Shop>(name))
        _shopIndex = *offer;
    else
        engine::Log::Error("There is no offer '{0}'.", name);
    f.Optional("payMoreTips", payMoreTips);
    f.Optional("m_IsBuyObj", m_IsBuyObj);
}

void ShopOffer::OnEnabled()
{
    m_Events += CurrencyManager::OnBattleCoinMultiply.Subscribe([this] { Refresh(); }); // taken elsewhere
    m_Events += PayMoreManager::OnPayMoreMedalNumUpgrade.Subscribe([this] { Refresh(); }); // the first medal opens the track
    _diamondsText->SetContent(NumberUtility::FormatNumber(Row().Diamond));
    ShopCommodity::OnEnabled();
}

void ShopOffer::Refresh()
{
    const CoinBundle* bundle = CoinBundle::Find(_shopIndex);
    const bool isOwned = bundle && bundle->IsOwned();
    _buyButton->Object().SetActive(!isOwned);
    if (m_IsBuyObj)
        m_IsBuyObj->SetActive(isOwned);
    Sell(!isOwned && OfferLimit::MayTake(_shopIndex));
}

// ShopMonthCard uses this too, with its own rule for when it is for sale.
void ShopOffer::Sell(bool isForSale)
{
    _buyButton->SetInteractable(isForSale);
    ColorUtils::SetButtonColorState(*_buyButton, isForSale);
    if (payMoreTips)
        payMoreTips->Show(_shopIndex, isForSale);
}

void ShopOffer::Buy()
{
    const CoinBundle* bundle = CoinBundle::Find(_shopIndex);
    if (!OfferLimit::MayTake(_shopIndex) || (bundle && bundle->IsOwned()))
        return;
    const framework::HoldSaves together;
    const int diamonds = Row().Diamond;
    CurrencyManager::Instance().AddDiamonds(diamonds, false);
    // Has to come before Refresh, which asks MayTake and so switches the button off until the next
    // period.
    OfferLimit::Count(_shopIndex);
    PackRewards::Fly(_buyButton->Object(), diamonds, FlyType::DiamondsUi);
    PayMoreManager::CountOffer(_shopIndex, _buyButton->Object());
    if (bundle) {
        bundle->Save(bundle->Multiply);
        SysEventLogger::LogEvent({SysLogEnum::FunctionNameFirst::Shop, bundle->Logged});
    }
    Refresh();
}

} // namespace Corvane
