// What the main screen opens by itself when the player comes to it.

#include "shell/MainMenu.h"

#include "battle/GameManager.h"
#include "core/GameEntry.h"
#include "core/reports/SysEventLogger.h"
#include "core/screens/UIExtension.h"
#include "core/start/BuiltinDataComponent.h"
#include "engine/base/Clock.h"
#include "engine/ui/Touch.h"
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
namespace
{

// Has the same key as the value in Greetings.cpp; a new key in one place alone would let the
// question be asked twice.
SavedValue<bool> s_IsAskedForStars{"scoreFirstOpenKey"};

constexpr const char* FlyingIcons = "Effect"; // between battles nothing else belongs to that group

CurrencyManager& Store()
{
    return CurrencyManager::Instance();
}

} // namespace

// In this order. Each opens what is due, or nothing.
const std::array<void (MainMenu::*)(), 10> MainMenu::Greetings = {
    &MainMenu::ShowFund,         &MainMenu::OfferDoubleCoins,
    &MainMenu::ShowStarterPack,  &MainMenu::ShowSeason,
    &MainMenu::OfferTripleCoins, &MainMenu::OfferCards,
    &MainMenu::AskForStars,      &MainMenu::AskForAccount,
    &MainMenu::Suggest,          &MainMenu::OpenStarterPackFormToday,
};

bool MainMenu::IsFree::operator()() const
{
    // Earnings count as flying while the manager waits for them or while icons of that group still
    // exist.
    const bool isAnythingFlying = GameManager::Instance()->IsFlyWait || GameEntry::Entity->EntityCount(FlyingIcons) > 0;
    return !GameEntry::CommonItem->ActiveGuide() && !GameEntry::UI->IsLoadingAnyUIForm() && !isAnythingFlying &&
           engine::Touch::CanTap(*start);
}

// One at a time, and only over the map: never over a new home that is just being admired, nor over another tab.
engine::Routine MainMenu::GreetPlayer()
{
    // The button is looked up once and kept in the condition, which is then tested again and again
    // without another search.
    const IsFree isFree{Object().FindDeep("StartBtn")};
    co_await engine::Until(isFree);
    GiftRedemptionForm::AskForLostGifts();
    co_await engine::Until([] { return !GiftRedemptionForm::IsAsking(); });
    // Stays in the routine's frame until the end, so the reference in the next wait remains valid.
    const engine::Task<> reminded = CopyChoice::Remind();
    co_await engine::Until([&reminded] { return reminded.IsDone(); });
    for (const auto greeting : Greetings) {
        // A greeting that opens nothing leaves the map free, and the next follows at once. One
        // whose screen covers the start button holds up the rest until that screen is gone.
        co_await engine::Until(isFree);
        (this->*greeting)();
    }
}

void MainMenu::ShowFund()
{
    // The answer whether something opened is dropped: GreetPlayer finds out from the map itself.
    FundManager::Introduce();
}

// Each time, until the player begins his hour.
void MainMenu::OfferDoubleCoins()
{
    // Whether the offer is over is not asked here, because OpenDoubleCoins checks it before it
    // opens the form.
    if (Store().IsDoubleCoinOpen() && !DoubleCoinManager::CalculateTimeDifference())
        OpenDoubleCoins();
}

void MainMenu::ShowStarterPack()
{
    StarterPackManager::Introduce();
}

void MainMenu::OfferTripleCoins()
{
    // The order matters for the mark below: whoever leaves here, for example with a multiplier of
    // 3, has not used up the offer.
    if (!Store().IsBuyCoinOpen() || !Store().IsBuyCoinGuide() || Store().GetBattleCoinMultiply3() > 2)
        return;
    Store().IsBuyCoinGuide(true);
    UIExtension::OpenUIForm(UIFormId::BuyCoinForm);
}

void MainMenu::OfferCards()
{
    if (!Store().IsBuyCardOpen() || !Store().IsBuyCardGuide())
        return;
    // Set before the form opens, so the offer counts as made whatever becomes of the form.
    Store().IsBuyCardGuide(true);
    UIExtension::OpenUIForm(UIFormId::BuyCardForm);
}

void MainMenu::AskForStars()
{
    if (!Store().IsScoreFormOpen() || s_IsAskedForStars || GameEntry::BuiltinData->Build().RateUrl.empty())
        return;
    s_IsAskedForStars = true;
    UIExtension::OpenUIForm(UIFormId::ScoreForm, 1);
}

// Once, and then after two days and three battles, until somebody signs in.
void MainMenu::AskForAccount()
{
    constexpr double Pause = 2 * 86400;
    constexpr int BattlesBetween = 3;
    if (!Store().IsAccountPopFormOpen() || !Store().GetFirebaseLoginUserId().empty() ||
        services::GameServer::Address().empty())
        return;
    const double last = Store().GetAccountPopLastTime();
    // Both limits must be reached: five battles after one day are not enough, nor are two battles
    // after three days.
    const bool hasWaited =
        last > 0 && engine::Clock::UtcNow() >= last + Pause && Store().GetAccountPopBattleCount() >= BattlesBetween;
    // The very first question skips the waiting; from then on hasWaited decides.
    if (Store().GetAccountPopFormFirstOpen() && !hasWaited)
        return;
    {
        // Holds saving while the two marks are set, and ends with the braces, before the report
        // and the form.
        const framework::HoldSaves together;
        Store().SaveAccountPopFormFirstOpen();
        Store().SaveAccountPopLastTime();
    }
    // Reported before the form is opened, so the event counts attempts and not forms that were
    // seen.
    SysEventLogger::LogEvent(SysLogEnum::FunctionNameFirst::Account, SysLogEnum::ActionType::AccountLoginPopBefore);
    UIExtension::OpenUIForm(UIFormId::AccountLoginForm);
}

void MainMenu::Suggest()
{
    DailyGuideManager::OpenDailyGuideForm();
}

void MainMenu::OpenStarterPackFormToday()
{
    StarterPackManager::OfferToday();
}

} // namespace Corvane
