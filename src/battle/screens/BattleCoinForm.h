#pragma once

#include "core/screens/UGuiForm.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "films/VideoOffer.h"
#include "guides/GuideArrow.h"

namespace Corvane
{

// Over the battlefield: the coins of this battle, an offer of food, and the speed.
class BattleCoinForm : public UGuiForm
{
public:
    void RequestAds(); // the food offer
    void ChangeSpeed();

    void Describe(engine::Fields& f) override;
    void OnOpen(const framework::UserData& userData) override;
    void OnClose(bool isShutdown, const framework::UserData& userData) override;

private:
    void IsShowCoinBar();
    void UpdateAdsStatus(bool isLoaded);
    void ClaimFirstFreeFood();
    void AdsSuccess(const std::string& rewardType);
    void PlayFoodRewardFlyEffect(int addNum);
    void HandleCoinUpgrade(double amount);
    engine::Routine ShowFirstFreeGuideWhenReady();
    void HideFirstFreeGuideArrow();
    void SetGameSpeed();

    engine::Ref<engine::SceneObject> coinBarObj, coinObj, foodObj, FreeObj, AdsIconObj, m_LoadingObj, m_LoadedObj,
        speedObj;
    engine::Ref<engine::Text> coinText, foodext, speedText;
    engine::Ref<engine::SceneObject> m_SpeedIsUp; // above the slowest
    std::vector<engine::Ref<engine::Image>> m_SpeedArrows;

    GuideArrowLoan guideArrow; // to the free food of a new player
    int foodAddNum = 0;
    bool isFirstFreeFoodAvailable = false; // the one free claim
    VideoOffer m_Offer{AdsManager::RewardType::BattleFoodRewarded};
};

} // namespace Corvane
