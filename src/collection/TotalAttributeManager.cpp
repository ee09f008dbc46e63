/*
 * Merges the boosts of cards, skills, runes and hero equipment into one map. The runes lead: their
 * keys decide which attributes the result has, and the other three are looked up for each of them.
 * Where one of these has no entry it gives 0, which TotalBoost takes as no change.
 */
#include "collection/TotalAttributeManager.h"

#include "cards/CardAttributeManager.h"
#include "collection/TotalBoosts.h"
#include "heroes/equipment/HeroEquipmentAttributeManager.h"
#include "runes/RuneAttributeManager.h"
#include "skills/SkillAttributeManager.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

Boosts TotalAttributeManager::GetBoostsByCard()
{
    const Boosts& cards = CardAttributeManager::GetBoostsByCard();
    const Boosts& skills = SkillAttributeManager::GetBoostsBySkill();
    const Boosts& equipment = HeroEquipmentAttributeManager::GetBoostsByHeroEquipment();
    const auto of = [](const Boosts& boosts, CardAttribute attribute) {
        const auto boost = boosts.find(attribute);
        return boost == boosts.end() ? 0 : boost->second;
    };
    Boosts totals;
    for (const auto& [attribute, runes] : RuneAttributeManager::GetBoostsByRune()) {
        // The hour of double coins ends without telling anybody.
        const int coinFactor =
            attribute == CardAttribute::coin ? CurrencyManager::Instance().GetBattleCoinMultiply() : 1;
        // The keys arrive in ascending order, so each belongs at the end, and the hint spares a
        // search.
        totals.emplace_hint(
            totals.end(), attribute,
            TotalBoost(of(cards, attribute), of(skills, attribute), runes, of(equipment, attribute), coinFactor));
    }
    return totals;
}

} // namespace Corvane
