/*
 * Compares boosts before and after a change and adds up what has risen in s_Untold. ShowIncreases
 * fills it and opens the screen, and TakeIncreases hands the sum over and empties it, so each rise
 * is told once.
 */
#include "boosts/AttributeChange.h"

#include "boosts/BoostText.h"
#include "boosts/CollectionRules.h"
#include "core/screens/UIExtension.h"
#include "state/CurrencyManager.h"
#include "state/PlayerRun.h"

#include <utility>

namespace Corvane
{
namespace
{

PerPlayer<Boosts> s_Untold;

} // namespace

void ShowIncreases(const Boosts& before, const Boosts& now, std::span<const CardAttribute> attributes, int decimals)
{
    bool hasRisen = false;
    for (const CardAttribute attribute : attributes) {
        const auto known = before.find(attribute);
        const float neutral = NeutralBoost(attribute), former = known == before.end() ? neutral : known->second,
                    total = now.at(attribute);
        // Differences that round to zero at the shown decimals are dropped, and so are losses.
        if (RoundBoost(total - former, decimals) <= 0)
            continue;
        float& growth = s_Untold[attribute];
        // A factor's growth compounds: 0.5 untold, then a rise from 1.5 to 1.8, gives 1.5 * 1.8 /
        // 1.5 - 1 = 0.8.
        growth = neutral > 0 ? (1 + growth) * total / former - 1 : growth + total - former;
        hasRisen = true;
    }
    if (!hasRisen)
        return;
    UIExtension::OpenUIForm(UIFormId::AttributeChangingForm); // one that is open already tells this too
    CurrencyManager::Instance().AttriuteUpgrade();
}

Boosts TakeIncreases()
{
    return std::exchange<Boosts>(s_Untold, {});
}

bool AreIncreasesUntold()
{
    return !s_Untold.empty();
}

} // namespace Corvane
