/*
 * Sells wares for diamonds and heroes for yellow bottles, from cards told apart by their id.
 * OnCreated splits the id into kind and number, Refresh works out the amount and whether the
 * wallet covers the price, and Buy takes the price before it gives the ware. Changes of either
 * wallet lead to Refresh, so a purchase on one card also updates the buttons of the others that
 * are enabled.
 */
#include "shop/exchange/ShopExchange.h"

#include "core/NumberUtility.h"
#include "core/UISoundManager.h"
#include "core/visual/ColorUtils.h"
#include "engine/scene/Fields.h"
#include "engine/ui/SecondTap.h"
#include "framework/settings/SettingComponent.h"
#include "heroes/HeroManager.h"
#include "rewards/FoodUpgradeAwardManager.h"
#include "rewards/PackRewards.h"
#include "state/CurrencyManager.h"

#include <algorithm>
#include <charconv>

namespace Corvane
{

REGISTER_COMPONENT(ShopExchange);

namespace
{

// Heroes are another matter: they cost yellow bottles.
constexpr std::pair<std::string_view, PackRewardType> Wares[] = {
    {"coin", PackRewardType::Coin},
    {"blueBottle", PackRewardType::BlueBottle},
    {"yellowBottle", PackRewardType::YellowBottle},
    {"redBottle", PackRewardType::RedBottle},
    {"kingExp", PackRewardType::Kingexp},
};
constexpr std::string_view WareKinds[] = {"Coin", "BlueBottle", "YellowBottle", "RedBottle", "Kingexp"};
constexpr PackRewards HeldByWare{WareKinds};

} // namespace

void ShopExchange::Describe(engine::Fields& f)
{
    ShopCommodity::Describe(f);
    f("_commodityId", _commodityId);
}

void ShopExchange::OnCreated()
{
    // "hero3" becomes "hero" and 3. The digits are read before resize cuts them off, and an id
    // without digits leaves the number at 0.
    const size_t name = _commodityId.find_last_not_of("0123456789") + 1;
    std::from_chars(_commodityId.data() + name, _commodityId.data() + _commodityId.size(), m_Number);
    _commodityId.resize(name);
}

void ShopExchange::OnEnabled()
{
    m_Events += CurrencyManager::OnDiamondUpgrade.Subscribe([this](int) { Refresh(); });
    m_Events += CurrencyManager::OnYellowBottleUpgrade.Subscribe([this](int) { Refresh(); });
    ShopCommodity::OnEnabled();
}

void ShopExchange::Refresh()
{
    if (_commodityId == "coin") {
        // Numbers begin at 1, so "coin1" takes the first award. The exact amount is kept in
        // m_Amount because the label shows it rounded and could not give it back.
        m_Amount = FoodUpgradeAwardManager::GetCoinAward4Shop(Store().GetPlayerBuild()).at(m_Number - 1);
        _diamondsText->SetContent(NumberUtility::SimplifyAndRoundNumber(int64_t(m_Amount)));
    } else
        m_Amount = IsHero() ? 1 : Amount();
    _buyButton->SetInteractable(CanPay());
    ColorUtils::SetButtonColorState(*_buyButton, CanPay());
}

// Something without a price or without an amount is not for sale.
bool ShopExchange::CanPay() const
{
    const int wallet = IsHero() ? Store().GetYellowBottles() : Store().GetDiamonds();
    return Price() > 0 && m_Amount > 0 && wallet >= Price();
}

void ShopExchange::Buy()
{
    // Asked again at the purchase, whatever state the button shows.
    if (!CanPay())
        return;
    engine::SecondTap::Ignore(); // nobody asks whether he meant both
    const framework::HoldSaves together;
    const int price = Price(), amount = m_Amount; // paying shows new ones
    if (IsHero()) {
        Store().AddYellowBottles(-price, true);
        HeroManager::HandleNewHero(m_Number, false, false, amount);
        // The heroes' values in FlyType have to follow one another from Hero1 on: hero 3 is Hero1
        // + 2.
        const int icon = static_cast<int>(FlyType::Hero1) + m_Number - 1;
        PackRewards::Fly(_buyButton->Object(), amount, static_cast<FlyType>(icon));
        UISoundManager::PlayBuyCardsSound();
        return;
    }
    Store().AddDiamonds(-price, true);
    // A new kind of ware needs its line in Wares, which turns the id without its digits into the
    // kind of reward.
    const auto* ware = std::ranges::find_if(Wares, [this](const auto& known) { return known.first == _commodityId; });
    HeldByWare.Give(ware->second, amount, _buyButton->Object());
}

} // namespace Corvane
