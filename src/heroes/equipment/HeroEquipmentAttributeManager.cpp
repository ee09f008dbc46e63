/*
 * Multiplies the boosts of all owned equipment into one total for each card attribute and keeps
 * the result. GetBoostsByHeroEquipment counts on first use, while refreshCalculateAttribute must
 * be called after each change, because nothing else renews totals that exist.
 */
#include "heroes/equipment/HeroEquipmentAttributeManager.h"

#include "boosts/CardAttributeExtensions.h"
#include "datatables/ProgressionTables.h"
#include "heroes/equipment/HeroEquipmentShop.h"
#include "state/PlayerRun.h"

#include <array>

namespace Corvane
{
namespace
{

constexpr std::array Raised = {CardAttribute::damage, CardAttribute::health, CardAttribute::house};

PerPlayer<Boosts> s_BoostsByHeroEquipments; // empty until somebody asks

void Calculate()
{
    // The totals are factors, so they start at 1, and a player without equipment gets no change.
    Boosts totals = {{CardAttribute::damage, 1.0f}, {CardAttribute::health, 1.0f}, {CardAttribute::house, 1.0f}};
    for (const auto& [id, item] : HeroEquipmentShop::GetBuyAllEquipments()) {
        const auto* row = HeroEquipmentShop::GetHeroEquipmentConfig(id);
        const auto attribute = CardAttributeExtensions::GetCardAttributeFromString(row->CardAttrubute);
        // A piece whose attribute is unknown, or is not one of the three above, adds nothing.
        if (const auto total = attribute ? totals.find(*attribute) : totals.end(); total != totals.end())
            total->second = MultiplyBoost(total->second, EquipmentBoost(item.Quality(), item.Level));
    }
    for (auto& [attribute, total] : totals)
        total = RoundBoost(total, 3);
    totals[CardAttribute::coin] = totals[CardAttribute::food] = 1;
    s_BoostsByHeroEquipments = totals;
}

} // namespace

const Boosts& HeroEquipmentAttributeManager::GetBoostsByHeroEquipment()
{
    // While no equipment is known the totals stay empty, so a later call tries again.
    if (s_BoostsByHeroEquipments.empty() && !HeroEquipmentShop::GetAllEquipments().empty())
        Calculate();
    return s_BoostsByHeroEquipments;
}

// The level comes from the caller, not from the piece, so a level not yet reached can be asked
// for. A piece that is not owned gives 0.
float HeroEquipmentAttributeManager::CalculateEquipmentAttributes(int equipmentId, int level)
{
    const HeroEquipmentBO* item = HeroEquipmentShop::GetHeroEquipmentBO(equipmentId);
    return item ? EquipmentBoost(item->Quality(), level) : 0;
}

void HeroEquipmentAttributeManager::refreshCalculateAttribute()
{
    // Calculate overwrites the totals, so the old ones are copied first for the comparison.
    const Boosts before = s_BoostsByHeroEquipments;
    Calculate();
    OnEquipmentUpgradeSuccess.Raise();
    ShowIncreases(before, s_BoostsByHeroEquipments, Raised, 3);
}

} // namespace Corvane
