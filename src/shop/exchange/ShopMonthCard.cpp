/*
 * Sells the month card and, while it runs, hands out the gift of the day in the same place.
 * Questions about its state go through Now, which first corrects the saved record where the clock
 * was wrong and then lets MonthCard::At judge it. Buy and GetMonthDailyReward each act in just one
 * state, then save the record and call Refresh to show the new one.
 */
#include "shop/exchange/ShopMonthCard.h"

#include "core/GameEntry.h"
#include "core/LocalStringUtils.h"
#include "core/visual/ColorUtils.h"
#include "engine/base/Clock.h"
#include "engine/base/Dates.h"
#include "engine/scene/Fields.h"
#include "framework/settings/SettingComponent.h"
#include "rewards/PackRewards.h"
#include "shop/exchange/MonthCard.h"
#include "shop/medals/PayMoreManager.h"
#include "state/ValidateManager.h"

namespace Corvane
{

REGISTER_COMPONENT(ShopMonthCard);

namespace
{

constexpr std::string_view CardKinds[] = {"Diamond", "BlueBottle", "AdsCard"};
constexpr PackRewards HeldByCard{CardKinds};

std::string Today()
{
    return engine::Dates::Format(engine::Clock::LocalNow(), engine::Dates::Day);
}

// One that was taken while the clock was far ahead begins today. A gift that was, was today's.
ShopBuyLimitDO CheckedRecord()
{
    ShopBuyLimitDO record = ShopMonthCard::Record;
    const auto begin = engine::Dates::Parse(record.buyDate, engine::Dates::Day);
    if (begin && ValidateManager::IsOfWrongClock(*begin)) {
        // claimCount stays as it is, so gifts already taken still count: with a count of 1 the
        // moved card is on day 1, which At takes as claimed, with 29 days left.
        record.buyDate = Today();
        record.claimDate.clear();
        ShopMonthCard::Record = record;
    } else if (ValidateManager::Correct(record.claimDate, engine::Dates::Day))
        ShopMonthCard::Record = record;
    return record;
}

MonthCard Now()
{
    return MonthCard::At(CheckedRecord(), engine::Clock::LocalNow(), ValidateManager::IsTimeValidated());
}

} // namespace

void ShopMonthCard::Describe(engine::Fields& f)
{
    ShopOffer::Describe(f);
    f("monthRewardObject", monthRewardObject);
    f("monthDailyButton", monthDailyButton);
    f("monthDailyButtonText", monthDailyButtonText);
    f("GetMonthDailyReward", &ShopMonthCard::GetMonthDailyReward);
}

void ShopMonthCard::OnEnabled()
{
    // A running card stands at Unsure with its button off until the time is validated; this event
    // lets it become Claimable without a reopening of the shop.
    m_Events += ValidateManager::OnTimeTold.Subscribe([this] { Refresh(); });
    ShopOffer::OnEnabled();
}

void ShopMonthCard::Refresh()
{
    using enum MonthCard::State;
    const MonthCard card = Now();
    const bool isForSale = card.Now == ForSale;
    monthRewardObject->SetActive(isForSale);
    _buyButton->Object().SetActive(isForSale);
    monthDailyButton->Object().SetActive(!isForSale);
    Sell(isForSale);

    const std::string text = GameEntry::Localization->GetString(card.Now == Unsure      ? "Loading..."
                                                                : card.Now == Claimable ? "PayMonthDailyGet"
                                                                : card.Now == Claimed   ? "PayMonthDailyGetDaysLeft"
                                                                                        : "PayMonthDailyGetDone");
    // Only the text for Claimed has a place for the number of days.
    monthDailyButtonText->SetContent(
        card.Now == Claimed ? LocalStringUtils::ReplaceContent4BracketedOrNum(text, std::to_string(card.DaysLeft))
                            : text);
    monthDailyButton->SetInteractable(card.Now == Claimable);
    ColorUtils::SetButtonColorState(*monthDailyButton, card.Now == Claimable);
}

void ShopMonthCard::Buy()
{
    if (Now().Now != MonthCard::State::ForSale)
        return;
    const framework::HoldSaves together;
    const DRShop& row = Row();
    Give(row.Diamond, row.SkillPoints, row.AdsCard);
    // The claim fields are left out and so start anew, which opens the first daily gift on the day
    // of purchase, on top of what the row gives at once.
    Record = {.shopId = row.ProductId, .buyDate = Today(), .buyCount = 1};
    PayMoreManager::AddMedalNum(row.ProductId, _buyButton->Object());
    Refresh();
}

void ShopMonthCard::GetMonthDailyReward()
{
    if (Now().Now != MonthCard::State::Claimable)
        return;
    const framework::HoldSaves together;
    Give(MonthCard::Diamonds, MonthCard::BlueBottles, MonthCard::AdsCards);
    // Read after Now, which may have saved a corrected record; an older copy would undo that
    // correction.
    ShopBuyLimitDO record = Record;
    ++record.claimCount;
    // The date keeps At from answering Claimable again today, and the count keeps the total within
    // thirty.
    record.claimDate = Today();
    Record = record;
    Refresh();
}

void ShopMonthCard::Give(int diamonds, int blueBottles, int adsCards)
{
    HeldByCard.Give(PackRewardType::Diamond, diamonds, Object());
    HeldByCard.Give(PackRewardType::BlueBottle, blueBottles, Object());
    HeldByCard.Give(PackRewardType::AdsCard, adsCards, Object());
}

} // namespace Corvane
