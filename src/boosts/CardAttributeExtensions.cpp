/*
 * Ties each attribute to its name in the tables, its text key and its icon through one constant
 * table. Lookups by attribute index that table directly, while lookups by name search it and turn
 * the position found back into the enum. The ByString variants chain the two.
 */
#include "boosts/CardAttributeExtensions.h"

#include "boosts/Catalogue.h"

namespace Corvane
{
namespace
{

// The name is matched against tables, the description is a key for translation, and the icon is
// the name of a resource.
struct Look
{
    std::string_view name, description, icon;
};

// In the order of CardAttribute
constexpr std::array<Look, static_cast<size_t>(CardAttribute::Count)> Looks = {{
    {"damage", "All Unit Damage", "aggressivity"},
    {"health", "All Unit Health", "vitality"},
    {"food", "Food Production", "star_icon"},
    {"coin", "Coin Gains", "Store-coins"},
    {"house", "All Unit House", "castle"},
    {"adBoost", "Ad Boost Multiplier", "ad_boost_multiplier"},
    {"criticalDamage", "Critical Damage", "critical_damage"},
    {"criticalChance", "Critical Chance", "critical_chance"},
    {"blockChance", "Block Chance", "block_chance"},
    {"foodDropChance", "Food Drop Chance", "food_drop_chance"},
    {"doubleCoinsDropChance", "Double Coins Drop Chance", "double_coins_drop_chance"},
    {"battleReset", {}, {}},
    {"autoCompleteZombieRush", {}, {}},
    {"autoCompleteBossDungeons", {}, {}},
    {"timelineSkip", {}, {}},
}};

const Look& LookOf(CardAttribute attribute)
{
    // A value outside the table, such as Count, throws here instead of reading past the end.
    return Looks.at(static_cast<size_t>(attribute));
}

} // namespace

std::optional<CardAttribute> CardAttributeExtensions::GetCardAttributeFromString(std::string_view name)
{
    // The position is the enum value, so "food" at index 2 gives CardAttribute::food. A row out of
    // order would silently answer with a wrong attribute.
    for (size_t i = 0; i < Looks.size(); ++i)
        if (Looks[i].name == name)
            return static_cast<CardAttribute>(i);
    return {};
}

std::string CardAttributeExtensions::GetDescription(CardAttribute attribute)
{
    return Translated(std::string(LookOf(attribute).description));
}

std::string CardAttributeExtensions::GetResourceName(CardAttribute attribute)
{
    return std::string(LookOf(attribute).icon);
}

std::string CardAttributeExtensions::GetDescriptionByString(std::string_view name)
{
    const auto attribute = GetCardAttributeFromString(name);
    // An unknown name gives an empty text, just as an attribute without a description does.
    return attribute ? GetDescription(*attribute) : "";
}

std::string CardAttributeExtensions::GetResourceNameByString(std::string_view name)
{
    const auto attribute = GetCardAttributeFromString(name);
    return attribute ? GetResourceName(*attribute) : "";
}

} // namespace Corvane
