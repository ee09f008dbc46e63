// The offers among the entries of the main screen.

#include "shell/MainMenu.h"

#include "badges/RedPointManager.h"
#include "core/screens/UIExtension.h"
#include "engine/scene/Fields.h"
#include "rewards/Counters.h"
#include "shop/coins/DoubleCoinManager.h"
#include "shop/fund/FundItem.h"
#include "shop/fund/FundManager.h"
#include "shop/medals/PayMoreManager.h"
#include "shop/packs/StarterPackForm.h"
#include "shop/packs/StarterPackManager.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

void MainMenu::DescribeOffers(engine::Fields& f)
{
    f("foud", foud);
    f("doubleCoins", doubleCoins);
    f("doubleCoinsText", doubleCoinsText);
    f("starterPack", starterPack);
    f("buildingPack", buildingPack);
    f("payMoreButton", payMoreButton);
    f("payMoreRedPoint", payMoreRedPoint);
    f("OpenFoud", &MainMenu::OpenFoud);
    f("OpenDoubleCoins", &MainMenu::OpenDoubleCoins);
    f("OpenStarterPack", &MainMenu::OpenStarterPack);
    f("OpenPayMore", &MainMenu::OpenPayMore);
}

void MainMenu::FollowOffers()
{
    // Each event refreshes only its own entry; RefreshOffers does them all.
    m_Events += FundItem::OnFundGetInSuccess.Subscribe(this, &MainMenu::refreshFundIcon);
    m_Events += DoubleCoinManager::OnDoubleCoinGetSuccess.Subscribe(this, &MainMenu::refreshDoubleCoinsInfo);
    m_Events += StarterPackForm::OnPaySuccess.Subscribe(this, &MainMenu::refreshStarterPack);
    m_Events += PayMoreManager::OnPayMoreMedalNumUpgrade.Subscribe(this, &MainMenu::RefreshPayMoreInfo);
}

void MainMenu::RefreshOffers()
{
    // Must come before the question below, which reads the state that this call sets.
    refreshFundIcon();
    if (foud->IsActiveSelf())
        RedPointManager::Refresh(RedPointId::Fund);
    refreshDoubleCoinsInfo();
    buildingPack->SetActive(CurrencyManager::Instance().IsBuildingPackOpen());
    refreshStarterPack();
    RefreshPayMoreInfo();
}

void MainMenu::refreshFundIcon()
{
    foud->SetActive(FundManager::isOpen());
}

// Has three states. Before the hour begins `left` is empty: the entry shows no text and no timer
// runs. During the hour it shows the time left and looks again every 10 seconds. Once it is over,
// entry and text vanish and the timer is not renewed.
void MainMenu::refreshDoubleCoinsInfo()
{
    constexpr double BetweenLooks = 10;
    const auto left = DoubleCoinManager::CalculateTimeDifference();
    const bool isOver = DoubleCoinManager::IsOver();
    doubleCoins->SetActive(CurrencyManager::Instance().IsDoubleCoinOpen() && !isOver);
    doubleCoinsText->SetContent(isOver ? "" : left.value_or(""));
    // Events and taps lead here as well; without this stop each of them would add another chain of
    // timers.
    StopRoutine(m_GoldenHour);
    if (left && !isOver)
        m_GoldenHour = CallAfter(BetweenLooks, [this] { refreshDoubleCoinsInfo(); });
}

void MainMenu::refreshStarterPack()
{
    starterPack->SetActive(CurrencyManager::Instance().IsStarterPackOpen() && !StarterPackManager::IsTaken());
}

void MainMenu::RefreshPayMoreInfo()
{
    // Set first, because the target of the medals below depends on whether this button is active.
    payMoreButton->SetActive(PayMoreManager::IsPayMoreOpen() && !PayMoreManager::HasAllRewardGet());
    payMoreRedPoint->SetActive(RedPointManager::GetRedPointVisible(RedPointId::PayMore));
    // Medals fly to their entry; from another tab, to the one where it is.
    engine::SceneObject* entry = payMoreButton->IsActive() ? payMoreButton.Get() : Object().FindDeep("_missionButton");
    Counters::Set(Counter::OfferMedals, entry);
}

void MainMenu::OpenFoud()
{
    UIExtension::OpenUIForm(UIFormId::FoudForm, 1);
}

void MainMenu::OpenDoubleCoins()
{
    // The last look may be up to 10 seconds old. If the hour has ended since, the tap removes the
    // entry and opens nothing.
    refreshDoubleCoinsInfo();
    if (!DoubleCoinManager::IsOver())
        UIExtension::OpenUIForm(UIFormId::DoubleCoinsForm, 1);
}

void MainMenu::OpenStarterPack()
{
    UIExtension::OpenUIForm(UIFormId::StarterPackForm, 1);
}

void MainMenu::OpenPayMore()
{
    // Goes out at the tap, but only for now: the next RefreshPayMoreInfo asks RedPointManager
    // again and may light it once more.
    payMoreRedPoint->SetActive(false);
    UIExtension::OpenUIForm(UIFormId::PayMoreForm);
}

} // namespace Corvane
