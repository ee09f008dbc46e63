#pragma once

#include "boosts/HeroAttribute.h"
#include "engine/base/Event.h"

#include <map>

namespace Corvane
{

struct HeroEquipmentBO;

// What heroes wear, each piece in one of six slots.
class HeroEquipmentManager
{
public:
    static inline engine::Event<> OnEquipmentEquipSuccess, OnEquipmentUnequipSuccess, OnEquipmentUpgradeSuccess;

    // Copies of a piece come to the player. The first one makes it his own.
    static void HandleNewHeroEquipment(int equipmentId, int count);
    static void GetHeroEquipmentFree(int equipmentId, int count) { HandleNewHeroEquipment(equipmentId, count); }
    static void BuyHeroEquipment4GM(int equipmentId, int count) { HandleNewHeroEquipment(equipmentId, count); }
    static bool UpgradeHeroEquipment(int equipmentId); // one level, if its copies suffice

    // Puts a piece on a hero, in place of what he wears there; whoever wore it before goes without. Screens have
    // checked that hero and slot are open.
    static void EquipHeroEquipment(int heroId, int slotNum, int equipmentId);
    static void UnequipHeroEquipment(int equipmentId);
    static std::map<int, const HeroEquipmentBO*> GetEquipHeroEquipmentByHero(int heroId); // by slot

    // What a hero gets from all that he wears. Sums by attribute; those that nothing improves are missing.
    static std::map<HeroAttribute, double> GetHeroEquipmentAttributeBoosts(int heroId);

    static bool CheckEquipmentIdAndSlotNum(int slotNum, int equipmentId); // whether it fits
    static bool HasAny(int slotNum);                                      // that fits there
    static bool HasUnworn(int slotNum);                                   // something that fits and that no hero wears
    static int AwaitedSlot(int equipmentId); // the first that will take it; 0 when one is open already
    static bool IsEquipmentOpen(int slotNum);
    static int EquipmentOpenKingLv(int slotNum); // as shown on a locked slot
};

} // namespace Corvane
