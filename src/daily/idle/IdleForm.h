/*
 * Ties the idle chest to the screen: scene texts, reward cells and buttons, plus an offer for a
 * film of the IdleReward kind. The form stores no income. Its methods take amounts as IdleIncome
 * values, the type in which IdleManager reports and pays them, so the chest's start time and the
 * films left live there and not in these fields.
 */
#pragma once

#include "core/screens/UGuiForm.h"
#include "daily/idle/IdleManager.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "films/VideoOffer.h"
#include "rewards/SeasonPayRewardItem.h"

#include <array>
#include <string>
#include <utility>

namespace Corvane
{

// The chest that fills while nobody plays. Its amounts grow while one watches.
class IdleForm : public UGuiForm
{
public:
    void Describe(engine::Fields& f) override;
    void OnInit(const framework::UserData& userData) override;
    void OnOpen(const framework::UserData& userData) override;
    void OnClose(bool isShutdown, const framework::UserData& userData) override;

private:
    void ClaimReward();
    void RequestAds();
    void OnAdWatched(const std::string& rewardType);
    void AdsLoaded(bool isLoaded);

    void ShowPlace();
    engine::Routine KeepCounting();
    // Pairs the three reward cells with amounts taken from the income. The pairs hold plain
    // pointers, so they are good only while the form's cells exist.
    std::array<std::pair<SeasonPayRewardItem*, int64_t>, 3> CellsOf(const IdleIncome& income) const;
    void ShowIncome();
    void ShowButtons();
    void Reveal(const IdleIncome& income, bool withEmpty);

    engine::Ref<engine::Text> battleLevel, timeStartText, coinHourly, kingexpHourly, adsQuickSweep, adsCountTips;
    engine::Ref<SeasonPayRewardItem> IdleRewardItemCoin, IdleRewardItemExp, IdleRewardItemDiamond;
    engine::Ref<engine::Button> adsButton, claimButton, closeButton;
    int adsCount = 0; // films a day
    VideoOffer m_Offer{AdsManager::RewardType::IdleReward};
};

} // namespace Corvane
