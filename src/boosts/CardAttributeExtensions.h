#pragma once

#include "boosts/CardAttribute.h"

#include <array>
#include <optional>
#include <string>
#include <string_view>

namespace Corvane
{

// How attributes are named in tables and shown to the player.
class CardAttributeExtensions
{
public:
    // Those that have a name for the player, in the order of lists.
    static constexpr std::array Described = {
        CardAttribute::damage,         CardAttribute::food,        CardAttribute::coin,
        CardAttribute::health,         CardAttribute::house,       CardAttribute::criticalChance,
        CardAttribute::criticalDamage, CardAttribute::blockChance, CardAttribute::doubleCoinsDropChance,
        CardAttribute::foodDropChance, CardAttribute::adBoost,
    };

    // By its name in the tables, capitals included; none for an unknown one.
    static std::optional<CardAttribute> GetCardAttributeFromString(std::string_view name);

    // Both are empty for switches, which are not shown.
    static std::string GetDescription(CardAttribute attribute); // translated
    static std::string GetResourceName(CardAttribute attribute);

    static std::string GetDescriptionByString(std::string_view name);
    static std::string GetResourceNameByString(std::string_view name);
};

} // namespace Corvane
