/*
 * Translates attribute names into an enum value, a description and an icon, all by one search
 * through a small list. TryGetAttribute returns nothing for an unknown name, while the other two
 * throw through LookOf.
 */
#include "heroes/equipment/HeroAttributeHelper.h"

#include "heroes/equipment/SameWord.h"

#include <array>
#include <stdexcept>

namespace Corvane
{
namespace
{

struct AttributeLook
{
    const char *name, *description, *icon;
};

// In the order of HeroAttribute
constexpr std::array<AttributeLook, 8> AttributeLooks = {{
    {"heroDamage", "Damage", "hero_attack"},
    {"heroHealth", "Health", "hero_life"},
    {"attackSpeed", "Attack Speed", "hero_attack_speed"},
    {"moveSpeed", "Move Speed", "hero_Haste"},
    {"lifeSteal", "Life Steal", "hero_bloodsucking"},
    {"criticalDamage", "Critical Damage", "hero_critical_damage"},
    {"criticalChance", "Critical Chance", "hero_critical_chance"},
    {"blockChance", "Block Chance", "hero_block_chance"},
}};

const AttributeLook& LookOf(std::string_view name)
{
    if (const auto attribute = HeroAttributeHelper::TryGetAttribute(name))
        return AttributeLooks[static_cast<size_t>(*attribute)];
    throw std::invalid_argument("无效的英雄属性字符串: " + std::string(name));
}

} // namespace

std::optional<HeroAttribute> HeroAttributeHelper::TryGetAttribute(std::string_view name)
{
    // The index found becomes the enum value and later picks the look, so entries must stand in
    // the enum's order: "attackSpeed" is entry 2.
    for (size_t i = 0; i < AttributeLooks.size(); ++i)
        if (IsSameWord(AttributeLooks[i].name, name))
            return static_cast<HeroAttribute>(i);
    return {};
}

std::string HeroAttributeHelper::GetAttributeAssetsByString(std::string_view name)
{
    return LookOf(name).icon;
}

std::string HeroAttributeHelper::GetAttributeDescByString(std::string_view name)
{
    // EquipmentFacts uses this as a localisation key, so it isn't free text.
    return LookOf(name).description;
}

} // namespace Corvane
