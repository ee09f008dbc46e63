#pragma once

#include "battle/combat/Crowd.h"
#include "core/UISoundManager.h"
#include "rewards/DropCoin.h"
#include "rewards/FlyType.h"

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
    if (coins <= 0)
        return coins;
    constexpr int coin = 70004;
    const auto drop =
        std::make_shared<DropCoinData>(Entity::GenerateSerialId(), coin, static_cast<int>(way), coins, range);
    const CrowdLook look = CrowdLook::Now();
    drop->Size = look.size;
    drop->Alpha = look.alpha;
    drop->Position = place + engine::Vec3(0, way == FlyType::CoinBattleUp ? 1.0f : -1.0f);
    DropCoin::Show(drop);
    UISoundManager::PlayCoinOneSound();
    return coins;
}

} // namespace Corvane
