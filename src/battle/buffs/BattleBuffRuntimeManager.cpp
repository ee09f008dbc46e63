/*
 * Runs the buff choice through a battle. BeginBattle resets the state, and each change of the kill
 * progress is checked against the next trigger stage; when it is reached, cards are rolled, the
 * form opens and Offer publishes them. The player may then refresh within the battle's limits, or
 * take one card or all, which schedules them and ends the waiting. All state is static and shared
 * with the rolling and casting code, so BeginBattle and EndBattle must frame each battle. The
 * tables are read on first use and again after a framework shutdown.
 */
#include "battle/buffs/BattleBuffRuntimeManager.h"

#include "battle/buffs/BattleBuffQualityPower.h"
#include "core/GameEntry.h"
#include "core/screens/UIExtension.h"
#include "datatables/BattleTables.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "framework/Framework.h"
#include "state/BattleState.h"

#include <algorithm>
#include <fmt/format.h>
#include <utility>

namespace Corvane
{
namespace
{

constexpr int RefreshButtonsMinPopupCount = 3;
constexpr const char* PopupCount = "Setting.BattleBuffPopupCount";
constexpr const char* GuideDone = "Setting.BattleBuffFreeRefreshGuideDone";

void SaveSetting(const char* key, int value)
{
    // Saved at once, so the count or mark doesn't depend on a later save.
    GameEntry::Setting->SetInt(key, value);
    GameEntry::Setting->Save();
}

} // namespace

// Only the flag falls; the next EnsureInitialized replaces the catalogue, the stages and the dice.
const engine::Subscription BattleBuffRuntimeManager::s_ForgetWithRun =
    framework::Framework::OnShutdown.Subscribe([] { s_IsInitialized = false; });

void BattleBuffRuntimeManager::EnsureInitialized()
{
    if (s_IsInitialized)
        return;
    s_IsInitialized = true;
    s_Random = BuffDice(engine::Random::Next());
    BattleBuffQualityPower::ResetQualityWeightsToDefault();

    Options rows;
    // A missing table leaves the catalogue empty. Rolls then return no cards, and no choice opens.
    if (const auto* table = GameEntry::DataTable->GetDataTable<DRBattleBuff>())
        for (const DRBattleBuff& row : table->Rows())
            if (row.IsEnabled)
                rows.push_back(BattleBuffOption::Create(row));
    RebuildBuffTypeCaches(std::move(rows));
    LoadTriggerStages();
}

void BattleBuffRuntimeManager::LoadTriggerStages()
{
    s_TriggerStages.clear();
    if (const auto* table = GameEntry::DataTable->GetDataTable<DRBattleBuffTrigger>())
        for (const DRBattleBuffTrigger& row : table->Rows())
            if (row.IsEnabled)
                s_TriggerStages.push_back({row.TriggerPercent, row.QualityGreenWeight, row.QualityBlueWeight,
                                           row.QualityPurpleWeight, row.QualityGoldWeight});
    // NotifyKillProgressChanged walks the stages by index and looks only at the next one, so they
    // must rise. Stages with the same percentage keep the order of the table.
    std::ranges::stable_sort(s_TriggerStages, {}, &TriggerStageConfig::TriggerPercent);
}

// --- battle ---------------------------------------------------------------------------------------------------------

void BattleBuffRuntimeManager::BeginBattle()
{
    EnsureInitialized();
    // Other levels still get their state reset, but their kills open no choice.
    s_BattleRunning = BattleState::IsMainLevel();
    s_FreeRefreshCount = s_AdRefreshCount = s_AdClaimAllCount = 0;
    // Starts again at the lowest stage. The refresh and claim counts above are likewise per
    // battle, not per choice.
    s_NextTriggerIndex = 0;
    s_FormSerialId = 0;
    ForgetOffer();
    ForgetSpawns();
}

void BattleBuffRuntimeManager::EndBattle()
{
    // The refresh and claim counts stay as they are until the next BeginBattle.
    s_BattleRunning = false;
    s_NextTriggerIndex = 0;
    ForgetOffer();
    ForgetSpawns();
    // Uses the serial id kept by OpenForm, which therefore must not be cleared before this call.
    CloseBattleBuffFormIfOpen();
}

void BattleBuffRuntimeManager::ForgetOffer()
{
    s_CurrentOptions.clear();
    s_WaitingForSelection = false;
}

// Nothing when it is open already.
void BattleBuffRuntimeManager::OpenForm()
{
    // A result of 0 must not overwrite the id of the form that is already open, or EndBattle could
    // no longer close it.
    if (const int serialId = UIExtension::OpenUIForm(UIFormId::BattleBuffForm))
        s_FormSerialId = serialId;
}

// Also one that has only been asked for: it would wait for a choice that nobody offers any more.
void BattleBuffRuntimeManager::CloseBattleBuffFormIfOpen()
{
    GameEntry::UI->CloseUIForm(s_FormSerialId);
}

bool BattleBuffRuntimeManager::CanTriggerBattleBuffPopup()
{
    return s_BattleRunning && !BattleState::IsBattleEnd();
}

// A death that passes two stages opens the first; the other one comes with the next death after the choice.
void BattleBuffRuntimeManager::NotifyKillProgressChanged()
{
    // While a choice is open, further kills are ignored. The stage index doesn't move, so no stage
    // is lost.
    if (!IsBattleBuffFeatureEnabled || !CanTriggerBattleBuffPopup() || s_WaitingForSelection ||
        s_NextTriggerIndex >= s_TriggerStages.size())
        return;
    const TriggerStageConfig& stage = s_TriggerStages[s_NextTriggerIndex];
    // The kill share runs from 0 to 1 and the table counts in percent. For a stage at 30, a share
    // of 0.25 gives 25 and returns, while 0.5 gives 50 and goes on; reaching 30 exactly is enough.
    if (BattleState::GetBattleKillPer() * 100 < static_cast<float>(stage.TriggerPercent))
        return;
    // Must come before the roll, which draws its qualities from these weights. Refreshes don't set
    // them, so they keep rolling with the weights of the stage that opened the choice.
    BattleBuffQualityPower::ConfigureQualityWeights(stage.GreenWeight, stage.BlueWeight, stage.PurpleWeight,
                                                    stage.GoldWeight);
    // The stage is used up even if the roll below brings no cards.
    ++s_NextTriggerIndex;
    Options options = BuildBattleBuffOptions(DefaultOptionCount, BuffRollContext::InitialOpen);
    // Set before the form opens and the offer goes out, so listeners already see a choice that
    // waits.
    s_WaitingForSelection = !options.empty();
    if (s_WaitingForSelection) {
        // Counted before the form opens, so the third choice already reads 3 and shows its refresh
        // buttons.
        RegisterBuffPopupShown();
        OpenForm();
    }
    Offer(std::move(options));
}

void BattleBuffRuntimeManager::Offer(Options options)
{
    // Stored before the event, so a listener that asks CurrentOptions sees the same cards as it is
    // handed.
    s_CurrentOptions = std::move(options);
    OnBuffOptionsReady.Raise(s_CurrentOptions);
}

// --- choice ---------------------------------------------------------------------------------------------------------

int BattleBuffRuntimeManager::GetBuffPopupCount()
{
    return GameEntry::Setting->GetInt(PopupCount);
}

void BattleBuffRuntimeManager::RegisterBuffPopupShown()
{
    SaveSetting(PopupCount, GetBuffPopupCount() + 1);
}

bool BattleBuffRuntimeManager::ShouldShowRefreshButtons()
{
    return GetBuffPopupCount() >= RefreshButtonsMinPopupCount;
}

bool BattleBuffRuntimeManager::ShouldShowFreeRefreshGuide()
{
    // The guide points at the refresh, so it waits until the buttons are there.
    return ShouldShowRefreshButtons() && GameEntry::Setting->GetInt(GuideDone) == 0;
}

void BattleBuffRuntimeManager::MarkFreeRefreshGuideDone()
{
    SaveSetting(GuideDone, 1);
}

bool BattleBuffRuntimeManager::TryRefreshOptions(bool watchedAd)
{
    // Each way has its own allowance: ads leave the free refresh untouched, and the other way
    // round.
    if (!s_WaitingForSelection || (watchedAd ? AdRefreshRemainCount() : FreeRefreshRemainCount()) <= 0)
        return false;
    ++(watchedAd ? s_AdRefreshCount : s_FreeRefreshCount);
    // The new cards replace the old ones under new ids, so a late tap on an old card finds
    // nothing.
    Offer(BuildBattleBuffOptions(DefaultOptionCount,
                                 watchedAd ? BuffRollContext::AdRefresh : BuffRollContext::FreeRefresh));
    return !s_CurrentOptions.empty();
}

bool BattleBuffRuntimeManager::TryFreeRefreshWithForcedIds(int buffChoose1, int buffChoose2, int buffChoose3)
{
    if (!s_WaitingForSelection || FreeRefreshRemainCount() <= 0)
        return false;
    ++s_FreeRefreshCount;
    MarkFreeRefreshGuideDone();
    // Forced cards bypass the purple card of the day, which stays available. Only the fallback
    // goes through the normal free refresh and may spend it.
    if (!TryApplyForcedBuffOptions({buffChoose1, buffChoose2, buffChoose3}))
        Offer(BuildBattleBuffOptions(DefaultOptionCount, BuffRollContext::FreeRefresh));
    return !s_CurrentOptions.empty();
}

bool BattleBuffRuntimeManager::TryApplySelection(int uniqueSelectId)
{
    // Searched by the id of the single card, not of its table row, since two cards of one offer
    // can come from the same row.
    const auto chosen = std::ranges::find(s_CurrentOptions, uniqueSelectId, &BattleBuffOption::UniqueSelectId);
    if (chosen == s_CurrentOptions.end())
        return false;
    // The card is copied here, before ForgetOffer empties the list that `chosen` points into. With
    // the list empty, a second tap returns false and can't play the card again.
    ScheduleApplyOptions({*chosen});
    ForgetOffer();
    return true;
}

bool BattleBuffRuntimeManager::TryApplyAllCurrentOptionsByAd()
{
    if (!s_WaitingForSelection || AdClaimAllRemainCount() <= 0 || s_CurrentOptions.empty())
        return false;
    ++s_AdClaimAllCount;
    // Passes a copy of the whole offer to one routine, so the cards share one delay and one
    // OnCardsPlayed.
    ScheduleApplyOptions(s_CurrentOptions);
    ForgetOffer();
    return true;
}

// --- for the GM panel and tests -------------------------------------------------------------------------------------

bool BattleBuffRuntimeManager::TryApplyDebugOverrides(int buffChoose1, int buffChoose2, int buffChoose3)
{
    return TryApplyForcedBuffOptions({buffChoose1, buffChoose2, buffChoose3});
}

bool BattleBuffRuntimeManager::DebugOpenBuffSelection()
{
    if (!IsBattleBuffFeatureEnabled) {
        engine::Log::Info("BattleBuff: the feature is switched off.");
        return false;
    }
    EnsureInitialized();
    if (s_Kinds.empty()) {
        engine::Log::Warning("BattleBuff: there are no buffs to choose from.");
        return false;
    }
    // Opens a choice on any level and without a kill, and doesn't count it as a popup shown to the
    // player.
    s_BattleRunning = s_WaitingForSelection = true;
    OpenForm();
    Offer(BuildBattleBuffOptions(DefaultOptionCount, BuffRollContext::DebugGm));
    return true;
}

void BattleBuffRuntimeManager::DebugResetBattleState()
{
    // Leaves s_BattleRunning and an open form alone, so kills can trigger the stages again from
    // the first.
    s_FreeRefreshCount = s_AdRefreshCount = s_AdClaimAllCount = 0;
    s_NextTriggerIndex = 0;
    ForgetOffer();
    ForgetSpawns();
}

std::string BattleBuffRuntimeManager::GetDebugSummary()
{
    const auto text = [](bool value) { return value ? "True" : "False"; };
    // The pairs show what is used and what the battle allows, so 1/3 means one spent and two left.
    return fmt::format("battleRunning={}, waiting={}, nextTriggerIndex={}, freeRefresh={}/{}, adRefresh={}/{}, "
                       "adClaimAll={}/{}, options={}",
                       text(s_BattleRunning), text(s_WaitingForSelection), s_NextTriggerIndex, s_FreeRefreshCount,
                       MaxFreeRefreshCount, s_AdRefreshCount, MaxAdRefreshCount, s_AdClaimAllCount, MaxClaimAllAdCount,
                       s_CurrentOptions.size());
}

} // namespace Corvane
