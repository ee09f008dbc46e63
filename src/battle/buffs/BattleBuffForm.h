/*
 * Holds what the card choice must remember between events: the cards on show, the action a watched
 * ad will pay for, and the handles of running routines. Describe binds the scene objects and the
 * numbers for guide and trial, and the click handlers are bound there by name as well. The private
 * methods fall into three chains: building cards, moving them, and keeping the buttons in step
 * with the counts.
 */
#pragma once

#include "battle/buffs/BattleBuffOption.h"
#include "core/reports/SysLogEnum.h"
#include "core/screens/UGuiForm.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "films/VideoOffer.h"
#include "guides/GuideStep.h"

#include <string>
#include <vector>

namespace Corvane
{

// Three cards over a field that stands still. Each wears the design of its quality.
class BattleBuffForm : public UGuiForm
{
public:
    bool EnableTextLocalization() const override { return false; } // it translates at each opening
    bool EnableFade() const override { return false; }

    void OnRefreshClick();
    void OnAdClaimAllClick();
    void OnViewBtnClick() { ShowCards(false); } // puts the cards aside, for a look at the field
    void OnViewReturnClick() { ShowCards(true); }

    // These texts and report names depend on their arguments and not on an open form, hence
    // static.
    static std::string GetBuffDisplayName(BattleBuffType type);
    static std::string GetBuffDescription(const BattleBuffOption& option);
    static std::string HighlightDescriptionNumbers(const std::string& text);
    static std::string FormatRemainCountText(const std::string& label, int remain, int max);
    static SysLogEnum::ActionType GetBattleBuffActionType(BattleBuffType type, BattleBuffQuality quality);

    void Describe(engine::Fields& f) override;
    void OnOpen(const framework::UserData& userData) override;
    void OnClose(bool isShutdown, const framework::UserData& userData) override;
    void OnPause() override {} // it stays in sight below a question about ad cards
    void OnUpdate(float elapsed, float realElapsed) override;

private:
    using Options = std::vector<BattleBuffOption>;

    // Keeps its own copy of the option, so a card can still be reported and applied after the
    // offer's list has changed.
    struct CardBinding
    {
        engine::Ref<engine::SceneObject> Root;
        BattleBuffOption Option;
    };

    // None means no ad was asked for, and a reward that arrives then changes nothing.
    enum class PendingAdAction
    {
        None,
        Refresh,
        ClaimAll,
    };

    void HandleBuffOptionsReady(const Options& options);
    void RefreshUI(const Options& options);
    void MakeCard(const BattleBuffOption& option);
    void ShowIcon(engine::Ref<engine::Image> icon, const std::string& name);
    void ClearCards();
    void SelectOption(size_t place);
    static void RegisterFood(const CardBinding& card);

    engine::Routine DealCards();
    engine::Routine TurnCards();
    // Null takes all cards.
    engine::Routine TakeCards(engine::Ref<engine::SceneObject> chosen);
    void LockCards(bool locked);

    void ShowButtons();
    void ShowFilms();
    void RequestAd(PendingAdAction action);
    void OnRewardedAdsLoadedChanged(bool isLoaded);
    void HandleRewardedAdsSuccess(const std::string& rewardType);
    void ShowCards(bool shown);
    engine::Routine TryShowFreeRefreshGuide();
    GuideWithMaskParams GuideToRefresh();

    // When set, the form neither pauses the game nor resumes it.
    bool DebugSkipPauseGame = false;
    int m_GuideRefreshBuffId1 = 0, m_GuideRefreshBuffId2 = 0, m_GuideRefreshBuffId3 = 0; // rows for the guided refresh
    int BuffChoose1 = 0, BuffChoose2 = 0, BuffChoose3 = 0;                               // rows to try out
    // True only while TryApplyDebugOverrides runs.
    bool m_IsTryingOut = false;

    // m_BuffRoot is the parent of the cards and carries the group that LockCards switches.
    engine::Ref<engine::SceneObject> m_HideView, m_ViewBtn, m_ViewReturn, m_BuffRoot;
    // Green to gold. The first three also say where the cards lie.
    std::vector<engine::Ref<engine::SceneObject>> m_TemplateByQuality;
    // In the order of the offer; the place given to SelectOption is an index into it.
    std::vector<CardBinding> m_Cards;
    // Kept so that a new set can stop the routine of the one before.
    engine::RoutineHandle m_Dealing;

    engine::Ref<engine::SceneObject> m_BtnPanel, m_RefreshFreeObj, m_RefreshAdsObj;
    // Those ending in 1 belong to the refresh button, those ending in 2 to claiming all.
    engine::Ref<engine::SceneObject> m_AdsBtn1, m_AdsLoading1, m_AdsOkText1, m_AdsBtn2, m_AdsLoading2, m_AdsOkText2;
    engine::Ref<engine::Button> m_RefreshButton, m_ClaimAllButton;
    engine::Ref<engine::Text> m_Reason, m_RefreshName, m_RefreshCountText, m_ClaimAllCountText;
    PendingAdAction m_PendingAdAction = PendingAdAction::None;
    VideoOffer m_Offer{AdsManager::RewardType::BattleBuffRewarded};

    GuideStep m_GuideMask;
    // Tells ShowButtons whether a guide is already waiting.
    engine::RoutineHandle m_FreeRefreshGuide;
};

} // namespace Corvane
