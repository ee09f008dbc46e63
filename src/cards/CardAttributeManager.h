#pragma once

#include "boosts/AttributeChange.h"
#include "engine/base/Event.h"

namespace Corvane
{

// What the player's cards are worth together.
class CardAttributeManager
{
public:
    static inline engine::Event<> OnCardBuyOrUpgradeSuccess;

    static const Boosts& GetBoostsByCard();
    static Boosts GetBoostsByCardLevel(int cardId, int level); // what one card would be worth

    // After each change: counts anew, and shows the player what has risen.
    static void refreshCalculateAttribute();
    static void Calculate(); // without telling anybody
};

} // namespace Corvane
