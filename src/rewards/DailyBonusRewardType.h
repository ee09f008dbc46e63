#pragma once

#include <string_view>

namespace Corvane
{

// What sign-ins, chests and seasons can hold. Tables name the kinds.
enum class DailyBonusRewardType
{
    Diamond,
    Coin,
    BlueBottle,
    RedBottle,
    Key,
    Card, // the amount is the card's number
    Card101,
    Card151,
    Card201,
    Card301,
    Card401,
    Skill,
    Skill1,
    Skill2,
    Skill3,
    Skill4,
    Skill5,
    Skill6,
    Skill7,
    Skill8,
    Card202,
    Kingexp,
    YellowBottle,
    AdsCard,
};

class DailyBonusRewardTypeParser
{
public:
    static DailyBonusRewardType FromString(std::string_view name); // throws for anything that is no kind
};

} // namespace Corvane
