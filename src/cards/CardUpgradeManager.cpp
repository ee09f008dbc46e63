/*
 * Raises one card by one level and pays with its spare copies, in memory and in the store alike.
 */
#include "cards/CardUpgradeManager.h"

#include "cards/CardShop.h"
#include "engine/base/Log.h"
#include "framework/settings/SettingComponent.h"
#include "state/CurrencyManager.h"
#include "state/Deeds.h"

namespace Corvane
{

bool CardUpgradeManager::UpgradeCardById(int id)
{
    CardBO* card = CardShop::GetBuyAllCards().Find(id);
    if (!card) {
        engine::Log::Info("Card with the given ID does not exist.");
        return false;
    }
    // The cost has to be read before the level rises. At level 2 with 4 spare copies it is 3: the
    // card reaches level 3 and keeps 1.
    const int cost = GetUpgradeCost(card->Level());
    if (card->RemainBuyCount < cost) {
        engine::Log::Info("Not enough cards to upgrade.RemainBuyCount:{0}", card->RemainBuyCount);
        return false;
    }
    const framework::HoldSaves together;
    Deeds::Tell(Deed::CardRaised);
    card->SetLevel(card->Level() + 1);
    card->RemainBuyCount -= cost;
    // Calculate derives the level from this count, so without it the card would fall back.
    CurrencyManager::Instance().AddCardUsedCount(id, cost);
    return true;
}

} // namespace Corvane
