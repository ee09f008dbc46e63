/*
 * Turns boosts into text for the player. Attributes whose neutral value is above 0 are read as
 * factors, the others as percentages.
 */
#include "boosts/BoostText.h"

#include "boosts/CollectionRules.h"
#include "core/GameEntry.h"
#include "core/NumberUtility.h"

#include <fmt/format.h>

namespace Corvane
{

std::string BoostText(CardAttribute attribute, float boost)
{
    return NeutralBoost(attribute) > 0 ? "×" + NumberUtility::SimplifyAndRoundNumber(boost) : PercentText(boost);
}

std::string IncreaseText(double share)
{
    return "+" + GameEntry::Localization->GetString("Percent", NumberUtility::SimplifyAndRoundNumber(share * 100));
}

std::string PercentText(double share)
{
    // Rounds to two decimals, and the g format drops trailing zeros: 0.125 becomes 12.5, not
    // 12.50.
    return GameEntry::Localization->GetString("Percent",
                                              fmt::format("{:.7g}", RoundBoost(static_cast<float>(share) * 100.0f, 2)));
}

} // namespace Corvane
