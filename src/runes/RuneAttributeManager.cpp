/*
 * Folds the open runes with a level above 0 into one set of boosts, kept in s_BoostsByRune.
 * Calculate starts from neutral values and lets Add merge rune after rune;
 * RefreshCalculateAttribute adds the event and the display of increases.
 */
#include "runes/RuneAttributeManager.h"

#include "runes/RuneShop.h"
#include "state/PlayerRun.h"

#include <array>

namespace Corvane
{
namespace
{

using enum CardAttribute;
constexpr std::array Announced = {damage,
                                  health,
                                  house,
                                  coin,
                                  food,
                                  adBoost,
                                  criticalDamage,
                                  criticalChance,
                                  blockChance,
                                  foodDropChance,
                                  doubleCoinsDropChance};

PerPlayer<Boosts> s_BoostsByRune;

float Add(float total, const RuneDO& rune, int level)
{
    const float none = rune.LevelUpgradeMap[0], first = rune.LevelUpgradeMap[1], now = rune.LevelUpgradeMap[level];
    if (none == 0 && first == 1)
        return now; // a switch
    if (none != 0)
        return total * now;
    return (total + 1) * (now + 1) - 1; // a chance
}

} // namespace

const Boosts& RuneAttributeManager::GetBoostsByRune()
{
    RuneShop::GetAllRuneBOs(); // levels count for something though nobody has looked at the tree yet
    return s_BoostsByRune;
}

void RuneAttributeManager::Calculate()
{
    // Multipliers start at 1 and the rest at 0, told apart by order alone: a multiplier placed
    // after criticalDamage in CardAttribute would start at 0, and its product would stay 0.
    for (int i = 0; i < static_cast<int>(CardAttribute::Count); ++i)
        s_BoostsByRune[static_cast<CardAttribute>(i)] = i <= static_cast<int>(criticalDamage) ? 1.0f : 0.0f;
    for (const auto& [id, rune] : RuneShop::GetAllRuneBOs())
        if (rune.IsOpen && rune.Level > 0)
            s_BoostsByRune[rune.Type] = Add(s_BoostsByRune[rune.Type], rune, rune.Level);
}

void RuneAttributeManager::RefreshCalculateAttribute()
{
    // This has to be a copy: a reference would change with Calculate, and no increase would be
    // left to show.
    const Boosts before = GetBoostsByRune();
    Calculate();
    OnRuneUpgradeOrResetSuccess.Raise();
    ShowIncreases(before, s_BoostsByRune, Announced, 2);
}

} // namespace Corvane
