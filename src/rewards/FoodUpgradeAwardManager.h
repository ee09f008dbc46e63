#pragma once

#include <vector>

namespace Corvane
{

// Coins that come from outside a battle. They grow with the camp's building (1 to 6) and its food upgrades, so that a prize
// is worth the same at any point of the way. The smallest comes first.
class FoodUpgradeAwardManager
{
public:
    static std::vector<int> GetCoinAward4WheelSpinAndDailyBonus(int level); // four
    static std::vector<int> GetCoinAward4Shop(int level);                   // two
};

} // namespace Corvane
