#include "shop/exchange/ShopExchange.h"

#include "core/NumberUtility.h"
#include "core/UISoundManager.h"
#include "core/visual/ColorUtils.h"
#include "engine/scene/Fields.h"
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

CurrencyManager& Store()
{
    return CurrencyManager::Instance();
}

} // namespace

struct ShopExchange::Ware
{
    std::string_view name;
    void (*give)(int number, int amount);
    FlyType icon;
};

const ShopExchange::Ware ShopExchange::Wares[] = {
    {"coin", [](int, int amount) { Store().AddCoins(amount, false); }, FlyType::CoinUi},
    {"blueBottle", [](int, int amount) { Store().AddBottles(amount); }, FlyType::SkillUi},
    {"yellowBottle", [](int, int amount) { Store().AddYellowBottles(amount, true); }, FlyType::YellowBottleUi},
    {"redBottle", [](int, int amount) { Store().AddRedBottles(amount, true); }, FlyType::RuneUi},
    {"kingExp",
     [](int, int amount) {
         Store().SetExpUpgradeEvent(amount);
         Store().AddExp(amount, false);
     },
     FlyType::ExpUi},
    {"hero", [](int hero, int amount) { HeroManager::HandleNewHero(hero, false, false, amount); }, FlyType::Hero1},
};

void ShopExchange::Describe(engine::Fields& f)
{
    ShopCommodity::Describe(f);
    f("_commodityId", _commodityId);
}

void ShopExchange::OnCreated()
{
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
        m_Amount = FoodUpgradeAwardManager::GetCoinAward4Shop(Store().GetPlayerBuild()).at(m_Number - 1);
        _diamondsText->SetContent(NumberUtility::SimplifyAndRoundNumber(int64_t(m_Amount)));
    } else
        m_Amount = _commodityId == "hero" ? 1 : Amount();
    _buyButton->SetInteractable(CanPay());
    ColorUtils::SetButtonColorState(*_buyButton, CanPay());
}

// Something without a price or without an amount is not for sale.
bool ShopExchange::CanPay() const
{
    const int wallet = _commodityId == "hero" ? Store().GetYellowBottles() : Store().GetDiamonds();
    return Price() > 0 && m_Amount > 0 && wallet >= Price();
}

const ShopExchange::Ware& ShopExchange::GetWare() const
{
    return *std::ranges::find(Wares, _commodityId, &Ware::name);
}

void ShopExchange::Buy()
{
    if (!CanPay())
        return;
    const Ware& ware = GetWare();
    const bool isHero = ware.icon == FlyType::Hero1;
    const int price = Price(), amount = m_Amount;
    {
        const framework::HoldSaves together;
        if (isHero)
            Store().AddYellowBottles(-price, true);
        else
            Store().AddDiamonds(-price, true);
        ware.give(m_Number, amount);
    }
    const int icon = static_cast<int>(ware.icon) + (isHero ? m_Number - 1 : 0);
    PackRewards::Fly(_buyButton->Object(), amount, static_cast<FlyType>(icon));
    if (isHero)
        UISoundManager::PlayBuyCardsSound();
}

} // namespace Corvane
