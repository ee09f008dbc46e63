/*
 * Derives the state of a month card from its saved record and a date, without changing either.
 * Dates become whole day numbers first, so the time of day plays no part. A record without a
 * readable buyDate, or one past its last day, gives ForSale.
 */
#include "shop/exchange/MonthCard.h"

#include "engine/base/Dates.h"

#include <algorithm>
#include <cmath>
#include <optional>

namespace Corvane
{
namespace
{

constexpr int Length = 30;

int DayOf(double date)
{
    return static_cast<int>(std::floor(date / 86400));
}

std::optional<int> DayOf(const std::string& text)
{
    const auto date = engine::Dates::Parse(text, engine::Dates::Day);
    return date ? std::optional(DayOf(*date)) : std::nullopt;
}

} // namespace

MonthCard MonthCard::At(const ShopBuyLimitDO& record, double date, bool isClockTrusted)
{
    const auto begin = DayOf(record.buyDate), claimed = DayOf(record.claimDate);
    if (!begin)
        return {};
    // Begun on day 100 and asked on day 104, with 3 gifts taken, the last on day 102: day is 5,
    // left is the least of 26, 27 and 27, and the state is Claimable.
    const int today = DayOf(date), day = std::max(today - *begin + 1, 0); // the first one is 1
    int left = std::min(std::max(Length + 1 - day, 0), Length - record.claimCount);
    // A date before the beginning gives day 0, which a count of 0 already reaches, so nothing can
    // be claimed then.
    bool isClaimed = record.claimCount >= day;
    if (claimed) {
        left = std::min(left, *begin + Length - 1 - *claimed);
        isClaimed = isClaimed || *claimed >= today;
    }
    if (left < 0 || day > Length)
        return {};
    const State state = !isClockTrusted ? State::Unsure
                        : left == 0     ? State::Done
                        : isClaimed     ? State::Claimed
                                        : State::Claimable;
    return {state, left};
}

} // namespace Corvane
