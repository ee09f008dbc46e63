/*
 * Keeps the medal count and tells what it unlocks. CountOffer and AddMedalNum turn a taken offer
 * into medals, whose number comes from the offer's row. Claims are read from CurrencyManager by
 * tier number, and the badge, the menu entry and the tiers draw on these answers.
 */
#include "shop/medals/PayMoreManager.h"

#include "badges/RedPointManager.h"
#include "rewards/PackRewards.h"
#include "shop/FindOffer.h"
#include "state/CurrencyManager.h"
#include "state/Deeds.h"

namespace Corvane
{
namespace
{

const Badge s_PayMoreBadge{RedPointId::PayMore, &PayMoreManager::GetRedPointStatus};

} // namespace

void PayMoreManager::CountOffer(Shop offer, engine::SceneObject& button)
{
    Deeds::Tell(Deed::OfferTaken);
    AddMedalNum(FindOffer(offer)->ProductId, button);
}

void PayMoreManager::AddMedalNum(const std::string& productId, engine::SceneObject& button)
{
    const DRShop* offer = FindOffer(productId);
    if (!offer)
        return;
    // Medals must grow first: the badge check and the event's listeners read it.
    Medals += offer->PayMoreMedal;
    RedPointManager::Refresh(RedPointId::PayMore);
    OnPayMoreMedalNumUpgrade.Raise();
    PackRewards::Fly(button, offer->PayMoreMedal, FlyType::PayMoreMedalUi);
}

int PayMoreManager::GetMedalNumByShopId(Shop offer)
{
    const DRShop* row = FindOffer(offer);
    return row ? row->PayMoreMedal : 0;
}

bool PayMoreManager::IsPayMoreOpen()
{
    return Medals > 0 || CurrencyManager::Instance().IsCommonOpen(SystemOpenId::PayMore);
}

bool PayMoreManager::GetRedPointStatus()
{
    if (!IsPayMoreOpen())
        return false;
    // With 250 medals and tier 1 claimed, tier 2 at 200 turns the red point on.
    for (int tier = 1; const int needed : Thresholds)
        if (!IsClaimed(tier++) && Medals >= needed)
            return true;
    return false;
}

bool PayMoreManager::HasAllRewardGet()
{
    for (int tier = 1; tier <= static_cast<int>(std::size(Thresholds)); ++tier)
        if (!IsClaimed(tier))
            return false;
    return true;
}

bool PayMoreManager::IsClaimed(int tier)
{
    const auto items = CurrencyManager::Instance().GetPayMoreItems();
    const auto item = std::ranges::find(items, tier, &PayMoreItemDO::id);
    // A tier without a record counts as unclaimed.
    return item != items.end() && item->getReward;
}

} // namespace Corvane
