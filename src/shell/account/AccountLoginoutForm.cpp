/*
 * Shows who is signed in and how old the cloud copy is, and leads the player out of the account.
 * SignOutPrecheck first tries to bring the copy up to date, then opens the confirm form with a
 * warning if something is still unsaved. Only that form's button reaches SignOut, which wipes the
 * local settings and ends the game. The warning travels between the two forms as a plain string,
 * where empty means that nothing will be lost.
 */
#include "shell/account/AccountLoginoutForm.h"

#include "core/GameEntry.h"
#include "core/LocalStringUtils.h"
#include "core/reports/SysEventLogger.h"
#include "core/screens/UIExtension.h"
#include "engine/FrameLoop.h"
#include "engine/base/Clock.h"
#include "engine/base/Dates.h"
#include "engine/base/Log.h"
#include "engine/platform/Store.h"
#include "engine/scene/Fields.h"
#include "online/cloud/FirebaseDatabaseManager.h"
#include "services/AccountService.h"
#include "shell/account/AccountWait.h"
#include "shell/account/CopyChoice.h"
#include "state/CurrencyManager.h"

using engine::Log;
using services::AccountService;

namespace Corvane
{

REGISTER_COMPONENT(AccountLoginoutForm);
REGISTER_COMPONENT(AccountLoginoutConfirmForm);

void AccountLoginoutForm::Describe(engine::Fields& f)
{
    f("m_LogininfoText", m_LogininfoText);
    f("syncedTimeText", syncedTimeText);
    f("SignOutPrecheck", &AccountLoginoutForm::SignOutPrecheck);
}

void AccountLoginoutForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    const std::optional<services::User> user = AccountService::Current->CurrentUser();
    m_LogininfoText->Object().SetActive(user.has_value());
    if (user) {
        const auto known = [](const std::string& text) { return text.empty() ? "none" : text; };
        m_LogininfoText->SetContent(GameEntry::Localization->GetString("当前登录用户: ") + known(user->displayName) +
                                    " (" + known(user->email) + ")");
    }
    ShowSyncAge();
}

void AccountLoginoutForm::ShowSyncAge()
{
    const std::string age = SyncAge();
    // An empty age hides the line altogether, as when no sync time is stored or it can't be
    // parsed.
    syncedTimeText->Object().SetActive(!age.empty());
    syncedTimeText->SetContent(age);
}

std::string AccountLoginoutForm::SyncAge()
{
    const auto last = engine::Dates::Parse(CurrencyManager::Instance().GetSyncDataTime(), engine::Dates::Minute);
    if (!last)
        return "";
    std::string age = FormatTimeDifference(engine::Clock::LocalNow() - *last);
    // FormatTimeDifference gives nothing for zero or less, so such an age is shown as under an
    // hour.
    if (age.empty()) // the clock was set back
        age = "< 1" + GameEntry::Localization->GetString("short4h");
    return LocalStringUtils::ReplaceContent4BracketedOrNum(GameEntry::Localization->GetString("Synced Time"),
                                                           LocalStringUtils::TrimSpacesAndHtmlTags(age));
}

std::string AccountLoginoutForm::FormatTimeDifference(double seconds)
{
    if (seconds <= 0)
        return "";
    const auto unit = [](const char* key) { return GameEntry::Localization->GetString(key); };
    const auto allHours = static_cast<int64_t>(seconds / 3600);
    // Whole hours are split and parts of an hour dropped: 185000 seconds are 51 hours, so 2 days
    // and 3 hours. A part that is zero is left out, so 86400 seconds show the day alone, and 1800
    // show "< 1" with the hour's unit.
    const int64_t days = allHours / 24, hours = allHours % 24;
    if (allHours == 0)
        return "< 1" + unit("short4h");
    return (days > 0 ? std::to_string(days) + unit("short4d") : "") +
           (hours > 0 ? std::to_string(hours) + unit("short4h") : "");
}

void AccountLoginoutForm::SignOutPrecheck()
{
    if (AccountService::Current->CurrentUser())
        SaveAndAsk();
    else
        Log::Info("当前没有用户登录，无需登出");
}

engine::Task<> AccountLoginoutForm::SaveAndAsk()
{
    const CurrencyManager& store = CurrencyManager::Instance();
    UIExtension::OpenUIForm(UIFormId::PayLoadForm);
    // While a choice between two camps is due, nothing may be sent, or this device's progress
    // would overwrite the other before the player has chosen.
    if (!store.IsCopyComplete() && !CopyChoice::IsDue())
        co_await FirebaseDatabaseManager::SyncFromLocalToFirebase();
    // The upload's own result is not used; the store is asked again, so a skipped upload and a
    // failed one both lead to the warning.
    const std::string loss =
        store.IsCopyComplete() ? "" : GameEntry::Localization->GetString("Account.OutLost") + "\n" + SyncAge();
    UIExtension::OpenUIForm(UIFormId::AccountLoginoutConfirmForm, loss);
    ClosePayLoad();
}

void AccountLoginoutForm::SignOut()
{
    // Tested again, because the confirm form calls this directly and the session may have ended
    // since the precheck. Without a user the local progress is left alone.
    if (!AccountService::Current->CurrentUser()) {
        Log::Info("当前没有用户登录，无需登出");
        return;
    }
    AccountService::Current->SignOut();
    SysEventLogger::LogEvent({SysLogEnum::FunctionNameFirst::Account, SysLogEnum::ActionType::AccountLoginOut});
    engine::Store::Settings().RemoveAll();
    engine::Store::Settings().Freeze();
    engine::FrameLoop::Quit();
}

void AccountLoginoutConfirmForm::Describe(engine::Fields& f)
{
    f("Words", m_Words);
    f("SignOut", &AccountLoginoutConfirmForm::SignOut);
}

void AccountLoginoutConfirmForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    const std::string loss = userData.Or(std::string());
    // Without a loss the text falls back to its own pattern.
    m_Words->SetContent(loss.empty() ? m_Words->Pattern() : loss);
}

} // namespace Corvane
