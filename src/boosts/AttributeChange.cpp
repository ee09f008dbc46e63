#include "boosts/AttributeChange.h"

#include "boosts/CollectionRules.h"
#include "core/screens/UIExtension.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

void ShowIncreases(const Boosts& before, const Boosts& now, std::span<const CardAttribute> attributes, int decimals)
{
    AttributeChanges changes;
    for (const CardAttribute attribute : attributes) {
        const auto former = before.find(attribute);
        const float total = now.at(attribute);
        const float increase = RoundBoost(former == before.end() ? total : total - former->second, decimals);
        if (increase > 0)
            changes[attribute] = {total, increase};
    }
    if (changes.empty())
        return;
    UIExtension::OpenUIForm(UIFormId::AttributeChangingForm, changes);
    CurrencyManager::Instance().AttriuteUpgrade();
}

} // namespace Corvane
