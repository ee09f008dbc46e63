/*
 * Limits some offers to one purchase per period by saving a text that names the period of the last
 * one. MayTake checks that text against the present, and Count writes it once the offer has been
 * taken. An offer without an entry in Periods has no limit: MayTake allows it and Count does
 * nothing.
 */
#include "shop/exchange/OfferLimit.h"

#include "engine/base/Clock.h"
#include "engine/base/Dates.h"
#include "shop/FindOffer.h"
#include "state/SavedValue.h"
#include "state/ValidateManager.h"

#include <cmath>
#include <fmt/format.h>

namespace Corvane
{

using engine::Dates;

struct OfferLimit::Period
{
    Shop offer;
    SavedValue<ShopBuyLimitDO> record;
    std::string (*key)(double date);

    std::string Now() const { return key(engine::Clock::LocalNow()); }
};

OfferLimit::Period OfferLimit::Periods[] = {
    {Shop::Diamond2000, SavedValue<ShopBuyLimitDO>{"buy2000DiamondInfoKey"},
     [](double date) { return Dates::Format(date, Dates::Day); }},
    {Shop::Diamond6050, SavedValue<ShopBuyLimitDO>{"buy6050DiamondInfoKey"}, &OfferLimit::GetWeekOfYearString},
    {Shop::Diamond12200, SavedValue<ShopBuyLimitDO>{"buy12200DiamondInfoKey"},
     [](double date) { return Dates::Format(date, "%Y-%m"); }},
};

OfferLimit::Period* OfferLimit::Find(Shop offer)
{
    auto* period = std::ranges::find(Periods, offer, &Period::offer);
    return period == std::end(Periods) ? nullptr : period;
}

bool OfferLimit::MayTake(Shop offer)
{
    const Period* period = Find(offer);
    if (!period)
        return true;
    const ShopBuyLimitDO record = period->record;
    // The form of the saved text decides, not the offer: a day is left to ValidateManager, while a
    // week or month is over as soon as its text differs from the current one.
    const bool isDaily = Dates::Parse(record.buyDate, Dates::Day).has_value();
    const bool isOver =
        isDaily ? ValidateManager::IsDayOver(record.buyDate, Dates::Day) : record.buyDate != period->Now();
    return isOver || record.buyCount < 1;
}

void OfferLimit::Count(Shop offer)
{
    if (Period* period = Find(offer))
        period->record = {.shopId = FindOffer(offer)->ProductId, .buyDate = period->Now(), .buyCount = 1};
}

// The year is always the date's own, also where its week has begun in the year before.
std::string OfferLimit::GetWeekOfYearString(double date)
{
    constexpr int Week = 7;
    const auto dayOf = [](int year, const char* monthAndDay) {
        return std::floor(*Dates::Parse(fmt::format("{}-{}", year, monthAndDay), Dates::Day) / 86400);
    };
    // The first week of a year holds its 4 January. 1 January 1970 was a Thursday.
    const auto firstWeek = [&](int year) {
        const double day = dayOf(year, "01-04");
        // Day 0 is a Thursday, so (day + 4) mod 7 counts the days since Sunday. 4 January 2024 is
        // day 19726, which gives 4, and its week begins on 31 December 2023.
        return day - std::fmod(day + 4, Week);
    };
    const int year = std::stoi(Dates::Format(date, "%Y"));
    const double day = std::floor(date / 86400);
    const bool isEarlier = day < firstWeek(year);
    // 1 January 2022 lies before that year's first week, which begins on the 2nd. It is counted as
    // 31 December 2021, 362 days after 3 January 2021: 362 / 7 is cut to 51, plus 1 is 52, and the
    // text is "202252".
    const double begin = firstWeek(isEarlier ? year - 1 : year), counted = isEarlier ? dayOf(year - 1, "12-31") : day;
    return fmt::format("{:04}{:02}", year, static_cast<int>((counted - begin) / Week) + 1);
}

} // namespace Corvane
