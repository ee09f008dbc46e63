#pragma once

#include "boosts/CollectionRules.h"

namespace Corvane
{

// How the boosts of one attribute come together; 0 stands for a collection that doesn't raise it. Runes below 1 are
// chances and switches, and count alone.
inline float TotalBoost(float cards, float skills, float runes, float equipment, int coinFactor = 1)
{
    float total = cards > 0 ? cards : 1;
    if (skills > 0)
        total *= skills;
    total = runes >= 1 ? total * runes : runes;
    if (equipment > 0)
        total *= equipment;
    return RoundBoost(total * static_cast<float>(coinFactor), 3);
}

} // namespace Corvane
