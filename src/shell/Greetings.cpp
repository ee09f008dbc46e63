#include "shell/Greetings.h"

#include "battle/GameManager.h"
#include "core/GameEntry.h"
#include "core/reports/SysEventLogger.h"
#include "core/screens/UIExtension.h"
#include "core/start/BuiltinDataComponent.h"
#include "engine/base/Clock.h"
#include "engine/ui/Touch.h"
#include "events/seasons/SeasonEntry.h"
#include "guides/CommonItemComponent.h"
#include "guides/DailyGuideManager.h"
#include "services/GameServer.h"
#include "shell/account/CopyChoice.h"
#include "shop/coins/DoubleCoinManager.h"
#include "shop/fund/FundManager.h"
#include "shop/gifts/GiftRedemptionForm.h"
#include "shop/packs/StarterPackManager.h"
#include "state/CurrencyManager.h"
#include "state/SavedValue.h"

namespace Corvane
{

REGISTER_COMPONENT(Greetings);

namespace
{

SavedValue<bool> s_IsAskedForStars{"scoreFirstOpenKey"};

CurrencyManager& Store()
{
    return CurrencyManager::Instance();
}

// Each time, until the player begins his hour.
void OfferDoubleCoins()
{
    if (Store().IsDoubleCoinOpen() && !DoubleCoinManager::CalculateTimeDifference())
        UIExtension::OpenUIForm(UIFormId::DoubleCoinsForm);
}

void OfferTripleCoins()
{
    if (!Store().IsBuyCoinOpen() || !Store().IsBuyCoinGuide() || Store().GetBattleCoinMultiply3() > 2)
        return;
    Store().IsBuyCoinGuide(true);
    UIExtension::OpenUIForm(UIFormId::BuyCoinForm);
}

void OfferCards()
{
    if (!Store().IsBuyCardOpen() || !Store().IsBuyCardGuide())
        return;
    Store().IsBuyCardGuide(true);
    UIExtension::OpenUIForm(UIFormId::BuyCardForm);
}

void AskForStars()
{
    if (!Store().IsScoreFormOpen() || s_IsAskedForStars || GameEntry::BuiltinData->Build().RateUrl.empty())
        return;
    s_IsAskedForStars = true;
    UIExtension::OpenUIForm(UIFormId::ScoreForm);
}

// Once, and then after two days and three battles, until somebody signs in.
void AskForAccount()
{
    constexpr double Pause = 2 * 86400;
    constexpr int BattlesBetween = 3;
    if (!Store().IsAccountPopFormOpen() || !Store().GetFirebaseLoginUserId().empty() ||
        services::GameServer::Address().empty())
        return;
    const double last = Store().GetAccountPopLastTime();
    const bool hasWaited =
        last > 0 && engine::Clock::UtcNow() >= last + Pause && Store().GetAccountPopBattleCount() >= BattlesBetween;
    if (Store().GetAccountPopFormFirstOpen() && !hasWaited)
        return;
    {
        const framework::HoldSaves together;
        Store().SaveAccountPopFormFirstOpen();
        Store().SaveAccountPopLastTime();
    }
    SysEventLogger::LogEvent(SysLogEnum::FunctionNameFirst::Account, SysLogEnum::ActionType::AccountLoginPopBefore);
    UIExtension::OpenUIForm(UIFormId::AccountLoginForm);
}

// In this order. Each opens what is due, or nothing.
constexpr void (*All[])() = {
    &FundManager::Introduce,
    &OfferDoubleCoins,
    &StarterPackManager::Introduce,
    &SeasonEntry::Introduce,
    &OfferTripleCoins,
    &OfferCards,
    &AskForStars,
    &AskForAccount,
    &DailyGuideManager::OpenDailyGuideForm,
    &StarterPackManager::OfferToday,
};

constexpr const char* FlyingIcons = "Effect"; // between battles nothing else belongs to that group

} // namespace

void Greetings::OnStarted()
{
    m_Events += RankingManager::OnGetUserDataReady.Subscribe(this, &Greetings::OnRankingsServerDataReady);
}

void Greetings::Begin()
{
    StopRoutine(m_Greeting);
    m_Greeting = StartRoutine(GreetPlayer());
}

// The map: no guide, tab or screen lies over it, and all earnings are home.
bool Greetings::IsFree() const
{
    const bool isAnythingFlying = GameManager::Instance()->IsFlyWait || GameEntry::Entity->EntityCount(FlyingIcons) > 0;
    return !GameEntry::CommonItem->ActiveGuide() && !GameEntry::UI->IsLoadingAnyUIForm() && !isAnythingFlying &&
           engine::Touch::CanTap(*Object().FindDeep("StartBtn"));
}

engine::Routine Greetings::GreetPlayer()
{
    const auto isFree = [this] { return IsFree(); };
    co_await engine::Until(isFree);
    GiftRedemptionForm::AskForLostGifts();
    co_await engine::Until([] { return !GiftRedemptionForm::IsAsking(); });
    const engine::Task<> reminded = CopyChoice::Remind();
    co_await engine::Until([&reminded] { return reminded.IsDone(); });
    for (const auto greet : All) {
        co_await engine::Until(isFree);
        greet();
    }
}

void Greetings::OnRankingsServerDataReady(const RankingManager::Response& response)
{
    constexpr double BeforeReward = 0.8;
    if (!IsActiveAndEnabled())
        return; // the next one counts as much
    StopRoutine(m_Celebration);
    m_Celebration = StartRoutine(CelebrateRank());
    if (!response.isLoop)
        CallAfter(BeforeReward, [reset = response.goldCupReset.lastReset, rank = response.userRankLast.goldCupRank] {
            RankingManager::OpenRewardForm(reset, rank);
        });
}

engine::Routine Greetings::CelebrateRank()
{
    co_await engine::Until([this] { return IsFree(); });
    RankingManager::OpenRankingsGoldCupLevelUpForm();
}

} // namespace Corvane
