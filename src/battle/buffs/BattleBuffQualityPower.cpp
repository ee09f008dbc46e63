/*
 * Rolls card qualities against four weights and says what a quality is worth. The weights are
 * static, so a change affects each later roll, whoever makes it.
 */
#include "battle/buffs/BattleBuffQualityPower.h"

#include <algorithm>

namespace Corvane
{

float BattleBuffQualityPower::GetDefaultMult(BattleBuffQuality quality)
{
    switch (quality) {
    case BattleBuffQuality::Green:
        return 0.6f;
    case BattleBuffQuality::Blue:
        return 0.8f;
    case BattleBuffQuality::Purple:
        return 1;
    case BattleBuffQuality::Gold:
        return 1.2f;
    }
    return 1;
}

float BattleBuffQualityPower::GetMult(const BattleBuffOption& option)
{
    // A blue option with multiplier 0 gets 0.8.
    return option.QualityMult > 0 ? option.QualityMult : GetDefaultMult(option.Quality);
}

int BattleBuffQualityPower::GetMineCount(BattleBuffQuality quality)
{
    // Green, blue and purple give 1, 2 and 3 through their enum values; gold skips 4.
    return quality == BattleBuffQuality::Gold ? 5 : static_cast<int>(quality);
}

void BattleBuffQualityPower::ResetQualityWeightsToDefault()
{
    ConfigureQualityWeights(DefaultGreenWeight, DefaultBlueWeight, DefaultPurpleWeight, DefaultGoldWeight);
}

void BattleBuffQualityPower::ConfigureQualityWeights(int green, int blue, int purple, int gold)
{
    s_GreenWeight = std::max(0, green);
    s_BlueWeight = std::max(0, blue);
    s_PurpleWeight = std::max(0, purple);
    s_GoldWeight = std::max(0, gold);
    // The reset calls back into this method with a sum of 1003, so it ends there. RollQuality thus
    // never divides an empty range.
    if (s_GreenWeight + s_BlueWeight + s_PurpleWeight + s_GoldWeight == 0)
        ResetQualityWeightsToDefault();
}

BattleBuffQuality BattleBuffQualityPower::RollQuality(BuffDice& dice)
{
    // By default 0 to 179 is green, up to 939 blue, up to 999 purple, and 1000 to 1002 gold.
    const int roll = dice.Below(s_GreenWeight + s_BlueWeight + s_PurpleWeight + s_GoldWeight);
    if (roll < s_GreenWeight)
        return BattleBuffQuality::Green;
    if (roll < s_GreenWeight + s_BlueWeight)
        return BattleBuffQuality::Blue;
    if (roll < s_GreenWeight + s_BlueWeight + s_PurpleWeight)
        return BattleBuffQuality::Purple;
    return BattleBuffQuality::Gold;
}

} // namespace Corvane
