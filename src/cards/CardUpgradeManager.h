#pragma once

#include "boosts/CollectionRules.h"

namespace Corvane
{

// The levels of cards. There is no highest one.
class CardUpgradeManager
{
public:
    // Copies from this level to the next one.
    static constexpr int GetUpgradeCost(int level) { return level == 1 ? 2 : level == 2 ? 3 : 4; }
    static constexpr int GetCurrentLevel(int spent) { return LevelOfSpentCopies(spent, 1, GetUpgradeCost); }

    // One level for some of the player's copies, if they suffice. The boosts follow with
    // CardAttributeManager::refreshCalculateAttribute.
    static bool UpgradeCardById(int id);
};

} // namespace Corvane
