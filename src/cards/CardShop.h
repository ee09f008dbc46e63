#pragma once

#include "boosts/ByArrival.h"
#include "boosts/CardDraw.h"
#include "cards/CardBO.h"

namespace Corvane
{

// All cards, and those that the player owns.
class CardShop
{
public:
    static void InitializeCards(); // once a run and player, whoever asks first

    static const ByArrival<CardDO>& GetAllCards();
    static const CardDO* GetCardDO(int id); // none for an unknown one
    static ByArrival<CardBO>& GetBuyAllCards();
    static int GetCardCountByColor(CardColor color); // of the owned ones

    static const CardsByColor& GetCardsByColor();
    static CardsBefore GetOwnedCards(); // as draws see them

    static bool GetRedPointStatus4Cards(); // a card can be drawn or raised
};

} // namespace Corvane
