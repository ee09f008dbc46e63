#pragma once

#include <functional>

namespace Corvane
{

// Cards that stand for a watched video. Nobody owns one yet.
class AdsCardManager
{
public:
    // Asks whether to spend a card. False when there is none to ask about.
    static bool UseAdsCard(const std::function<void()>& /*onReward*/, const std::function<void()>& /*onShowAd*/)
    {
        return false;
    }
};

} // namespace Corvane
