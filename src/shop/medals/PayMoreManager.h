#pragma once

#include "engine/base/Event.h"
#include "shop/Shop.h"
#include "state/SavedValue.h"

namespace engine
{
class SceneObject;
}

namespace Corvane
{

// Every offer that is taken adds medals for life. At some counts they can be exchanged for rewards.
class PayMoreManager
{
public:
    static constexpr int Thresholds[] = {100, 200, 500, 1000, 2000, 3000, 5000}; // of the tiers from 1 on

    static inline engine::Event<> OnPayMoreMedalNumUpgrade;
    static inline SavedValue<int> Medals{"payMoreMedalKey"};

    static void CountOffer(Shop offer, engine::SceneObject& button);                    // taken: for quests and medals
    static void AddMedalNum(const std::string& productId, engine::SceneObject& button); // after the offer's own content
    static int GetMedalNumByShopId(Shop offer);

    static bool IsPayMoreOpen();
    static bool GetRedPointStatus(); // a tier waits
    static bool HasAllRewardGet();
    static bool IsClaimed(int tier);
};

} // namespace Corvane
