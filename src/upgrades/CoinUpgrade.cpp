/*
 * Runs the buying of steps for coins, while subclasses supply the count, the prices and the
 * format. LoadData turns the count into m_Step, which both the display and Upgrade rely on, so it
 * runs again after each purchase and on each event that may change price or purse. A press starts
 * Repeat, a release stops it, and OnTap buys a single step if Repeat has not bought already.
 * LogUpgrades closes the press with one report.
 */
#include "upgrades/CoinUpgrade.h"

#include "badges/RedPointManager.h"
#include "core/GameEntry.h"
#include "core/NumberUtility.h"
#include "core/UISoundManager.h"
#include "core/reports/SysEventLogger.h"
#include "core/screens/UIExtension.h"
#include "core/visual/ColorUtils.h"
#include "engine/scene/Fields.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

void CoinUpgrade::Describe(engine::Fields& f)
{
    f("priceText", priceText);
    f("Boost", m_BoostText);
    f("Coin", m_Coin);
    f("upgradeButton", upgradeButton);
    f("levelUpSkeleton", levelUpSkeleton);
    f("longPressDuration", longPressDuration);
    f("longPressInterval", longPressInterval);
}

void CoinUpgrade::OnEnabled()
{
    LoadData();
}

void CoinUpgrade::OnStarted()
{
    // The event brings a number that is of no use here, hence the lambda; LoadData reads the purse
    // itself.
    m_Events += CurrencyManager::OnCoinUpgrade.Subscribe([this](double) { LoadData(); });
    m_Events += CurrencyManager::OnAttriuteUpgrade.Subscribe(this, &CoinUpgrade::LoadData);
    m_Events += CurrencyManager::OnUpgradeCivilization.Subscribe(this, &CoinUpgrade::LoadData);
    upgradeButton->OnPress.Add(this, &CoinUpgrade::OnPointerDown);
    upgradeButton->OnRelease.Add(this, &CoinUpgrade::OnPointerUp);
}

void CoinUpgrade::LoadData()
{
    m_Step = StepAt(Count());
    const bool canPay = !m_Step.isMax && CurrencyManager::Instance().GetCoins() >= static_cast<double>(m_Step.price);
    m_ValueText->SetContent(Format(m_Step.value));
    // A boost of 1 would only repeat the value. With a value of 2 and a boost of 1.5 the text is
    // "×1.5 = " and the formatted 3.
    m_BoostText->SetContent(m_Step.boost == 1 ? ""
                                              : "×" + NumberUtility::SimplifyAndRoundNumber(m_Step.boost) + " = " +
                                                    Format(m_Step.value * m_Step.boost));
    m_Coin->SetActive(!m_Step.isMax);
    upgradeButton->SetInteractable(!m_Step.isMax);
    ColorUtils::ShowPrice(*upgradeButton, *priceText,
                          m_Step.isMax ? GameEntry::Localization->GetString("Upgrades.Max")
                                       : NumberUtility::FormatNumber(m_Step.price),
                          canPay);
    // At the maximum canPay is false, so ShowPrice has been told that the coins fall short. The
    // colour has to be corrected after that call.
    if (m_Step.isMax)
        ColorUtils::SetTextColorState(*priceText, true); // not too dear
}

void CoinUpgrade::Upgrade()
{
    CurrencyManager& store = CurrencyManager::Instance();
    if (m_Step.isMax)
        return UISoundManager::PlayButtonClickSound();
    if (store.GetCoins() < static_cast<double>(m_Step.price))
        return AnswerShortage();

    // Stands until the end of the method, so that the payment and the new count fall under the
    // same hold.
    const framework::HoldSaves together;
    const int count = Count() + 1;
    // Paid before LoadData, which replaces m_Step and with it the price.
    store.AddCoins(-static_cast<double>(m_Step.price), true);
    SaveCount(count);
    LoadData();
    m_IsLogDue = true;
    Celebrate();
}

// While the button is held, one burst and one sound stand for all that it buys meanwhile.
void CoinUpgrade::Celebrate()
{
    // A burst that has not played to its end is left alone; a finished or hidden one starts anew.
    const auto& track = levelUpSkeleton->Track();
    if (levelUpSkeleton->Object().IsActive() && track && track->time < track->Length())
        return;
    levelUpSkeleton->Object().SetActive(true);
    levelUpSkeleton->Play(m_Animation, false);
    UISoundManager::PlayCardUpgradeSound();
}

// Where coins are to be had is told by the shop, which is not there yet.
bool CoinUpgrade::ShowCoinTips()
{
    constexpr int SomeCards = 10;
    if (CurrencyManager::Instance().GetCardTotalBuyCount() < SomeCards)
        return false;
    UIExtension::OpenUIForm(UIFormId::CoinTipsForm, 1);
    return true;
}

void CoinUpgrade::AnswerShortage()
{
    if (!ShowCoinTips())
        UISoundManager::PlayButtonClickSound();
}

void CoinUpgrade::OnPointerDown()
{
    m_HasRepeated = false;
    // No second Repeat may run beside an earlier one, or the held button would buy at double pace.
    StopRoutine(m_Repeat);
    m_Repeat = StartRoutine(Repeat());
}

engine::Routine CoinUpgrade::Repeat()
{
    // With the default values, a hold of one second buys at 0.5, 0.58 and so on up to 0.98
    // seconds: about seven steps.
    co_await engine::Seconds(longPressDuration);
    m_HasRepeated = true;
    while (true) {
        Upgrade();
        co_await engine::Seconds(longPressInterval);
    }
}

void CoinUpgrade::OnPointerUp()
{
    StopRoutine(m_Repeat);
    LogUpgrades();
}

void CoinUpgrade::OnTap()
{
    // A tap that ends a long hold is swallowed here, and the flag is cleared for the next one.
    if (std::exchange(m_HasRepeated, false))
        return;
    Upgrade();
    LogUpgrades();
}

// One report a press, however many steps it bought.
void CoinUpgrade::LogUpgrades()
{
    // Release and tap both come here. Whichever finds a purchase reports it and clears the flag,
    // so the other sends nothing.
    if (!std::exchange(m_IsLogDue, false))
        return;
    RedPointManager::SetRedPointVisible(RedPointId::Evolution_Upgrades, false);
    SysEventLogger::LogEvent({.Function = SysLogEnum::FunctionNameFirst::Upgrade,
                              .Action = SysLogEnum::ActionType::Upgrade,
                              .ActionObject = m_Logged,
                              .ActionObjectId = Count(),
                              .ConsumeType = SysLogEnum::ConsumeType::Coin,
                              .Quantity = m_Step.price});
}

} // namespace Corvane
