#include "boosts/AttributeChange.h"

#include "boosts/CollectionRules.h"
#include "core/screens/UIExtension.h"
#include "state/CurrencyManager.h"
#include "state/PlayerRun.h"

#include <utility>

namespace Corvane
{
namespace
{

Boosts s_Untold;
const auto s_ForgetWithPlayer = PlayerRun::AtEnd([] { s_Untold.clear(); });

} // namespace

void ShowIncreases(const Boosts& before, const Boosts& now, std::span<const CardAttribute> attributes, int decimals)
{
    bool hasRisen = false;
    for (const CardAttribute attribute : attributes) {
        const auto former = before.find(attribute);
        const float total = now.at(attribute);
        const float increase = RoundBoost(former == before.end() ? total : total - former->second, decimals);
        if (increase <= 0)
            continue;
        s_Untold[attribute] += increase;
        hasRisen = true;
    }
    if (!hasRisen)
        return;
    UIExtension::OpenUIForm(UIFormId::AttributeChangingForm); // one that is open already tells this too
    CurrencyManager::Instance().AttriuteUpgrade();
}

Boosts TakeIncreases()
{
    return std::exchange(s_Untold, {});
}

bool AreIncreasesUntold()
{
    return !s_Untold.empty();
}

} // namespace Corvane
