#pragma once

#include "boosts/AttributeChange.h"
#include "boosts/HeroBoostsForm.h"

#include <array>
#include <string>

namespace Corvane
{

// What the screen CardAttributeAllForm is opened with: the boosts of one collection.
struct CollectionBoosts
{
    std::string Title; // text key
    Boosts Values;
    std::array<HeroBoosts, 3> HeroSlots{}; // of the heroes' equipment only; none for a slot without a hero
};

} // namespace Corvane
