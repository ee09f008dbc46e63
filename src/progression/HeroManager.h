#pragma once

#include <vector>

namespace Corvane
{

struct HeroBO
{
    int HeroID = 0;
    int EquipSlotIndex = 0;
};

// The player's heroes. There are none to be had yet.
class HeroManager
{
public:
    static std::vector<HeroBO> GetEquippedHeroes() { return {}; }
};

} // namespace Corvane
