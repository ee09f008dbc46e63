#pragma once

#include <string>

#include "engine/base/Event.h"

namespace Corvane
{

// Rewarded videos. This device offers none, so nothing that only waits for one is shown.
class AdsManager
{
public:
    enum class RewardType
    {
        None,
        DoubleCoinRewarded,
        BattleFoodRewarded,
    };

    static inline engine::Event<const std::string&> ActRewardedAdsSuc; // the name of the reward
    static inline engine::Event<bool> ActRewardedAdsLoaded;

    static bool IsAvailable() { return false; }
    static inline bool m_AdLoadedStatus = false;

    static void LoadAd() {}
    static void ShowVideoAd(RewardType, bool /*useAdsCard*/) {}
};

} // namespace Corvane
