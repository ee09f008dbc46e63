#pragma once

#include "films/AdsCardManager.h"
#include "films/AdsManager.h"

#include <memory>
#include <utility>

namespace Corvane
{

// A button that gives something for a film, or for the card that stands for one. Its screen calls Renew when it opens
// and at each AdsManager::ActRewardedAdsLoaded, and gives the reward at ActRewardedAdsSuc.
class VideoOffer
{
public:
    explicit VideoOffer(AdsManager::RewardType reward) : m_Reward(reward) {}

    void Take()
    {
        // The question may outlive the screen, so nothing here refers to it.
        const auto watch = [reward = m_Reward, mayAsk = m_MayAsk] { Watch(reward, *mayAsk); };
        if (!AdsCardManager::UseAdsCard([reward = m_Reward] { AdsManager::Instance().ShowVideoAd(reward, true); },
                                        watch))
            watch();
    }

    // Only for a film.
    void Watch() { Watch(m_Reward, *m_MayAsk); }

    // There is news of a film, so the next press may ask for one again.
    void Renew() { *m_MayAsk = true; }

private:
    static void Watch(AdsManager::RewardType reward, bool& mayAsk)
    {
        AdsManager& ads = AdsManager::Instance();
        if (ads.AdLoadedStatus())
            ads.ShowVideoAd(reward, false);
        else if (std::exchange(mayAsk, false))
            ads.LoadAd();
    }

    const AdsManager::RewardType m_Reward;
    const std::shared_ptr<bool> m_MayAsk = std::make_shared<bool>(true);
};

} // namespace Corvane
