/*
 * Turns a skill's strength, and its growth if there is any, into a text with the right unit. The
 * kind of skill decides whether the number is a time, a percentage or a count, and strength and
 * growth go through the same rule so that they match.
 */
#include "skills/SkillEffectText.h"

#include "boosts/CollectionRules.h"
#include "core/GameEntry.h"
#include "skills/SkillType.h"

#include <algorithm>
#include <fmt/format.h>

namespace Corvane
{
namespace
{

std::string WithUnit(SkillType skill, float value)
{
    // Seven digits hide the tail that a float drags along, and the format drops trailing zeros:
    // 3.0 is written as 3.
    const auto write = [value](float factor) { return fmt::format("{:.7g}", RoundBoost(value * factor, 1)); };
    const auto& texts = *GameEntry::Localization;
    switch (skill) {
    case SkillType::Freeze:
    case SkillType::Chaos:
    case SkillType::Heal:
    case SkillType::Reflect:
        return write(1) + texts.GetString("short4s");
    // These strengths are kept as fractions, so 0.25 becomes 25 percent. Those of the default case
    // are percentages already.
    case SkillType::Missile:
    case SkillType::Mine:
    case SkillType::Split:
    case SkillType::Petrify:
    case SkillType::BlackHole:
    case SkillType::Merge:
        return texts.GetString("Percent", write(100));
    default:
        return texts.GetString("Percent", write(1));
    }
}

std::string WithGrowth(const std::string& strength, const std::string& growth)
{
    return fmt::format("{}<color=#00FF00> (+{})</color>", strength, growth);
}

} // namespace

std::string SkillEffectText(int skillId, float strength, float growth)
{
    const auto skill = SkillOf(skillId);
    if (skill == SkillType::Necromancy) { // counts soldiers
        const std::string count = fmt::format("{}", std::nearbyint(strength));
        // Growth below half a soldier would round to 0 and read as no gain, so at least 1 is
        // shown: 4.4 with 0.3 gives 4 (+1).
        return growth > 0 ? WithGrowth(count, fmt::format("{}", std::max(1.0f, std::nearbyint(growth)))) : count;
    }
    const std::string now = WithUnit(skill, strength);
    return growth > 0 ? WithGrowth(now, WithUnit(skill, growth)) : now;
}

} // namespace Corvane
