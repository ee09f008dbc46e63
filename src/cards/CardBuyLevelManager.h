#pragma once

#include "boosts/CardDraw.h"

namespace Corvane
{

// The draw level, which the number of paid draws raises. The better it is, the rarer the cards.
class CardBuyLevelManager
{
public:
    static constexpr int LastLevel = 20;

    static constexpr int DrawsOfLevel(int level) { return 5 * level; } // from it to the next one
    static constexpr int GetBuyLevel(int paidDraws)
    {
        int level = 1;
        for (; level < LastLevel && paidDraws >= DrawsOfLevel(level); ++level)
            paidDraws -= DrawsOfLevel(level);
        return level;
    }
    static constexpr int DrawsWithinLevel(int paidDraws) // goes on growing at the last level
    {
        const int level = GetBuyLevel(paidDraws);
        return paidDraws - 5 * level * (level - 1) / 2;
    }

    // The player's own
    static int GetTotalBuyCount();
    static int GetBuyLevel() { return GetBuyLevel(GetTotalBuyCount()); }
    static int GetUpgradeCost() { return DrawsOfLevel(GetBuyLevel()); }
    static int CalculateCurrentBuyLevelCount() { return DrawsWithinLevel(GetTotalBuyCount()); }

    static CardBuyLevel GetCardBuyLevel(int level); // 0 for the player's own
};

} // namespace Corvane
