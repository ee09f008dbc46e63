#pragma once

#include "boosts/AttributeChange.h"
#include "engine/base/Event.h"
#include "heroes/equipment/EquipmentRules.h"

namespace Corvane
{

// What all equipment of the player is worth together, worn or not.
class HeroEquipmentAttributeManager
{
public:
    static inline engine::Event<> OnEquipmentUpgradeSuccess; // after each count

    static constexpr int GetUpgradeCost(int level) { return EquipmentUpgradeCost(level); }

    static const Boosts& GetBoostsByHeroEquipment();
    static float CalculateEquipmentAttributes(int equipmentId, int level); // of one owned piece

    // After each change: counts anew, and shows the player what has risen.
    static void refreshCalculateAttribute();
};

} // namespace Corvane
