#pragma once

#include "state/PlayerRecords.h"

namespace Corvane
{

// The card that gives something on each of thirty days, counted from the day on which it is taken. A missed day is lost.
struct MonthCard
{
    static constexpr int Diamonds = 300, BlueBottles = 8, AdsCards = 5; // each day

    enum class State
    {
        ForSale,
        Unsure, // nobody can tell which day it is
        Claimable,
        Claimed, // today's
        Done,    // the last day's too
    };
    State Now = State::ForSale;
    int DaysLeft = 0;

    // How it stands at a local date.
    static MonthCard At(const ShopBuyLimitDO& record, double date, bool isClockTrusted);
};

} // namespace Corvane
