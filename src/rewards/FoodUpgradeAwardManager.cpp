#include "rewards/FoodUpgradeAwardManager.h"

#include "state/CurrencyManager.h"

#include <array>
#include <cmath>

namespace Corvane
{
namespace
{

struct FoodUpgradeAwardByLevel
{
    float CoinFirstLevelValue, CoinLevelAddParams; // without upgrades, and for each of them
};

using Awards = std::array<FoodUpgradeAwardByLevel, 6>;
constexpr Awards WheelSpinAndDailyBonus = {
    {{21, 2.5f}, {102, 11.5f}, {598, 65}, {4180, 430}, {29700, 3300}, {213000, 24000}}};
constexpr Awards Shop = {{{73, 8.2f}, {348, 38.5f}, {1930, 205}, {13500, 1450}, {97800, 10500}, {698000, 75000}}};

// Each amount is the last one times the next factor.
std::vector<int> Amounts(const Awards& awards, int level, std::initializer_list<float> factors)
{
    const FoodUpgradeAwardByLevel& award = awards.at(level - 1);
    const auto upgrades = static_cast<float>(CurrencyManager::Instance().GetFoodAmount());
    float amount = award.CoinFirstLevelValue + award.CoinLevelAddParams * upgrades;
    std::vector<int> amounts = {static_cast<int>(std::nearbyint(amount))}; // halves to the even neighbour
    for (const float factor : factors) {
        amount *= factor;
        amounts.push_back(static_cast<int>(std::nearbyint(amount)));
    }
    return amounts;
}

} // namespace

std::vector<int> FoodUpgradeAwardManager::GetCoinAward4WheelSpinAndDailyBonus(int level)
{
    return Amounts(WheelSpinAndDailyBonus, level, {2.16f, 2.0f, 1.91f});
}

std::vector<int> FoodUpgradeAwardManager::GetCoinAward4Shop(int level)
{
    return Amounts(Shop, level, {6.66f});
}

} // namespace Corvane
