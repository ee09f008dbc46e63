#include "battle/buffs/BattleBuffOption.h"

#include "datatables/BattleTables.h"
#include "engine/base/Log.h"

#include <algorithm>
#include <cctype>

namespace Corvane
{
namespace
{

constexpr std::array<std::string_view, 5> QualityNames = {"", "Green", "Blue", "Purple", "Gold"};

// The place of a name, whatever its case, or 0 with a warning.
template <size_t Count>
int Parse(std::string_view name, const std::array<std::string_view, Count>& names, std::string_view what)
{
    const auto isSame = [](char a, char b) {
        return std::tolower(static_cast<unsigned char>(a)) == std::tolower(static_cast<unsigned char>(b));
    };
    for (size_t i = 0; i < Count; ++i)
        if (!name.empty() && std::ranges::equal(name, names[i], isSame))
            return static_cast<int>(i);
    engine::Log::Warning("BattleBuff: there is no {0} '{1}'.", what, name);
    return 0;
}

} // namespace

BattleBuffOption BattleBuffOption::Create(const DRBattleBuff& row)
{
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
    BattleBuffOption card = row;
    card.Quality = quality;
    card.Value = value;
    card.UniqueSelectId = uniqueSelectId;
    card.QualityMult = qualityMult;
    return card;
}

BattleBuffType BattleBuffOption::ParseBuffType(std::string_view name)
{
    return static_cast<BattleBuffType>(Parse(name, BattleBuffTypeNames, "type"));
}

BattleBuffQuality BattleBuffOption::ParseQuality(std::string_view name)
{
    const int quality = Parse(name, QualityNames, "quality");
    return quality ? static_cast<BattleBuffQuality>(quality) : BattleBuffQuality::Green;
}

} // namespace Corvane
