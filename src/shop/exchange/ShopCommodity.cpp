/*
 * Holds what the cards of the shop share: the bubble with tips, the reading of numbers from
 * labels, and the refresh on a new day. Subclasses say in Refresh what can be paid for, and in Buy
 * what happens then. Subscriptions end in OnDisabled, and a card that comes back catches up
 * through the Refresh in OnEnabled.
 */
#include "shop/exchange/ShopCommodity.h"

#include "core/GameEntry.h"
#include "daily/DailyRefreshManager.h"
#include "engine/base/Log.h"
#include "engine/scene/Fields.h"
#include "guides/CommonItemComponent.h"

#include <algorithm>
#include <charconv>

namespace Corvane
{

void ShopCommodity::Describe(engine::Fields& f)
{
    f("_buyButton", _buyButton);
    f("_diamondsText", _diamondsText);
    f.Optional("_moneysText", _moneysText);
    f.Optional("tipsButton", tipsButton);
    f("BuyButton", &ShopCommodity::BuyButton);
    f("OnTipsButtonClicked", &ShopCommodity::OnTipsButtonClicked);
}

void ShopCommodity::OnEnabled()
{
    m_Events +=
        DailyRefreshManager::OnDayRefreshed.Subscribe([this] { Refresh(); }); // films and many offers count by days
    Refresh();
}

void ShopCommodity::OnDisabled()
{
    m_Events.Release();
    HideTips();
}

// Takes out signs, commas and spaces, then reads a whole number and drops a fraction made of
// digits only: "$1,299.99" gives 1299. "1.2K" has a letter after the point, so it gives a warning
// and 0.
int ShopCommodity::ParsePriceToInt(std::string_view text)
{
    std::string plain(text);
    for (const std::string_view sign : {"$", "€", "¥", "£", "₹", "₽", "₩", "×", ",", " "})
        for (size_t at; (at = plain.find(sign)) != std::string::npos;)
            plain.erase(at, sign.size());
    // Nothing but signs is 0 without a warning.
    if (plain.empty())
        return 0;
    int price = 0;
    const char* end = plain.data() + plain.size();
    const auto [rest, error] = std::from_chars(plain.data(), end, price);
    const bool isNumber = error == std::errc() && (rest == end || (*rest == '.' && std::all_of(rest + 1, end, ::isdigit)));
    if (isNumber)
        return price;
    engine::Log::Warning("无法解析价格文本: {0}", text);
    return 0;
}

void ShopCommodity::OnTipsButtonClicked()
{
    constexpr double Seconds = 2;
    if (m_ShopTips)
        return HideTips();
    m_ShopTips = GameEntry::CommonItem->ShowShopTips(*tipsButton, 0, 0);
    hideCoroutine = CallAfter(Seconds, [this] { HideTips(); });
}

void ShopCommodity::HideTips()
{
    // Otherwise the timer of an earlier bubble could hide the next one too soon.
    StopRoutine(hideCoroutine);
    ShopTips* bubble = std::exchange(m_ShopTips, nullptr).Get();
    if (bubble && bubble->Object().IsActiveSelf()) // a restart takes it back before
        GameEntry::CommonItem->HideShopTips(bubble);
}

} // namespace Corvane
