/*
 * Declares the shop entry that trades a watched video for diamonds, building on ShopCommodity's
 * button and amount.
 */
#pragma once

#include "engine/scene/SceneObject.h"
#include "films/VideoOffer.h"
#include "shop/exchange/ShopCommodity.h"

namespace Corvane
{

// Diamonds for a film, three times a day.
class ShopVideo : public ShopCommodity
{
public:
    void Describe(engine::Fields& f) override;
    void OnEnabled() override;

protected:
    void Refresh() override;
    void Buy() override;

private:
    void GiveReward();

    engine::Ref<engine::SceneObject> m_LoadingObj, m_LoadedObj;
    engine::Ref<engine::Text> m_TiemsTxt;
    // Must be the reward that OnEnabled compares with, or watching would pay nothing.
    VideoOffer m_Offer{AdsManager::RewardType::ShopRewarded};
};

} // namespace Corvane
