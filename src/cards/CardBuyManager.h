#pragma once

#include "cards/CardBO.h"

#include <vector>

namespace Corvane
{

// How cards come to the player. A batch is saved as a whole, its price included, or not at all.
class CardBuyManager
{
public:
    static constexpr int buy1 = 100, buy10 = 950; // diamonds
    static constexpr int PriceOf(int count) { return count == 1 ? buy1 : buy10; }
    static bool CanBuy(int count);

    // The owned cards that were drawn, a card once for each copy. Id 0 leaves the choice to chance.
    using Drawn = std::vector<const CardBO*>;
    static Drawn BuyCard(int cardId, int count);         // none without the diamonds
    static Drawn GetFreeCardById(int cardId, int count); // doesn't raise the draw level
    static Drawn BuyCard4GM(int cardId, int count);      // raises it without a price

    static void SetCardFirstGetStatus(int cardId); // the player has looked at it

private:
    static Drawn HandleNewCard(int cardId, int count, bool isPaid);
};

} // namespace Corvane
