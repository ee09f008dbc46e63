/*
 * Gives cards to the player, for diamonds or for free. All ways end in HandleNewCard, which
 * chooses the cards, books each copy both on the owned card and in the store, and then has the
 * boosts counted anew. BuyCard takes the diamonds only after cards have come.
 */
#include "cards/CardBuyManager.h"

#include "cards/CardAttributeManager.h"
#include "cards/CardBuyLevelManager.h"
#include "cards/CardShop.h"
#include "core/reports/SysEventLogger.h"
#include "engine/base/Log.h"
#include "framework/settings/SettingComponent.h"
#include "state/CurrencyManager.h"

#include <set>

namespace Corvane
{

bool CardBuyManager::CanBuy(int count)
{
    return CurrencyManager::Instance().GetDiamonds() >= PriceOf(count);
}

CardBuyManager::Drawn CardBuyManager::BuyCard(int cardId, int count)
{
    if (!CanBuy(count))
        return {};
    // HandleNewCard holds the saves as well, but only until it returns. This outer hold keeps the
    // price in the same save as the cards.
    const framework::HoldSaves together;
    const Drawn drawn = HandleNewCard(cardId, count, true);
    // An unknown id or an empty catalogue costs nothing.
    if (drawn.empty())
        return drawn;
    CurrencyManager::Instance().AddDiamonds(-PriceOf(count), true);
    SysEventLogger::LogEvent({.Function = SysLogEnum::FunctionNameFirst::Card,
                              .Action = SysLogEnum::ActionType::Buy,
                              .ActionObject = SysLogEnum::ActionObject::Card,
                              .ActionObjectId = count,
                              .ConsumeType = SysLogEnum::ConsumeType::Diamond,
                              .Quantity = PriceOf(count)});
    return drawn;
}

CardBuyManager::Drawn CardBuyManager::GetFreeCardById(int cardId, int count)
{
    return HandleNewCard(cardId, count, false);
}

CardBuyManager::Drawn CardBuyManager::BuyCard4GM(int cardId, int count)
{
    return HandleNewCard(cardId, count, true);
}

void CardBuyManager::SetCardFirstGetStatus(int cardId)
{
    if (CardBO* card = CardShop::GetBuyAllCards().Find(cardId))
        card->FirstGet = false;
}

CardBuyManager::Drawn CardBuyManager::HandleNewCard(int cardId, int count, bool isPaid)
{
    const ByArrival<CardDO>& catalogue = CardShop::GetAllCards();
    if (catalogue.empty() || (cardId != 0 && !catalogue.contains(cardId))) {
        engine::Log::Warning("There is no card {0} to be had.", cardId);
        return {};
    }
    const framework::HoldSaves together;
    CurrencyManager& store = CurrencyManager::Instance();
    // What the player owns and the odds are read once, before the loop, so the whole batch is
    // drawn on the same terms. With 4 paid draws behind him, all ten cards come with the odds of
    // level 1, though he ends with 14 draws and level 2.
    const CardsBefore before = CardShop::GetOwnedCards();
    const CardBuyLevel odds = CardBuyLevelManager::GetCardBuyLevel(0);

    Drawn drawn;
    std::set<int> isNew;
    for (int i = 0; i < count; ++i) {
        const int id = cardId != 0 ? cardId : DrawCard(CardShop::GetCardsByColor(), before, odds, GameDice());
        CardBO* card = CardShop::GetBuyAllCards().Find(id);
        if (!card) {
            // The catalogue has the card: a given id was checked above, and drawn ones come from
            // the lists filled along with it.
            card = &CardShop::GetBuyAllCards().Put(id, CardBO(*catalogue.Find(id)));
            isNew.insert(id);
        }
        ++card->BuyCount;
        ++card->RemainBuyCount;
        // A new card that comes twice in one batch stays new, which a look at the owned cards
        // alone would miss. One owned before loses the mark with its next copy.
        card->FirstGet = isNew.contains(id);
        drawn.push_back(card);
        // Only paid copies go to the paid count, which the draw level is reckoned from.
        if (isPaid)
            store.AddCardBuyCount(id, 1);
        else
            store.AddCardFreeCount(id, 1);
    }
    // Once for the whole batch, so that the player sees the rise as one.
    CardAttributeManager::refreshCalculateAttribute();
    return drawn;
}

} // namespace Corvane
