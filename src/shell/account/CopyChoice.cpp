#include "shell/account/CopyChoice.h"

#include "core/GameEntry.h"
#include "core/screens/UIExtension.h"
#include "engine/base/Log.h"
#include "online/cloud/FirebaseDatabaseManager.h"
#include "services/AccountService.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

bool CopyChoice::IsDue()
{
    const CurrencyManager& store = CurrencyManager::Instance();
    return services::AccountService::Current->CurrentUser() && !store.GetFirebaseLoginUserId().empty() &&
           store.GetSyncDataTime().empty();
}

engine::Task<CopyChoice::Outcome> CopyChoice::Settle()
{
    const FirebaseDatabaseManager::DataComparisonResult result =
        co_await FirebaseDatabaseManager::CompareLocalAndFirebaseData();
    if (!result.Success) {
        engine::Log::Debug("The copy in the cloud can not be compared: {0}", result.ErrorMessage);
        co_return Outcome::Failed;
    }
    const bool isOthers = result.HasCloudData && !result.IsOwn;
    if (isOthers && (IsDue() || result.HasDifferences)) {
        CurrencyManager::Instance().ResetSyncDataTime();
        UIExtension::OpenUIForm(UIFormId::AccountLoginDataSyncForm, result.Pairs);
        co_return Outcome::Asked;
    }
    if (!IsDue())
        co_return Outcome::Clear;
    const bool isThere = co_await FirebaseDatabaseManager::SyncFromLocalToFirebase();
    co_return isThere ? Outcome::Clear : Outcome::Failed;
}

engine::Task<> CopyChoice::Remind()
{
    CurrencyManager& store = CurrencyManager::Instance();
    if (store.GetFirebaseLoginUserId().empty())
        co_return;
    if (!services::AccountService::Current->CurrentUser())
        TellOfEndedSession();
    else if (IsDue())
        co_await Settle();
    else
        FirebaseDatabaseManager::SendMissing();
}

// Once.
void CopyChoice::TellOfEndedSession()
{
    CurrencyManager& store = CurrencyManager::Instance();
    if (store.GetSyncDataTime().empty())
        return;
    store.ResetSyncDataTime();
    const auto& texts = *GameEntry::Localization;
    UIExtension::OpenDialog(
        {.Mode = 2,
         .Title = texts.GetString("Account.Yours"),
         .Message = texts.GetString("SignIn.Ended"),
         .ConfirmText = texts.GetString("Sign Google"),
         .OnClickConfirm = [](const framework::UserData&) { UIExtension::OpenUIForm(UIFormId::AccountLoginForm); },
         .CancelText = texts.GetString("Dialog.CancelButton")});
}

} // namespace Corvane
