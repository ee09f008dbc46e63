#pragma once

#include "boosts/CardAttribute.h"

#include <string>

namespace Corvane
{

// How the player reads boosts: "×1.25", and chances as "12.5%".
std::string BoostText(CardAttribute attribute, float boost);
std::string IncreaseText(double share); // "+0.3%"
std::string PercentText(double share);

// What an attribute has when nothing raises it.
constexpr float NeutralBoost(CardAttribute attribute)
{
    return attribute <= CardAttribute::criticalDamage ? 1 : 0;
}

} // namespace Corvane
