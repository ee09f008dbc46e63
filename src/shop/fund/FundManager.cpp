/*
 * Works out how far the camp has come and which milestones still pay, and books each claim.
 * Milestone::Value turns the player's place and a milestone into comparable numbers. HasReward
 * feeds the badge, the open state and the scroll position. Claim tests the conditions itself
 * before it pays, so a caller needn't check first.
 */
#include "shop/fund/FundManager.h"

#include "badges/RedPointManager.h"
#include "core/reports/SysEventLogger.h"
#include "core/screens/UIExtension.h"
#include "framework/settings/SettingComponent.h"
#include "state/CurrencyManager.h"

#include <algorithm>

namespace Corvane
{
namespace
{

const Badge s_FundBadge{RedPointId::Fund, &FundManager::GetRedPointStatus4Fund};

} // namespace

int FundManager::GetProgress()
{
    const CurrencyManager& store = CurrencyManager::Instance();
    return Milestone{store.GetPlayerChapter(), store.GetPlayerBuild()}.Value();
}

// Behind the last milestone it closes, once everything is claimed.
bool FundManager::isOpen()
{
    // The last milestone is 10-1: once unlocked, the fund stays open through chapter 9, and from
    // chapter 10 on only while something can be claimed.
    const CurrencyManager& store = CurrencyManager::Instance();
    return store.IsFoudOpen() && (store.GetPlayerChapter() < fundIndex.back().Chapter || GetRemainReward());
}

bool FundManager::Introduce()
{
    // Opening comes last, so a closed or known fund opens nothing. IsKnown is set by
    // FundForm::OnOpen, not here.
    return isOpen() && !IsKnown && UIExtension::OpenUIForm(UIFormId::FoudForm, 1);
}

bool FundManager::HasReward(const Milestone& milestone)
{
    const FundBO fund = CurrencyManager::Instance().GetFundBO(milestone.Name());
    return IsReached(milestone) && (!fund.getFree || (IsActivated && !fund.getPay));
}

bool FundManager::GetRemainReward()
{
    return std::ranges::any_of(fundIndex, HasReward);
}

bool FundManager::GetRedPointStatus4Fund()
{
    // The chapter needn't be asked as in isOpen, since a remaining reward alone keeps the fund
    // open.
    return CurrencyManager::Instance().IsFoudOpen() && GetRemainReward();
}

bool FundManager::Claim(const Milestone& milestone, int diamonds, bool isPay)
{
    CurrencyManager& store = CurrencyManager::Instance();
    FundBO fund = store.GetFundBO(milestone.Name());
    // Refers into the local copy, so setting it below changes fund, which then has to be saved.
    bool& isClaimed = isPay ? fund.getPay : fund.getFree;
    if (isClaimed || !IsReached(milestone) || (isPay && !IsActivated))
        return false;
    // The hold spans the claimed mark and the diamonds: one stored without the other would allow a
    // second payment or lose the first.
    const framework::HoldSaves together;
    fund.timelineAge = milestone.Name();
    isClaimed = true;
    store.SaveFundBO(fund);
    store.AddDiamonds(diamonds, false);
    // The id joins chapter and building: 1-2 is logged as 12, 10-1 as 101.
    SysEventLogger::LogEvent({.Function = SysLogEnum::FunctionNameFirst::Fund,
                              .Action = SysLogEnum::ActionType::Claim,
                              .ActionObject = SysLogEnum::ActionObject::FundLevel,
                              .ActionObjectId = milestone.Chapter * 10 + milestone.Building,
                              .GainType = SysLogEnum::GainType::Diamond,
                              .Quantity = diamonds,
                              .Source = isPay ? SysLogEnum::ChangeType::Paid : SysLogEnum::ChangeType::Free});
    return true;
}

} // namespace Corvane
