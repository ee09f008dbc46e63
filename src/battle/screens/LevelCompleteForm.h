#pragma once

#include "core/screens/UGuiForm.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "films/VideoOffer.h"

namespace Corvane
{

// Shows what a battle has earned, and books what its end brings. Opened with true for a lost or left battle. The
// booking is done when it opens; its buttons only end the battle.
class LevelCompleteForm : public UGuiForm
{
public:
    void LevelCompleteBtn();
    void RequestAds();

    // The experience that is left of a lost battle, by the share of enemies that fell.
    static int GetFailExp(float killShare, int exp);
    // A stage that is beaten again gives a fifth.
    static int GetDecayExp(int exp);

    void Describe(engine::Fields& f) override;
    void OnOpen(const framework::UserData& userData) override;
    void OnClose(bool isShutdown, const framework::UserData& userData) override;

private:
    void ShowAdvice();
    void ShowReward();
    void BookWin();
    void BookExp(int exp, bool isDecay);
    void ShowRows(bool isDecay);
    void UpdateInfo();
    void AdsLoaded(bool isLoaded);
    void LevelCompleteAdsBtn(const std::string& rewardType);
    void DoubleEarnings();
    void HandleCoinUpgrade(double amount);

    engine::Ref<engine::SceneObject> coinObj, diamondsObj, redBottlesObj, bellObj, expObj, eqObj, winObj, failObj,
        m_Advice, dovelBottleObj, trophyObj, adsOK, adsLoading, m_NoFinds, m_Old;
    engine::Ref<engine::Text> coinText, expText, eqText, dovelBottleText, trophyText;
    engine::Ref<engine::Button> videoBtn;

    bool isFail = false, isAdsLoaded = false;
    VideoOffer m_Offer{AdsManager::RewardType::DoubleCoinRewarded};
};

} // namespace Corvane
