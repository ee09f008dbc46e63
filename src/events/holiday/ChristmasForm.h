/*
 * Declares the feast's screen, which ties together the choice of a difficulty, the way into its
 * battle and the gift boxes. Event handlers and button presses change little here themselves: they
 * go through the refresh methods, which read the current numbers from the managers again. What the
 * form itself remembers is the chosen index, a lock against double presses and its subscriptions.
 */
#pragma once

#include "core/screens/UGuiForm.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "events/holiday/ActivityManager.h"
#include "events/holiday/GiftBoxUI.h"
#include "films/VideoOffer.h"

namespace Corvane
{

// The winter feast: its battles, one difficulty at a time, and its gift boxes. The bells of the last battle arrive when
// it opens.
class ChristmasForm : public UGuiForm
{
public:
    void OnLeftDifficultyClick() { Browse(-1); }
    void OnRightDifficultyClick() { Browse(1); }
    void OnStartBattleClick();

    void Describe(engine::Fields& f) override;
    void OnInit(const framework::UserData& userData) override;
    void OnOpen(const framework::UserData& userData) override;
    void OnClose(bool isShutdown, const framework::UserData& userData) override;

private:
    const DRActivityDifficultyConfig& Difficulty() const;
    void Browse(int steps);

    void RefreshUI();
    engine::Routine ShowTime();
    void UpdateDifficultyDisplay();
    void UpdateBell();
    void AddBell();

    void AdsSuccess(const std::string& rewardType);
    void StartDifficultyBattle(bool useAd);
    void EnterLevel();

    engine::Ref<engine::Text> timeText, bellCountText, difficultyDisplayNameText, difficultyRewardText;
    engine::Ref<engine::Text> remainingFreeText, remainingAdText, startBattleText;
    engine::Ref<engine::Button> startBattleButton;
    engine::Ref<engine::SceneObject> freeObj, adObj;
    // Gathered once in OnInit from the objects below the form, and refreshed by UpdateBell.
    std::vector<engine::Ref<GiftBoxUI>> giftBoxes;

    // A position in the difficulty table, not a difficulty's Id.
    size_t _currentDifficultyIndex = 0;
    bool _isProcessingClick = false;
    VideoOffer m_Offer{AdsManager::RewardType::ChristmasReward};
    engine::Subscriptions m_WhileOpen;
};

} // namespace Corvane
