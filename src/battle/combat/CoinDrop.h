#pragma once

#include "rewards/FlyType.h"
#include "state/CurrencyManager.h"

#include <algorithm>
#include <limits>

namespace Corvane
{

// The coins of a blow jump out of the field, away from the middle of the lane where `depth` lies. Answers with how
// many.
inline int DropCoins(double worth, engine::Vec3 place, float depth, float range)
{
    constexpr float middleDepth = -11; // whoever is nearer stands below it
    const int coins = static_cast<int>(std::min<double>(worth, std::numeric_limits<int>::max()));
    const FlyType way = depth < middleDepth ? FlyType::CoinBattleDown : FlyType::CoinBattleUp;
    if (coins > 0)
        CurrencyManager::Instance().DropCoin(coins, place, static_cast<int>(way), range);
    return coins;
}

} // namespace Corvane
