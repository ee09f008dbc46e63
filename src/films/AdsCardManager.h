#pragma once

#include <functional>

namespace Corvane
{

// Cards that stand for a watched film.
class AdsCardManager
{
public:
    // Asks whether to spend a card: that pays at once, and refusing it shows the film; a cross does neither. Answers
    // false, and asks nothing, when there is no card.
    static bool UseAdsCard(std::function<void()> onReward, std::function<void()> onShowAd);

    // The question closes unanswered, also one that is still on its way.
    static void Withdraw();
};

} // namespace Corvane
