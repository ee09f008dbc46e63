#pragma once

#include "core/screens/UGuiForm.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "films/VideoOffer.h"

#include <string>
#include <vector>

namespace Corvane
{

// The wheel of fortune. It turns to the segment that was drawn, and pays when it stands. Free spins come first, then
// those for a film; those for diamonds stand beside them.
class WheelSpinForm : public UGuiForm
{
public:
    void Describe(engine::Fields& f) override;
    void OnInit(const framework::UserData& userData) override;
    void OnOpen(const framework::UserData& userData) override;
    void OnClose(bool isShutdown, const framework::UserData& userData) override;

private:
    void StartFreeSpinning();
    void StartPaySpinning();
    void StartADSSpinning(const std::string& rewardType);
    void RequestAds();
    void AdsLoaded(bool isLoaded);

    void Turn(int segment);
    engine::Routine TurnTo(float segmentAngle);
    void PayAward();

    void ShowSpins();
    void ShowPrizes();

    engine::Ref<engine::SceneObject> wheel, centerPoint, adsButtonImg, adsButtonText;
    engine::Ref<engine::Button> freeButton, adsButton, payButton, closeButton;
    engine::Ref<engine::Text> freeButtonText, freeLeft, payButtonText, payCount, diamondNum, bigAwardNum;
    std::vector<engine::Ref<engine::Text>> m_RewardNums; // rewardNum1 to rewardNum8
    int bigTotalAward = 0;

    bool isSpinning = false; // until it has settled
    engine::RoutineHandle m_Turning;
    VideoOffer m_Offer{AdsManager::RewardType::WheelSpin};
};

} // namespace Corvane
