#pragma once

#include "shop/Shop.h"

#include <string>

namespace Corvane
{

// Some offers can be taken once in a period: a day, a week from Sunday on, or a month. Days are the device's.
class OfferLimit
{
public:
    static bool MayTake(Shop offer);
    static void Count(Shop offer); // it has been taken

    static std::string GetWeekOfYearString(double date);

private:
    struct Period;
    static Period Periods[];
    static Period* Find(Shop offer);
};

} // namespace Corvane
