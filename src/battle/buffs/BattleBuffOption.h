#pragma once

#include "battle/buffs/BattleBuffType.h"

#include <string>
#include <string_view>

namespace Corvane
{

struct DRBattleBuff;

// A buff as the table lists it, or as one card of a choice offers it.
struct BattleBuffOption
{
    int Id = 0;             // of its row
    int UniqueSelectId = 0; // of the card
    std::string Name;
    BattleBuffType BuffType = BattleBuffType::None;
    BattleBuffQuality Quality = BattleBuffQuality::Green;
    float Value = 0; // seconds, percent, a factor or food, by type
    int Param1 = 0;  // how many units a decoy calls
    int Param2 = 0;
    std::string Icon;
    int Weight = 1;
    std::string Description;
    float QualityMult = 0; // 0: what is usual for the quality

    static BattleBuffOption Create(const DRBattleBuff& row);
    // The card that offers a row in some quality.
    static BattleBuffOption CreateRuntimeClone(const BattleBuffOption& row, BattleBuffQuality quality, float value,
                                               int uniqueSelectId, float qualityMult);

    // Unknown names are warned about, and are None and Green.
    static BattleBuffType ParseBuffType(std::string_view name);
    static BattleBuffQuality ParseQuality(std::string_view name);
};

} // namespace Corvane
