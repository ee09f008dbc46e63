/*
 * Decides whether the local progress or the cloud copy goes on, and asks the player only when both
 * have a claim. An empty sync time beside a stored login marks an open decision, and Settle,
 * FindNewest and TellOfEndedSession empty it for that purpose. IsOpen starts Remind when the last
 * answer is too old; Remind runs Ask, which follows the newest camp and then settles or sends. The
 * running tasks are shared, so callers who come meanwhile join them.
 */
#include "shell/account/CopyChoice.h"

#include "core/GameEntry.h"
#include "core/screens/UIExtension.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "online/cloud/FirebaseDatabaseManager.h"
#include "services/AccountService.h"
#include "shell/account/AccountWait.h"
#include "state/BattleState.h"
#include "state/CurrencyManager.h"
#include "state/PlayerRun.h"

#include <optional>

namespace Corvane
{
namespace
{

// Each is under way once at most.
std::optional<engine::Task<CopyChoice::Camp>> s_Following;
std::optional<engine::Task<>> s_Asking;
double s_AskedAt = 0; // by the seconds that have really passed
// An answer that belongs to one run must not be taken for the next, so the tasks and the time are
// dropped together.
const auto s_ForgetWithPlayer = PlayerRun::AtEnd([] {
    s_Following.reset();
    s_Asking.reset();
    s_AskedAt = 0;
});
// Zero makes the last answer look old, so that IsOpen asks again without waiting out its interval.
const auto s_AskAnew = FirebaseDatabaseManager::OnLeftBehind.Subscribe([] { s_AskedAt = 0; });

} // namespace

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
    if (BattleState::IsAway()) // he is asked when he is back
        co_return Outcome::Failed;
    const bool isOthers = result.HasCloudData && !result.IsOwn;
    // Another device's data leads to a question if a decision is open or the two sides differ. If
    // neither holds, there is nothing to choose.
    if (isOthers && (IsDue() || result.HasDifferences)) {
        // Keeps the decision open while the player looks at both, so IsDue() holds from here on.
        CurrencyManager::Instance().ResetSyncDataTime();
        UIExtension::OpenUIForm(UIFormId::AccountLoginDataSyncForm, result.Pairs);
        co_return Outcome::Asked;
    }
    if (!IsDue())
        co_return Outcome::Clear;
    // The cloud has no data or only this device's own, so sending the local progress settles the
    // open decision.
    const bool isThere = co_await FirebaseDatabaseManager::SyncFromLocalToFirebase();
    co_return isThere ? Outcome::Clear : Outcome::Failed;
}

engine::Task<CopyChoice::Camp> CopyChoice::Follow()
{
    if (!s_Following || s_Following->IsDone())
        s_Following = FindNewest();
    return *s_Following;
}

engine::Task<CopyChoice::Camp> CopyChoice::FindNewest()
{
    CurrencyManager& store = CurrencyManager::Instance();
    if (IsDue())
        co_return Camp::Disputed;
    const bool isLeftBehind = co_await FirebaseDatabaseManager::IsContinuedElsewhere();
    if (!isLeftBehind)
        co_return Camp::Newest;
    // Something was done here that the copy lacks, so replacing would lose it; the player has to
    // choose.
    if (FirebaseDatabaseManager::HasOwnDeeds()) {
        store.ResetSyncDataTime();
        co_return Camp::Disputed;
    }
    const bool isPlaying = !UIExtension::HasUIForm(UIFormId::StartForm);
    if (isPlaying)
        UIExtension::OpenUIForm(UIFormId::PayLoadForm);
    // Passed on as a function, because a battle or a new deed may begin while the copy is being
    // fetched.
    const auto isWelcome = [] { return !BattleState::IsAway() && !FirebaseDatabaseManager::HasOwnDeeds(); };
    const bool isReplaced = co_await FirebaseDatabaseManager::GoOnFromCopy(isWelcome);
    if (isReplaced)
        store.ReStart();
    else if (isPlaying)
        ClosePayLoad();
    // A copy that could not be taken over counts as disputed, which makes Ask go on to Settle.
    co_return isReplaced ? Camp::Replaced : Camp::Disputed;
}

engine::Task<> CopyChoice::Remind()
{
    if (!s_Asking || s_Asking->IsDone())
        s_Asking = Ask();
    return *s_Asking;
}

engine::Task<> CopyChoice::Ask()
{
    // Set before the first wait, so IsOpen measures from the start of the question and not from
    // its answer.
    s_AskedAt = engine::Clock::RealTime();
    if (CurrencyManager::Instance().GetFirebaseLoginUserId().empty())
        co_return;
    if (!services::AccountService::Current->CurrentUser()) {
        TellOfEndedSession();
        co_return;
    }
    const Camp camp = co_await Follow();
    if (camp == Camp::Disputed)
        co_await Settle();
    else if (camp == Camp::Newest)
        FirebaseDatabaseManager::SendMissing();
}

bool CopyChoice::IsOpen(double seconds)
{
    constexpr double LongestWait = 1; // a server that does not answer keeps nobody
    if (CurrencyManager::Instance().GetFirebaseLoginUserId().empty())
        return false;
    const double now = engine::Clock::RealTime();
    // With 30 seconds and a last question at 100, a call at 131 asks anew and sets the time to
    // 131. The result is then true until 132, or until the answer comes if that is sooner.
    if (now > s_AskedAt + seconds)
        Remind();
    return s_Asking && !s_Asking->IsDone() && now < s_AskedAt + LongestWait;
}

// Once.
void CopyChoice::TellOfEndedSession()
{
    CurrencyManager& store = CurrencyManager::Instance();
    // The sync time doubles as the mark: it is emptied below, so the next call returns here and
    // the dialog does not come back.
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
