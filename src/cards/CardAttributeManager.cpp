/*
 * Works out the factor by which all owned cards together raise each attribute. Calculate first
 * takes the levels from the used copies and then multiplies the boosts; the result is kept for
 * each player until the next change. Whoever draws or raises cards has to call
 * refreshCalculateAttribute afterwards, or the old factors stay.
 */
#include "cards/CardAttributeManager.h"

#include "boosts/CollectionRules.h"
#include "cards/CardShop.h"
#include "cards/CardUpgradeManager.h"
#include "state/CurrencyManager.h"
#include "state/PlayerRun.h"

namespace Corvane
{
namespace
{

PerPlayer<Boosts> s_BoostsByCard;

} // namespace

const Boosts& CardAttributeManager::GetBoostsByCard()
{
    // The first call loads the cards and ends with Calculate, so the factors are there before they
    // are read.
    CardShop::InitializeCards();
    return s_BoostsByCard;
}

Boosts CardAttributeManager::GetBoostsByCardLevel(int cardId, int level)
{
    Boosts boosts;
    if (const CardDO* card = CardShop::GetCardDO(cardId))
        for (const CardAttribute attribute : CardBoosts)
            boosts[attribute] = card->BoostAt(attribute, level);
    return boosts;
}

void CardAttributeManager::Calculate()
{
    ByArrival<CardBO>& cards = CardShop::GetBuyAllCards();
    for (auto& [id, card] : cards)
        card.SetLevel(CardUpgradeManager::GetCurrentLevel(CurrencyManager::Instance().GetCardUsedCount(id)));
    for (const CardAttribute attribute : CardBoosts) {
        // With no cards the factor stays 1.
        float total = 1;
        for (const auto& [id, card] : cards)
            total = MultiplyBoost(total, card.BoostAt(attribute, card.Level()));
        s_BoostsByCard[attribute] = RoundBoost(total, 2);
    }
}

void CardAttributeManager::refreshCalculateAttribute()
{
    // This has to be a copy: Calculate overwrites the very map that GetBoostsByCard refers to, and
    // nothing would seem to have risen.
    const Boosts before = GetBoostsByCard();
    Calculate();
    OnCardBuyOrUpgradeSuccess.Raise();
    ShowIncreases(before, s_BoostsByCard, CardBoosts, 2);
}

} // namespace Corvane
