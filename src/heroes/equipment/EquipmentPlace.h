#pragma once

namespace Corvane
{

// Where equipment is looked at: the equipment screens are opened with it.
struct EquipmentPlace
{
    int heroId = 0; // none when it is nobody's turn to wear it
    int slotNum = 0;
    int equipmentId = 0; // a single piece
};

} // namespace Corvane
