/*
 * Buys single levels of runes and takes all of them back for diamonds. Both ways check the price
 * before they touch anything, then change the levels in RuneShop and in CurrencyManager, renew the
 * open states, settle the currencies and have the attributes calculated again. One HoldSaves spans
 * all these changes until the method returns.
 */
#include "runes/RuneUpgradeManager.h"

#include "core/reports/SysEventLogger.h"
#include "framework/settings/SettingComponent.h"
#include "runes/RuneAttributeManager.h"
#include "runes/RuneShop.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

bool RuneUpgradeManager::UpgradeRuneById(int id)
{
    CurrencyManager& store = CurrencyManager::Instance();
    RuneBO* rune = RuneShop::GetRuneBO(id);
    if (!rune || rune->IsFull() || store.GetRedBottles() < upgardeRedBottoms)
        return false;
    const framework::HoldSaves together;
    // The level is kept twice, here for the running game and in the store for the next reading, so
    // both have to move by the same step.
    ++rune->Level;
    store.AddRuneLevel(id, 1);
    RuneShop::RefreshRunesOpenStatus();
    store.AddRedBottles(-upgardeRedBottoms, true);
    RuneAttributeManager::RefreshCalculateAttribute();
    SysEventLogger::LogEvent({.Function = SysLogEnum::FunctionNameFirst::Rune,
                              .Action = SysLogEnum::ActionType::Upgrade,
                              .FunctionSecond = SysLogEnum::FunctionNameSecond::RuneUpgrade,
                              .ActionObject = SysLogEnum::ActionObject::Rune,
                              .ActionObjectId = id,
                              .Quantity = rune->Level});
    return true;
}

void RuneUpgradeManager::ResetSetting()
{
    CurrencyManager& store = CurrencyManager::Instance();
    if (store.GetDiamonds() < resetDiamonds)
        return;
    const framework::HoldSaves together;
    int refund = 0;
    for (auto& [id, rune] : RuneShop::GetAllRuneBOs()) {
        if (rune.Level == 0)
            continue;
        // Must be added up before the level is cleared. Levels 3 and 2 give back 5 bottles.
        refund += rune.Level * upgardeRedBottoms;
        rune.Level = 0;
        store.ResetRuneLevel(id);
    }
    RuneShop::RefreshRunesOpenStatus();
    store.AddDiamonds(-resetDiamonds, true);
    store.AddRedBottles(refund, false);
    RuneAttributeManager::RefreshCalculateAttribute();
    // Comes after all changes, because RunePanel redraws the whole tree from them.
    OnRuneResetSuccess.Raise(1);
    SysEventLogger::LogEvent({.Function = SysLogEnum::FunctionNameFirst::Rune,
                              .Action = SysLogEnum::ActionType::Reset,
                              .FunctionSecond = SysLogEnum::FunctionNameSecond::RuneReset,
                              .ConsumeType = SysLogEnum::ConsumeType::Diamond,
                              .Quantity = resetDiamonds});
}

} // namespace Corvane
