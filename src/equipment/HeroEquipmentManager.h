#pragma once

#include "equipment/HeroAttribute.h"

#include <map>

namespace Corvane
{

// What heroes wear. There is no equipment to be had yet.
class HeroEquipmentManager
{
public:
    // Sums by attribute; those that nothing improves are missing.
    static std::map<HeroAttribute, double> GetHeroEquipmentAttributeBoosts(int /*heroId*/) { return {}; }
};

} // namespace Corvane
