/*
 * Shows the idle income as it grows and pays it out, either by a claim or after an advertisement.
 * OnOpen subscribes to the events, fills in what stays fixed and starts the routine that redraws
 * amounts and buttons each second. Both ways of payment end in Reveal, which opens the award form
 * and redraws.
 */
#include "daily/idle/IdleForm.h"

#include "badges/RedPointManager.h"
#include "core/GameEntry.h"
#include "core/NumberUtility.h"
#include "core/screens/UIExtension.h"
#include "core/visual/ColorUtils.h"
#include "daily/DailyRefreshManager.h"
#include "engine/scene/Fields.h"
#include "state/CurrencyManager.h"

#include <fmt/format.h>

namespace Corvane
{

REGISTER_COMPONENT(IdleForm);

void IdleForm::Describe(engine::Fields& f)
{
    f("battleLevel", battleLevel);
    f("timeStartText", timeStartText);
    f("coinHourly", coinHourly);
    f("kingexpHourly", kingexpHourly);
    f("IdleRewardItemCoin", IdleRewardItemCoin);
    f("IdleRewardItemExp", IdleRewardItemExp);
    f("IdleRewardItemDiamond", IdleRewardItemDiamond);
    f("adsQuickSweep", adsQuickSweep);
    f("adsCountTips", adsCountTips);
    f("adsCount", adsCount);
    f("adsButton", adsButton);
    f("claimButton", claimButton);
    f("closeButton", closeButton);
}

void IdleForm::OnInit(const framework::UserData& userData)
{
    UGuiForm::OnInit(userData);
    // The handlers belong here and not in OnOpen, where each further opening would add them again.
    claimButton->OnClick.Add(this, &IdleForm::ClaimReward);
    adsButton->OnClick.Add(this, &IdleForm::RequestAds);
    closeButton->OnClick.Add(this, [this] { Close(); });
}

void IdleForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    IdleManager::RefreshAdsDate();
    RedPointManager::SetRedPointVisible(RedPointId::Idle, false);
    m_Events += AdsManager::ActRewardedAdsSuc.Subscribe(this, &IdleForm::OnAdWatched);
    m_Events += AdsManager::ActRewardedAdsLoaded.Subscribe(this, &IdleForm::AdsLoaded);
    m_Events += DailyRefreshManager::OnDayRefreshed.Subscribe(&IdleManager::RefreshAdsDate); // it is shown each second
    IdleManager::Start();
    ShowPlace();
    const IdleIncome hourly = IdleManager::GetHourly();
    coinHourly->Fill(NumberUtility::SimplifyAndRoundNumber(hourly.Coins));
    kingexpHourly->Fill(NumberUtility::SimplifyAndRoundNumber(hourly.KingExp));
    // The event tells only of later changes, so the present state is asked for once.
    AdsLoaded(AdsManager::Instance().AdLoadedStatus());
    StartRoutine(KeepCounting());
}

void IdleForm::OnClose(bool isShutdown, const framework::UserData& userData)
{
    // Ends what OnOpen subscribed to, so that a closed form pays out for no film and the next
    // opening does not listen twice.
    m_Events.Release();
    UGuiForm::OnClose(isShutdown, userData);
}

// "Battle 1-3 Mammoth Hut"
void IdleForm::ShowPlace()
{
    const CurrencyManager& store = CurrencyManager::Instance();
    const auto text = [](const std::string& key) { return GameEntry::Localization->GetString(key); };
    const DRBuilding* camp = store.GetPlayerBuildingDR();
    // A BuildId of 40003 looks up "CivName3"; without a building the name stays empty.
    battleLevel->SetContent(fmt::format("{} {}-{} {}", text("Battle"), store.GetPlayerChapter(), store.GetPlayerBuild(),
                                        camp ? text(fmt::format("CivName{}", camp->BuildId - 40000)) : ""));
}

engine::Routine IdleForm::KeepCounting()
{
    while (true) {
        ShowIncome();
        co_await engine::Seconds(1);
    }
}

// The one place that ties each cell to its amount, used both for drawing the income and for
// collecting the rewards.
std::array<std::pair<SeasonPayRewardItem*, int64_t>, 3> IdleForm::CellsOf(const IdleIncome& income) const
{
    return {{{IdleRewardItemCoin.Get(), income.Coins},
             {IdleRewardItemExp.Get(), income.KingExp},
             {IdleRewardItemDiamond.Get(), income.Diamonds}}};
}

void IdleForm::ShowIncome()
{
    const auto seconds = static_cast<int>(IdleManager::GetIdleSeconds());
    // 3725 seconds read 01:02:05; at the maximum a fixed text replaces the time.
    timeStartText->SetContent(IdleManager::IsMaxReward()
                                  ? GameEntry::Localization->GetString("hourMax")
                                  : fmt::format("{:02}:{:02}:{:02}", seconds / 3600, seconds / 60 % 60, seconds % 60));
    const IdleIncome income = IdleManager::GetIncome();
    for (const auto& [cell, amount] : CellsOf(income)) {
        cell->Object().SetActive(amount > 0);
        cell->ShowAmount(amount);
    }
    ShowButtons();
}

void IdleForm::ShowButtons()
{
    // Asks for the income itself, because AdsLoaded calls this too, without going through
    // ShowIncome.
    const bool canClaim = !IdleManager::GetIncome().IsEmpty();
    claimButton->SetInteractable(canClaim);
    ColorUtils::SetButtonColorState(*claimButton, canClaim);

    const int left = IdleManager::Films;
    adsCountTips->Fill(fmt::format("{}/{}", left, adsCount));
    adsButton->SetInteractable(left > 0);
    // A film left is enough to make the button clickable, but it looks enabled only once an
    // advertisement is loaded as well.
    ColorUtils::SetButtonColorState(*adsButton, left > 0 && AdsManager::Instance().AdLoadedStatus());
    IdleManager::cliamStatus = left > 0;
}

void IdleForm::AdsLoaded(bool isLoaded)
{
    m_Offer.Renew();
    adsQuickSweep->SetKey(isLoaded ? "Sweep" : "Loading...");
    ShowButtons();
}

void IdleForm::ClaimReward()
{
    const IdleIncome income = IdleManager::Claim();
    // An empty claim opens no award form.
    if (!income.IsEmpty())
        Reveal(income, false);
}

void IdleForm::RequestAds()
{
    // Pays nothing itself; the reward comes in OnAdWatched.
    m_Offer.Take();
}

void IdleForm::OnAdWatched(const std::string& rewardType)
{
    // The type tells which reward the film was watched for, and all others are passed over here.
    if (rewardType == AdsManager::NameOf(AdsManager::RewardType::IdleReward))
        Reveal(IdleManager::Sweep(), true);
}

// For 500 coins, no experience and 2 diamonds a claim lists two rewards; a sweep sets withEmpty
// and lists all three, the zero included.
void IdleForm::Reveal(const IdleIncome& income, bool withEmpty)
{
    std::vector<IdleReward> rewards;
    for (const auto& [cell, amount] : CellsOf(income))
        if (amount > 0 || withEmpty)
            rewards.push_back(cell->Of(amount));
    UIExtension::OpenUIForm(UIFormId::IdleAwardForm, rewards);
    // Shows at once what is left, instead of up to a second later with KeepCounting.
    ShowIncome();
}

} // namespace Corvane
