#pragma once

#include "battle/buffs/BattleBuffOption.h"
#include "battle/buffs/BuffDice.h"

namespace Corvane
{

// How good the cards are: the chances of the four qualities, and what each is worth.
class BattleBuffQualityPower
{
public:
    static constexpr int DefaultGreenWeight = 180, DefaultBlueWeight = 760, DefaultPurpleWeight = 60,
                         DefaultGoldWeight = 3;

    static float GetDefaultMult(BattleBuffQuality quality);
    static float GetMult(const BattleBuffOption& option);
    static int GetMineCount(BattleBuffQuality quality);

    // The chances for the cards to come. Four zeros mean the usual ones.
    static void ConfigureQualityWeights(int green, int blue, int purple, int gold);
    static void ResetQualityWeightsToDefault();
    static BattleBuffQuality RollQuality(BuffDice& dice);

private:
    static inline int s_GreenWeight = DefaultGreenWeight, s_BlueWeight = DefaultBlueWeight,
                      s_PurpleWeight = DefaultPurpleWeight, s_GoldWeight = DefaultGoldWeight;
};

} // namespace Corvane
