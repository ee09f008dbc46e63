#pragma once

#include "boosts/AttributeChange.h"

namespace Corvane
{

// What all collections together are worth.
class TotalAttributeManager
{
public:
    // One value for each attribute. Each collection counts only after it has changed, so this may be asked at every
    // hit.
    static Boosts GetBoostsByCard();
};

} // namespace Corvane
