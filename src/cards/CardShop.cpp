/*
 * Loads the card table and what the player owns of it, and hands both out. The getters call
 * InitializeCards first, so no caller has to care about the order. The owned cards are handed out
 * to be changed: draws add to them, upgrades take copies away, and the stored counts have to be
 * changed along with them.
 */
#include "cards/CardShop.h"

#include "badges/RedPointManager.h"
#include "boosts/Catalogue.h"
#include "cards/CardAttributeManager.h"
#include "cards/CardBuyManager.h"
#include "cards/CardUpgradeManager.h"
#include "datatables/ProgressionTables.h"
#include "engine/base/Log.h"
#include "state/CurrencyManager.h"
#include "state/PlayerRun.h"

namespace Corvane
{
namespace
{

PerPlayer<bool> s_IsInit;
PerPlayer<ByArrival<CardDO>> s_AllCards;
PerPlayer<ByArrival<CardBO>> s_BuyAllCards;
PerPlayer<CardsByColor> s_ByColor;

const Badge s_CardBadge{RedPointId::Cards_Cards, &CardShop::GetRedPointStatus4Cards, {Income::Diamonds}};

// None when the player doesn't have it.
std::optional<CardBO> ReadOwned(const CardDO& card)
{
    CurrencyManager& store = CurrencyManager::Instance();
    // What is left isn't stored but follows from the copies bought and used.
    const int bought = store.GetCardBuyCount(card.CardId), left = bought - store.GetCardUsedCount(card.CardId);
    CardBO owned(card);
    owned.BuyCount = bought;
    owned.RemainBuyCount = SoundCopiesLeft("card", card.CardId, bought, left);
    // When the number left had to be corrected, the used count is rewritten to match. With 5
    // bought, 7 used and 0 left after correction, 5 is saved as used.
    if (owned.RemainBuyCount != left)
        store.SaveCardUsedCount(card.CardId, std::max(bought, 0) - owned.RemainBuyCount);
    return bought > 0 ? std::optional(owned) : std::nullopt;
}

} // namespace

void CardShop::InitializeCards()
{
    // If the table can't be had yet, s_IsInit stays false and the next caller tries again.
    const auto* table = s_IsInit ? nullptr : CatalogueTable<DRCardHero>();
    if (!table)
        return;
    // Set before the work, since Calculate below asks for the owned cards and so comes back here.
    // Without it the loading would start over inside itself.
    s_IsInit = true;
    for (const DRCardHero& row : table->Rows()) {
        const auto card = CardDO::Read(row);
        if (!card) {
            engine::Log::Warning("The color name '{0}' is not a valid CardColor enum value.", row.Color);
            continue;
        }
        s_AllCards.Put(row.Id, *card);
        // The colour's number is the index, as in GetOwnedCards.
        s_ByColor[static_cast<size_t>(card->Color)].push_back(row.Id);
        if (const auto owned = ReadOwned(*card))
            s_BuyAllCards.Put(row.Id, *owned);
    }
    // Only now do the owned cards get their levels; ReadOwned leaves them unset. All cards have to
    // be in place, as the factors are taken over all of them.
    CardAttributeManager::Calculate();
}

const ByArrival<CardDO>& CardShop::GetAllCards()
{
    InitializeCards();
    return s_AllCards;
}

const CardDO* CardShop::GetCardDO(int id)
{
    return GetAllCards().Find(id);
}

ByArrival<CardBO>& CardShop::GetBuyAllCards()
{
    InitializeCards();
    return s_BuyAllCards;
}

int CardShop::GetCardCountByColor(CardColor color)
{
    return static_cast<int>(
        std::ranges::count_if(GetBuyAllCards(), [color](const auto& card) { return card.second.Color == color; }));
}

const CardsByColor& CardShop::GetCardsByColor()
{
    InitializeCards();
    return s_ByColor;
}

CardsBefore CardShop::GetOwnedCards()
{
    // Built anew on each call, so a draw can keep it unchanged while cards are added.
    CardsBefore owned;
    for (const auto& [id, card] : GetBuyAllCards()) {
        owned.Copies += card.BuyCount;
        owned.Owned[static_cast<size_t>(card.Color)].push_back(id);
    }
    return owned;
}

bool CardShop::GetRedPointStatus4Cards()
{
    if (!CurrencyManager::Instance().IsCardOpen())
        return false;
    // A card at level 1 needs 2 spare copies to light the badge, one at level 3 needs 4.
    return CardBuyManager::CanBuy(1) || std::ranges::any_of(GetBuyAllCards(), [](const auto& card) {
               return card.second.RemainBuyCount >= CardUpgradeManager::GetUpgradeCost(card.second.Level());
           });
}

} // namespace Corvane
