#pragma once

#include "boosts/AttributeChange.h"
#include "engine/base/Event.h"

namespace Corvane
{

// What the player's runes are worth together: all attributes, with their neutral value when no rune raises them.
class RuneAttributeManager
{
public:
    static inline engine::Event<> OnRuneUpgradeOrResetSuccess;

    static const Boosts& GetBoostsByRune();

    // After each change: counts anew, and shows the player what has risen.
    static void RefreshCalculateAttribute();
    static void Calculate(); // without telling anybody
};

} // namespace Corvane
