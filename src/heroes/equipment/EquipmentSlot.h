#pragma once

#include "badges/RedPointId.h"
#include "state/SystemOpenId.h"

namespace Corvane
{

// One of the six places of a hero for equipment.
struct EquipmentSlot
{
    int Kind; // the hundreds of the items that fit
    SystemOpenId Gate;
    int KingLevel; // at which it opens, as shown
    RedPointId Badge;
    const char* Icon; // while it is empty

    static constexpr int Count = 6;
    static const EquipmentSlot* Find(int slotNum); // from 1 on, or none
};

} // namespace Corvane
