#pragma once

#include "boosts/CollectionRules.h"
#include "heroes/equipment/HeroEquipmentQuality.h"

// The rules of equipment: they know neither tables nor saves.
namespace Corvane
{

// Copies from this level to the next one. There is no highest level.
constexpr int EquipmentUpgradeCost(int level)
{
    return level == 1 ? 2 : level == 2 ? 3 : level;
}

constexpr int EquipmentLevel(int spentCopies)
{
    return LevelOfSpentCopies(spentCopies, 1, EquipmentUpgradeCost);
}

// The fourth decimal and all after it are cut off, once those beyond the fifth are rounded away.
inline float TruncateTo3Decimals(float value)
{
    return static_cast<float>(std::trunc(std::nearbyint(value * 1e5) / 100) / 1000);
}

// What a piece is worth, as a factor.
inline float EquipmentBoost(HeroEquipmentQuality quality, int level)
{
    constexpr float First[] = {1.01f, 1.008f, 1.005f, 1.003f}, Bonus[] = {0.01f, 0.0075f, 0.005f, 0.0025f};
    const auto i = static_cast<size_t>(quality);
    return TruncateTo3Decimals(First[i] + Bonus[i] * static_cast<float>(level - 1));
}

} // namespace Corvane
