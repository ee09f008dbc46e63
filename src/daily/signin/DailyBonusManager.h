#pragma once

#include "engine/base/Event.h"
#include "rewards/DailyBonusRewardType.h"
#include "rewards/FlyType.h"
#include "state/SavedValue.h"

#include <string>

namespace Corvane
{

// A gift for each day on which the player comes: seven days in their order, however many dates he misses between them,
// and a box each time the signed days of a month reach its number. The first week holds cards, later ones diamonds.
class DailyBonusManager
{
public:
    // Each gift of a day or box: the signed days of this month, the day or box, what flies, and how much.
    static inline engine::Event<int, int, FlyType, int> OnSignInSuccess;

    static inline SavedValue<int> SignedDays{"dailyBouns30DaysSignCount"}; // of this month
    static inline SavedValue<int> Weeks{"dailyBonusLoopNumd"};             // that are over

    static void refreshSignData(); // a week and a month begin anew on the day after their last gift

    static bool SignThe7Days(int theDay);  // once on each date
    static bool SignThe30Days(int theDay); // a box, by its number of days
    static void Sign4GM();                 // the next day at once

    static std::string Get7DaysReward(int signDay, DailyBonusRewardType kind); // a card is one, whichever it is
    static std::string Get30DaysReward(int signDay, DailyBonusRewardType kind);

    static bool GetRedPointStatus();
};

} // namespace Corvane
