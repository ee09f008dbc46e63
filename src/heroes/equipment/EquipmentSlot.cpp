/*
 * Looks up what belongs to a place for equipment in a fixed table. Slot 6 reads entry 5; 0 and 7
 * give null. Places 5 and 6 take the same kind, so a kind alone doesn't tell the place.
 */
#include "heroes/equipment/EquipmentSlot.h"

namespace Corvane
{

const EquipmentSlot* EquipmentSlot::Find(int slotNum)
{
    static constexpr EquipmentSlot Slots[Count] = {
        {1, SystemOpenId::HeroHelmet, 15, RedPointId::Cards_Hero_Helmet, "helmet"},
        {2, SystemOpenId::HeroNecklace, 20, RedPointId::Cards_Hero_Necklace, "necklace"},
        {3, SystemOpenId::HeroCloth, 10, RedPointId::Cards_Hero_Cloth, "armor"},
        {4, SystemOpenId::HeroRing, 25, RedPointId::Cards_Hero_Ring, "ring"},
        {5, SystemOpenId::HeroArmLeft, 30, RedPointId::Cards_Hero_ArmLeft, "weapon"},
        {5, SystemOpenId::HeroArmRight, 1, RedPointId::Cards_Hero_ArmRight, "weapon"},
    };
    return slotNum >= 1 && slotNum <= Count ? &Slots[slotNum - 1] : nullptr;
}

} // namespace Corvane
