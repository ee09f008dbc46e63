#include "skills/SkillEffectText.h"

#include "boosts/CollectionRules.h"
#include "skills/SkillType.h"

#include <algorithm>
#include <fmt/format.h>

namespace Corvane
{
namespace
{

struct Unit
{
    float factor;
    std::string sign;
};

Unit UnitOf(SkillType skill, const std::string& second)
{
    switch (skill) {
    case SkillType::Freeze:
    case SkillType::Chaos:
    case SkillType::Heal:
    case SkillType::Reflect:
        return {1, second};
    case SkillType::Missile:
    case SkillType::Mine:
    case SkillType::Split:
    case SkillType::Petrify:
    case SkillType::BlackHole:
    case SkillType::Merge:
        return {100, "%"};
    default:
        return {1, "%"};
    }
}

std::string WithGrowth(const std::string& strength, const std::string& growth)
{
    return fmt::format("{}<color=#00FF00> (+{})</color>", strength, growth);
}

} // namespace

std::string SkillEffectText(int skillId, float strength, float growth, const std::string& second)
{
    const auto skill = static_cast<SkillType>(skillId - 1);
    if (skill == SkillType::Necromancy) { // counts soldiers
        const std::string count = fmt::format("{}", std::nearbyint(strength));
        return growth > 0 ? WithGrowth(count, fmt::format("{}", std::max(1.0f, std::nearbyint(growth)))) : count;
    }
    const auto write = [unit = UnitOf(skill, second)](float value) {
        return fmt::format("{:.7g}{}", RoundBoost(value * unit.factor, 1), unit.sign);
    };
    return growth > 0 ? WithGrowth(write(strength), write(growth)) : write(strength);
}

} // namespace Corvane
