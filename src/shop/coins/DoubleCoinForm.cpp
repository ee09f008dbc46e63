/*
 * Shows the timed double coins as not begun, running, or running beside an owned bundle. OnOpen
 * and the success event both lead to RefreshTime, which asks DoubleCoinManager and closes the form
 * when the time is over. The same button first begins the time and later leads to the bundle's
 * screen, so Claim asks for the state again at each press.
 */
#include "shop/coins/DoubleCoinForm.h"

#include "badges/RedPointManager.h"
#include "core/GameEntry.h"
#include "core/UISoundManager.h"
#include "core/reports/SysEventLogger.h"
#include "core/screens/UIExtension.h"
#include "core/visual/AnimationUtils.h"
#include "engine/scene/Fields.h"
#include "engine/ui/SecondTap.h"
#include "shop/coins/DoubleCoinManager.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

REGISTER_COMPONENT(DoubleCoinForm);

namespace
{

// A factor of 1 changes nothing, so only more than 1 counts as a bundle.
bool OwnsBundle()
{
    return CurrencyManager::Instance().GetBattleCoinMultiply2() > 1;
}

} // namespace

void DoubleCoinForm::Describe(engine::Fields& f)
{
    f("timeDescText", timeDescText);
    f("titleText", titleText);
    f("Words", m_Words);
    f("claimButton", claimButton);
    f("claimButtonText", claimButtonText);
    f("Free", m_Free);
}

void DoubleCoinForm::OnInit(const framework::UserData& userData)
{
    UGuiForm::OnInit(userData);
    claimButton->OnClick.Add(this, &DoubleCoinForm::Claim);
    // Claim sets this off by way of GetDoubleCoinReward, and so the open form turns from the offer
    // to the countdown. The subscription is made once in OnInit, not at each opening, hence the
    // question whether the form is available.
    m_Events += DoubleCoinManager::OnDoubleCoinGetSuccess.Subscribe([this] {
        if (IsAvailable())
            RefreshTime();
    });
}

void DoubleCoinForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    RedPointManager::SetRedPointVisible(RedPointId::DoubleCoins, false);
    RefreshTime();
    UISoundManager::PlayButtonClickSound();
}

void DoubleCoinForm::OnClose(bool isShutdown, const framework::UserData& userData)
{
    AnimationUtils::Instance().StopBreathingAnimation(&timeDescText->Object());
    UGuiForm::OnClose(isShutdown, userData);
}

void DoubleCoinForm::RefreshTime()
{
    const auto left = DoubleCoinManager::CalculateTimeDifference();
    m_Free->SetActive(!left || !OwnsBundle());
    if (!left)
        return; // the button begins it
    // Once there is a text, IsOver only asks whether the seconds left are below 0, which keeps
    // "-1" out of the countdown.
    if (DoubleCoinManager::IsOver())
        return Close();
    timeDescText->Object().SetActive(!OwnsBundle());
    if (OwnsBundle()) {
        titleText->SetKey("Buyx2CoinForm2");
        m_Words->SetKey("Shop.TwiceInfo");
        claimButtonText->SetKey("Dialog.ConfirmButton");
        return;
    }
    timeDescText->SetContent(GameEntry::Localization->GetString("Countdown") + ": " + *left);
    claimButtonText->SetKey("Buyx2CoinForm2");
    AnimationUtils::Instance().StartBreathingAnimation(&timeDescText->Object(), 1.2f, 0.7f);
}

void DoubleCoinForm::Claim()
{
    UISoundManager::PlayButtonClickSound();
    if (!DoubleCoinManager::CalculateTimeDifference()) {
        SysEventLogger::LogEvent({SysLogEnum::FunctionNameFirst::DoubleCoin, SysLogEnum::ActionType::Claim});
        engine::SecondTap::Ignore(); // the button leads to the shop from now on
        return DoubleCoinManager::GetDoubleCoinReward();
    }
    if (!OwnsBundle())
        UIExtension::OpenUIForm(UIFormId::Buyx2CoinForm);
    Close();
}

} // namespace Corvane
