/*
 * Signs the player in with a Google account, pays the first-time reward and lets CopyChoice settle
 * which progress goes on. A press opens the waiting overlay; the account service answers with a
 * message, SignIn stores the new user, and Settle's outcome picks the label. If an earlier sign-in
 * left that decision open, a press goes straight to Settle. The coroutines reach the form through
 * a Ref and test it after a wait, since the form may be gone by then.
 */
#include "shell/account/AccountLoginForm.h"

#include "core/reports/SysEventLogger.h"
#include "core/screens/PayLoadForm.h"
#include "core/screens/UIExtension.h"
#include "engine/base/Log.h"
#include "engine/scene/Fields.h"
#include "framework/settings/SettingComponent.h"
#include "rewards/FlyType.h"
#include "rewards/RewardEffectManager.h"
#include "services/AccountService.h"
#include "services/ServerAccounts.h"
#include "shell/account/AccountWait.h"
#include "shell/account/CopyChoice.h"
#include "state/CurrencyManager.h"

#include <algorithm>
#include <stdexcept>

using engine::Log;
using services::AccountService;

namespace Corvane
{

REGISTER_COMPONENT(AccountLoginForm);

namespace
{

constexpr int64_t FirstReward = 200; // diamonds
constexpr float HalfReward = 95;     // of the row that promises them

constexpr const char *SignInLabel = "Sign Google", *LoadingLabel = "Loading...", *ConnectedLabel = "Connected";

void LogAccount(SysLogEnum::ActionType action)
{
    SysEventLogger::LogEvent({SysLogEnum::FunctionNameFirst::Account, action});
}

// Asked counts as connected too: the sign-in itself has worked, even if the player has yet to
// choose.
const char* LabelAfter(CopyChoice::Outcome outcome)
{
    return outcome == CopyChoice::Outcome::Failed ? SignInLabel : ConnectedLabel;
}

} // namespace

void AccountLoginForm::Describe(engine::Fields& f)
{
    f("closeButton", closeButton);
    f("loginButton", loginButton);
    f("loginButtonText", loginButtonText);
    f("Reward", m_Reward);
    f("Promise", m_Promise);
    f("SignInWithGoogleEmail", &AccountLoginForm::SignInWithGoogleEmail);
}

void AccountLoginForm::OnInit(const framework::UserData& userData)
{
    UGuiForm::OnInit(userData);
    CheckReadiness();
}

void AccountLoginForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    ShowReward();
}

void AccountLoginForm::ShowReward()
{
    m_Reward->SetActive(IsRewardLeft());
    // With the reward's row hidden, the promise shifts by -95 vertically to make up for it.
    m_Promise->Rect()->SetAnchoredPosition({0, IsRewardLeft() ? 0 : -HalfReward});
}

void AccountLoginForm::OnClose(bool isShutdown, const framework::UserData& userData)
{
    UGuiForm::OnClose(isShutdown, userData);
    // Ends the waiting overlay too, at once and without ClosePayLoad's delay.
    PayLoadForm::OnPayLoadClose.Raise();
}

engine::Task<> AccountLoginForm::CheckReadiness()
{
    const Self self(this);
    // OnInit does not wait for this, so the form can be used before the answer is there. Until the
    // flag is set, a press only logs and puts the button back.
    const std::string status = co_await AccountService::Current->CheckDependencies();
    if (status != AccountService::Available)
        Log::Info("无法初始化 Firebase: {0}", status);
    else if (self)
        self->m_IsFirebaseInitialized = true;
}

void AccountLoginForm::SignInWithGoogleEmail()
{
    loginButtonText->SetKey(LoadingLabel);
    closeButton->SetActive(false);
    if (!m_IsFirebaseInitialized) {
        Log::Info("Firebase 尚未初始化，无法登录");
        return Finish(SignInLabel);
    }
    UIExtension::OpenUIForm(UIFormId::PayLoadForm);
    const Self self(this);
    if (CopyChoice::IsDue()) { // he is signed in, and only the rest has failed
        SettleCopy(self);
        return;
    }
    AccountService::Current->LaunchSignIn(
        [self](const std::string& message) { OnGoogleSignInSuccess(self, message); },
        [self](const std::string& code) {
            // Only the form's own changes depend on the Ref; the overlay is a separate screen and
            // is closed either way.
            if (self)
                self->OnGoogleSignInFailed(code);
            ClosePayLoad();
        });
}

