#pragma once

#include "boosts/CardAttribute.h"

#include <map>

namespace Corvane
{

// What all collections together are worth. Nothing can be collected yet, so every factor is 1 and every chance 0.
class TotalAttributeManager
{
public:
    // One value for each attribute.
    static std::map<CardAttribute, float> GetBoostsByCard()
    {
        std::map<CardAttribute, float> boosts;
        for (int i = 0; i < static_cast<int>(CardAttribute::Count); ++i) {
            const auto attribute = static_cast<CardAttribute>(i);
            boosts[attribute] = attribute <= CardAttribute::criticalDamage ? 1.0f : 0.0f;
        }
        return boosts;
    }
};

} // namespace Corvane
