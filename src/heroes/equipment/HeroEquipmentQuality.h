#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace Corvane
{

enum class HeroEquipmentQuality
{
    legendary,
    epic,
    rare,
    common,
};

// How qualities are named in tables, and their frames.
class HeroEquipmentQualityHelper
{
public:
    static std::optional<HeroEquipmentQuality> TryGetQuality(std::string_view rarity); // a text key, in any case

    static std::string GetName(HeroEquipmentQuality quality); // "legendary"
    static std::string GetQualityAssets(HeroEquipmentQuality quality);
    static std::string
    GetQualityAssetsByString(std::string_view quality); // "legendary"; throws for a name that is none
};

} // namespace Corvane