engine::Task<> AccountLoginForm::SettleCopy(Self self)
{
    const CopyChoice::Outcome outcome = co_await CopyChoice::Settle();
    if (self)
        self->Finish(LabelAfter(outcome));
    ClosePayLoad();
}

void AccountLoginForm::OnGoogleSignInFailed(const std::string& code)
{
    Log::Info("Google Sign-In Failed: {0}", code);
    Finish(SignInLabel);
}

void AccountLoginForm::Finish(const char* label)
{
    loginButtonText->SetKey(label);
    closeButton->SetActive(true);
}

// The message is taken by value, because the caller's string may be gone while the coroutine still
// waits.
engine::Task<> AccountLoginForm::OnGoogleSignInSuccess(Self self, std::string message)
{
    const size_t bar = message.find('|');
    // Exactly one bar is accepted: "abc|me" gives the token "abc" and the email "me", while "abc"
    // and "a|b|c" are refused.
    if (bar == message.npos || message.find('|', bar + 1) != message.npos) {
        Log::Info("The sign-in message is invalid.");
        if (self)
            self->closeButton->SetActive(true); // the label stays
    } else {
        const std::string idToken = message.substr(0, bar), email = message.substr(bar + 1);
        co_await SignIn(self, idToken, email);
    }
    ClosePayLoad();
}

// A player who signs in with another account keeps the old one until the server has accepted the new.
engine::Task<> AccountLoginForm::SignIn(Self self, std::string idToken, std::string email)
{
    const char* label = SignInLabel;
    CurrencyManager& store = CurrencyManager::Instance();
    // Read before anything is stored, so that the catch block can put a former account back, even
    // when Settle throws after the new one was saved.
    const std::string oldId = store.GetFirebaseLoginUserId(), oldAccount = store.GetUserLoginAccount();
    try {
        const std::optional<services::User> user = co_await AccountService::Current->SignIn(idToken);
        if (user) {
            Log::Info("Firebase 登录成功");
            {
                const framework::HoldSaves together;
                store.SaveFirebaseLoginUserId(user->id);
                store.SaveUserLoginAccount(email);
                // An empty sync time makes CopyChoice::IsDue() true for the new user, so the
                // decision stays open until it is settled, and a press after a failure takes it up
                // again.
                store.ResetSyncDataTime();
            }
            if (self)
                self->GiveFirstReward();
            // Comes after the reward, so the new diamonds are already in the local progress when
            // it is compared or sent.
            label = LabelAfter(co_await CopyChoice::Settle());
            LogAccount(SysLogEnum::ActionType::AccountLogin);
        } else {
            Log::Info("Firebase login failed - user is old");
            LogAccount(SysLogEnum::ActionType::AccountLoginUserNull);
        }
    }
    catch (const std::exception& error) {
        Log::Info("OnGoogleSignInSuccess exception: {0}", error.what());
        const framework::HoldSaves together;
        if (!oldId.empty())
            store.SaveFirebaseLoginUserId(oldId);
        if (!oldAccount.empty())
            store.SaveUserLoginAccount(oldAccount);
        LogAccount(SysLogEnum::ActionType::AccountLoginFail);
    }
    // A caught exception ends here too, so the close button comes back after a failure as well.
    if (self)
        self->Finish(label);
}

bool AccountLoginForm::IsRewardLeft()
{
    return !CurrencyManager::Instance().GetLoginRewardClaimed() && services::ServerAccounts::KnownAddresses().empty();
}

void AccountLoginForm::GiveFirstReward()
{
    CurrencyManager& store = CurrencyManager::Instance();
    if (store.GetLoginRewardClaimed())
        return;
    {
        const framework::HoldSaves together;
        store.AddDiamonds(FirstReward, false);
        // Stored along with the payment, so that the test above stops a second one.
        store.SaveLoginRewardClaimed();
    }
    Log::Info("首次登录奖励：发放200钻石");
    RewardEffectManager::Instance()->AddDiamondsEffect(loginButton.Get(), FirstReward,
                                                       static_cast<int>(FlyType::DiamondsUi));
    ShowReward();
}

} // namespace Corvane
