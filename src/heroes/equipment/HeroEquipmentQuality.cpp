/*
 * Translates between the quality enum, the rarity keys and short names of the tables, and the
 * frame pictures. All lookups read one array whose index is the enum's value, so a new quality
 * needs its row at the same position.
 */
#include "heroes/equipment/HeroEquipmentQuality.h"

#include "heroes/equipment/SameWord.h"

#include <array>
#include <stdexcept>

namespace Corvane
{
namespace
{

struct QualityLook
{
    const char *name, *rarity, *frame;
};

// In the order of HeroEquipmentQuality
constexpr std::array<QualityLook, 4> QualityLooks = {{
    {"legendary", "CardRarityLegendary", "Equipment_Gold"},
    {"epic", "CardRarityEpic", "Equipment_Purple"},
    {"rare", "CardRarityRare", "Equipment_blue"},
    {"common", "CardRarityCommon", "Equipment_Grey"},
}};

} // namespace

std::optional<HeroEquipmentQuality> HeroEquipmentQualityHelper::TryGetQuality(std::string_view rarity)
{
    // The row number is the answer: "cardrarityepic" matches row 1, which is epic.
    for (size_t i = 0; i < QualityLooks.size(); ++i)
        if (IsSameWord(QualityLooks[i].rarity, rarity))
            return static_cast<HeroEquipmentQuality>(i);
    return {};
}

std::string HeroEquipmentQualityHelper::GetName(HeroEquipmentQuality quality)
{
    // A number outside the table, cast to the enum, makes at() throw std::out_of_range.
    return QualityLooks.at(static_cast<size_t>(quality)).name;
}

std::string HeroEquipmentQualityHelper::GetQualityAssets(HeroEquipmentQuality quality)
{
    return QualityLooks.at(static_cast<size_t>(quality)).frame;
}

std::string HeroEquipmentQualityHelper::GetQualityAssetsByString(std::string_view quality)
{
    // Capitals count here, so "Epic" is not found and throws.
    for (const QualityLook& look : QualityLooks)
        if (look.name == quality)
            return look.frame;
    throw std::invalid_argument("无效的装备品质字符串: " + std::string(quality));
}

} // namespace Corvane
