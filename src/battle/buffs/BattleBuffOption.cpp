/*
 * Turns table rows into buff options, and options into the cards of a choice. Create reads type
 * and quality from their names, and CreateRuntimeClone works on a copy, so the option it starts
 * from stays unchanged.
 */
#include "battle/buffs/BattleBuffOption.h"

#include "datatables/BattleTables.h"
#include "engine/base/Log.h"

#include <algorithm>

namespace Corvane
{

BattleBuffOption BattleBuffOption::Create(const DRBattleBuff& row)
{
    // The select id is the row's until a clone gets its own. A weight of 0 or -5 becomes 1, so
    // each option keeps a positive weight.
    return {.Id = row.Id,
            .UniqueSelectId = row.Id,
            .Name = row.Name,
            .BuffType = ParseBuffType(row.BuffType),
            .Quality = ParseQuality(row.Quality),
            .Value = row.Value,
            .Param1 = row.Param1,
            .Param2 = row.Param2,
            .Icon = row.Icon,
            .Weight = std::max(1, row.Weight),
            .Description = row.Description,
            .QualityMult = row.QualityMult};
}

BattleBuffOption BattleBuffOption::CreateRuntimeClone(const BattleBuffOption& row, BattleBuffQuality quality,
                                                      float value, int uniqueSelectId, float qualityMult)
{
    // Id stays that of the row, so two cards from one row differ only by UniqueSelectId and what
    // is set here.
    BattleBuffOption card = row;
    card.Quality = quality;
    card.Value = value;
    card.UniqueSelectId = uniqueSelectId;
    card.QualityMult = qualityMult;
    return card;
}

BattleBuffType BattleBuffOption::ParseBuffType(std::string_view name)
{
    if (const auto type = engine::EnumNames::FindAnyCase<BattleBuffType>(name))
        return *type;
    engine::Log::Warning("BattleBuff: there is no type '{0}'.", name);
    return BattleBuffType::None;
}

BattleBuffQuality BattleBuffOption::ParseQuality(std::string_view name)
{
    if (const auto quality = engine::EnumNames::FindAnyCase<BattleBuffQuality, 1>(name))
        return *quality;
    engine::Log::Warning("BattleBuff: there is no quality '{0}'.", name);
    return BattleBuffQuality::Green;
}

} // namespace Corvane
