#pragma once

#include "rewards/DailyBonusRewardType.h"

#include <optional>
#include <string>

namespace Corvane
{

enum class WheelSpinType // tables name them
{
    free,
    pay, // for diamonds, which get more with each spin of a day
    ads, // for a film
    bigAward,
};

// The wheel of fortune: which spins a day has, where the wheel stops, and what is won there. Chance decides, but the
// great prize comes at the latest with the hundredth spin after the last one.
class WheelSpinManager
{
public:
    static constexpr int Segments = 8, BIG_AWARD_SEGMENT = 8;
    static constexpr int NoneLeft = -1, TooFewDiamonds = -2;

    static void refreshWheelSpinData(); // prizes grow with the camp, and a new day has its spins again

    // Takes a spin and answers with the segment at which the wheel is to stop. Its prize is owed from now on, whatever
    // happens to the game before the wheel stands.
    static int FreeSpin() { return Spin(WheelSpinType::free); }
    static int ADSSpin() { return Spin(WheelSpinType::ads); }
    static int PaySpin() { return Spin(WheelSpinType::pay); }

    struct Award
    {
        DailyBonusRewardType kind{};
        int amount = 0;
    };
    static std::optional<Award> GetAward(); // pays what is owed; none when nothing is

    static int GetRewardNum(int segment);
    static int GetLeft(WheelSpinType type); // today
    static int GetCount(WheelSpinType type);
    static int GetWheelSpinPayCount(); // what the next paid spin costs
    static bool CanPaySpin();

    static bool GetRedPointStatus();
    static void AddSpinCount4GM(); // the great prize is two spins away

private:
    static int Spin(WheelSpinType type);
};

} // namespace Corvane
