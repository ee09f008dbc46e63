#pragma once

#include "shop/films/AdsCardManager.h"
#include "shop/films/AdsManager.h"

#include <utility>

namespace Corvane
{

// A button that gives something for a video, or for the card that stands for one.
class VideoOffer
{
public:
    explicit VideoOffer(AdsManager::RewardType reward) : m_Reward(reward) {}

    void Take()
    {
        const auto useCard = [reward = m_Reward] { AdsManager::ShowVideoAd(reward, true); };
        if (!AdsCardManager::UseAdsCard(useCard, [this] { Watch(); }))
            Watch();
    }

    // There is news of a video, so the next press may ask for one again.
    void Renew() { m_MayAsk = true; }

private:
    void Watch()
    {
        if (AdsManager::m_AdLoadedStatus)
            AdsManager::ShowVideoAd(m_Reward, false);
        else if (std::exchange(m_MayAsk, false))
            AdsManager::LoadAd();
    }

    const AdsManager::RewardType m_Reward;
    bool m_MayAsk = true;
};

} // namespace Corvane
