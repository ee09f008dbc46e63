/*
 * A change in the saved settings starts a chain: NoteChanges takes away the flag of a complete
 * copy, gathers the names that changed and puts off a call of SendMissing. SendMissing loops until
 * the copy is whole again, and sends either those names or everything; Follow waits for the answer
 * and alone decides what the copy still lacks. The other way, FetchCopy reads the cloud and Apply
 * writes it over the save, after which the store is frozen. The names and s_LacksMore live in
 * memory only, while the flags in the settings outlast the game. Whatever talks to the database
 * passes PreCheck first.
 */
#include "online/cloud/FirebaseDatabaseManager.h"

#include "core/GameEntry.h"
#include "core/NumberUtility.h"
#include "core/reports/SysEventLogger.h"
#include "engine/base/Clock.h"
#include "engine/base/Delay.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/platform/Reachability.h"
#include "engine/platform/Saving.h"
#include "engine/platform/Store.h"
#include "engine/ui/Touch.h"
#include "online/cloud/CloudEntry.h"
#include "online/cloud/CloudValue.h"
#include "online/cloud/ServerDataManager.h"
#include "services/AccountService.h"
#include "services/CloudDatabase.h"
#include "state/BattleState.h"
#include "state/CurrencyManager.h"
#include "state/PlayerRun.h"

#include <algorithm>
#include <fmt/ranges.h>
#include <iterator>
#include <optional>
#include <utility>
#include <vector>

namespace Corvane
{

using engine::Json;
using engine::JsonText;
using engine::Log;
using engine::ParseJson;
using engine::Task;
using services::AccountService;
using services::CloudDatabase;
using Action = SysLogEnum::ActionType;

namespace
{

void Report(Action action)
{
    SysEventLogger::LogEvent({SysLogEnum::FunctionNameFirst::Account, action});
}

// Where the copy of whoever is signed in now lies.
std::string Node()
{
    // Worked out anew at each call, so a node kept from before a wait shows, by comparison,
    // whether somebody else has signed in meanwhile.
    return "users/" + Store().GetFirebaseLoginUserId();
}

// What has changed since the copy was complete, or was last sent to. Where the copy lacks more than that, nobody knows
// what, and all of it must go.
std::set<std::string> s_Changed;
// True at the start because s_Changed does not outlast the game: if the flag of a complete copy is
// missing then, the names are lost and only a whole copy helps. NoteChanges sets it to false when
// it still finds the flag.
bool s_LacksMore = true;

// While it is 0, any press in this run counts as later than the last complete copy.
double s_CompleteSince = 0; // in unscaled time

// What changes by the clock while nobody touches the device is not his doing: he loses nothing with it. But a wheel
// stops, and pays, seconds after the finger.
bool IsHisDoing()
{
    // With a copy complete at 100 and the last press at 95, a change at 103 is still his, since
    // 103 < 95 + 10; one at 106 is the clock's.
    constexpr double LongestDeed = 10;
    const double press = engine::Touch::LastPress();
    return BattleState::IsAway() || press > s_CompleteSince ||
           (press > 0 && engine::Clock::UnscaledTime() < press + LongestDeed);
}

bool s_HasFailed = false; // the last update

// An empty transfer time means that he has yet to choose between two copies. It makes this false,
// which ends the loop in SendMissing.
bool IsMissing()
{
    return AccountService::Current->CurrentUser() && !Store().GetSyncDataTime().empty() && !Store().IsCopyComplete();
}

// Names gathered for the former player may stay in s_Changed: while s_LacksMore is set the next
// update is a whole copy, and that clears them.
const auto s_ForgetWithPlayer = PlayerRun::OnOtherPlayer.Subscribe([] {
    s_LacksMore = true;
    s_HasFailed = false;
});

// The copy was complete, and is so no more: it lacks what he had done.
void NoteLoss(const CloudDatabase::WasPutBack& error)
{
    Log::Info("The copy in the cloud is older than it was: {0}", error.what());
    s_LacksMore = true;
    // Without the second flag HasOwnDeeds says yes, so what he did here is not given up for the
    // older copy without asking him.
    for (const char* key : {Saved::CopyIsComplete.key, Saved::CopyLacksNoDeed.key})
        GameEntry::Setting->RemoveSetting(key);
    GameEntry::Setting->Save();
}

// Set for the whole loop of SendMissing, pauses included, so that two loops never send at once.
bool s_IsSending = false;

void NoteChanges()
{
    engine::Store& settings = engine::Store::Settings();
    if (settings.IsFrozen() ||
        !settings.Has(Saved::FirebaseUserId.key)) // players without an account pay nothing for it
        return;
    // Settings that belong to this device or this moment are left out. If nothing else changed,
    // the copy stays complete and nothing is sent.
    std::set<std::string> changed;
    std::ranges::copy_if(settings.Changed(), std::inserter(changed, changed.end()), &CloudEntry::Travels);
    if (changed.empty())
        return;
    // The flag still being there proves that the copy lacked nothing before this save, so from
    // here the names in s_Changed tell everything. It must be asked before it is removed below.
    if (settings.Has(Saved::CopyIsComplete.key)) {
        s_LacksMore = false;
        settings.Set(Saved::CopyLacksNoDeed.key, int64_t(1));
    }
    // This only ever removes. Once he has done something the copy lacks, later changes by the
    // clock do not bring the flag back; that takes a complete copy.
    if (IsHisDoing())
        settings.Remove(Saved::CopyLacksNoDeed.key);
    settings.Remove(Saved::CopyIsComplete.key);
    // Only names are kept, and a name once. Coins saved ten times while an update is on its way
    // make one entry, and the value is looked up when it is sent.
    s_Changed.merge(changed);
    // Several saves may each ask for this before it runs; the calls after the first find
    // s_IsSending set and return. A loop already running sees the missing flag by itself.
    if (!s_IsSending)
        engine::Delay::Call(0, [] { FirebaseDatabaseManager::SendMissing(); });
}
const auto s_Notes = engine::Saving::OnChange.Subscribe(NoteChanges);

struct Outcomes
{
    Action arrived, late, failed;
};
constexpr Outcomes OfWhole{Action::UpAccountData, Action::UpAccountDataOvertime, Action::UpAccountDataFail};
constexpr Outcomes OfChanges{Action::UpAccountDataKey, Action::UpAccountDataKeyOvertime, Action::UpAccountDataKeyFail};

// Waits for an update of that copy, and remembers what the copy lacks afterwards.
Task<bool> Follow(std::string node, Task<> update, bool isWhole)
{
    const Outcomes& outcomes = isWhole ? OfWhole : OfChanges;
    // Failure is assumed until something else is known. An update that did arrive, but for a copy
    // he has parted from, is reported so as well.
    Action outcome = outcomes.failed;
    try {
        const auto race = engine::Within(FirebaseDatabaseManager::TimeoutSeconds, update);
        const bool isConfirmed = (co_await race).has_value();
        // What was on its way before a sign-in or a data reset does not speak for another copy.
        const bool hasParted = node != Node() || (!isWhole && Store().GetSyncDataTime().empty());
        // A whole copy may arrive with no transfer time saved: sending it is one way to choose,
        // and the time is written right here.
        if (isConfirmed && !hasParted) {
            // The time and the flag reach the save together, so a killed game can't leave one
            // without the other.
            const framework::HoldSaves together;
            Store().SaveSyncDataTime();
            // A whole copy settles whatever was unknown; a change of some members leaves that as
            // it was.
            s_LacksMore = s_LacksMore && !isWhole;
            s_HasFailed = false;
            // The names were taken out before sending, so one found here has changed since. If
            // coins went out as 50 and became 60 on the way, the flag is withheld and the next
            // round sends 60.
            if (s_Changed.empty() && !s_LacksMore) {
                Store().SaveCopyComplete();
                s_CompleteSince = engine::Clock::UnscaledTime();
            } else if (!s_IsSending) // something has changed on the way
                engine::Delay::Call(0, [] { FirebaseDatabaseManager::SendMissing(); });
            Report(outcomes.arrived);
            co_return true;
        }
        if (!isConfirmed) {
            Log::Info("Firebase数据更新超时");
            outcome = outcomes.late;
        }
    } catch (const CloudDatabase::BelongsToAnother& error) {
        Log::Info("Another device has gone on from the copy in the cloud: {0}", error.what());
        // A refusal meant for a former player must not touch the flags of the present one.
        if (node == Node()) {
            if (FirebaseDatabaseManager::HasOwnDeeds())
                Store().ResetSyncDataTime(); // he plays on here, and chooses at the next quiet moment
            else
                Store().SaveCopyComplete(); // what was refused is no loss
            // Raised after the flags are settled, so that listeners get the final answer from
            // HasOwnDeeds.
            FirebaseDatabaseManager::OnLeftBehind.Raise();
        }
    } catch (const CloudDatabase::WasPutBack& error) {
        if (node == Node())
            NoteLoss(error); // the whole copy follows
    } catch (const std::exception& error) {
        Log::Info("更新用户数据失败: {0}", error.what());
    }
    // Every end but success comes here. The names that were sent have already left s_Changed, so
    // only a whole copy can make up for them.
    s_LacksMore = true;
    Report(outcome);
    co_return false;
}

} // namespace

// --- connection -----------------------------------------------------------------------------------------------------

Task<bool> FirebaseDatabaseManager::Initialize()
{
    Log::Info("Firebase Realtime Database 开始初始化");
    try {
        const Task<std::string> check = AccountService::Current->CheckDependencies();
        const auto race = engine::Within(TimeoutSeconds, check);
        // Empty means that no answer came in time; any text other than Available is the reason why
        // the service can't be used.
        const std::optional<std::string> status = co_await race;
        if (!status) {
            Log::Info("Firebase 依赖检查超时");
            co_return false;
        }
        if (*status != AccountService::Available) {
            Log::Info("Firebase 依赖未就绪: {0}", *status);
            co_return false;
        }
        s_IsInitialized = true;
        Log::Info("Firebase Realtime Database 初始化成功");
        co_return true;
    } catch (const std::exception& error) {
        Log::Info("初始化 Realtime Database 失败: {0}", error.what());
        s_IsInitialized = false;
        co_return false;
    }
}

bool FirebaseDatabaseManager::IsConnected()
{
    return s_IsInitialized && CloudDatabase::Current;
}

bool FirebaseDatabaseManager::GetNetworkOnline()
{
    return engine::Reachability::IsReachable();
}

// The quick tests come first. Only when IsConnected says no does it wait for Initialize, which may
// take as long as TimeoutSeconds, so callers must expect the player's state to have changed
// afterwards.
Task<bool> FirebaseDatabaseManager::PreCheck()
{
    if (!GetNetworkOnline()) {
        Log::Debug("网络没有连接");
        co_return false;
    }
    if (Store().GetFirebaseLoginUserId().empty())
        co_return false;
    if (IsConnected())
        co_return true;
    const Task<bool> initialized = Initialize();
    co_return co_await initialized;
}

// --- what has changed -----------------------------------------------------------------------------------------------

bool FirebaseDatabaseManager::IsSending()
{
    // Tells of the last result, not of the loop: after a failure it is false although SendMissing
    // goes on trying.
    return !s_HasFailed && IsMissing();
}

Task<> FirebaseDatabaseManager::SendMissing()
{
    if (s_IsSending)
        co_return;
    s_IsSending = true;
    struct End // also when the game ends before the next line
    {
        ~End() { s_IsSending = false; }
    } const end;

    while (IsMissing()) {
        // The exchange empties the set before the update starts, so what changes during the wait
        // gathers for the next round. A whole copy clears the set itself, once it has been taken.
        const Task<bool> update =
            s_LacksMore ? SyncFromLocalToFirebase() : SyncFromLocalToFirebaseByKeys(std::exchange(s_Changed, {}));
        const bool isThere = co_await update;
        s_HasFailed = !isThere;
        double waited = 0;
        // After a success this waits once, 2 seconds, in which further changes gather into one
        // update. After a failure it goes round up to 30 times, 60 seconds in all, and stops early
        // when Follow or a change of player clears s_HasFailed.
        do { // longer after a failure, unless somebody else gets the whole copy through
            const Task<> pause = engine::After(PauseSeconds);
            co_await pause;
            waited += PauseSeconds;
        } while (s_HasFailed && waited < RetrySeconds);
    }
}

Task<bool> FirebaseDatabaseManager::SyncFromLocalToFirebaseByKeys(std::set<std::string> updateKeys)
{
    const Task<bool> checked = PreCheck();
    const bool isReady = co_await checked;
    // The time is asked for after the wait, as he may have signed in anew or been left behind
    // meanwhile.
    if (isReady && !Store().GetSyncDataTime().empty()) {
        try {
            const std::string members = JsonText(ServerDataManager::GetMembers(updateKeys));
            const Task<bool> update = Follow(Node(), CloudDatabase::Current->Update(Node(), members), false);
            const bool isThere = co_await update;
            if (isThere)
                Log::Debug("Firebase 用户数据键值更新成功: {0}", fmt::join(updateKeys, ", "));
            co_return isThere;
        } catch (const std::exception& error) {
            Log::Error("数据序列化失败: {0}", error.what());
            Report(Action::UpAccountDataKeyFail);
        }
    }
    // The caller has given its names away, so without this they would be forgotten when nothing
    // could be sent.
    s_LacksMore = true;
    co_return false;
}

bool FirebaseDatabaseManager::HasOwnDeeds()
{
    // A missing flag counts as a deed: in doubt he is asked rather than overruled. If the copy is
    // complete, the second flag doesn't matter.
    return !Store().IsCopyComplete() && !engine::Store::Settings().Has(Saved::CopyLacksNoDeed.key);
}

// --- the whole copy -------------------------------------------------------------------------------------------------

Task<bool> FirebaseDatabaseManager::SyncFromLocalToFirebase()
{
    const Task<bool> checked = PreCheck();
    const bool isReady = co_await checked;
    if (!isReady) {
        Log::Info("Firebase未连接或用户ID无效，无法同步数据{0}", isReady);
        co_return false;
    }
    Log::Info("开始从本地存储同步数据到Firebase...");
    // The line must exist before the data is gathered, so that the copy carries it and
    // CompareLocalAndFirebaseData can later recognise the copy as this device's own.
    if (Store().GetCopyLine().empty())
        Store().BeginCopyLine();
    const std::optional<std::string> copy = ServerDataManager::GetAllDataAsJson();
    if (!copy)
        co_return false;
    // Cleared only once the copy is in hand, with no wait between, so no change falls in the gap.
    // If gathering fails, the names remain.
    s_Changed.clear();
    s_LacksMore = true; // until it is there
    const Task<bool> replacement = Follow(Node(), CloudDatabase::Current->Replace(Node(), *copy), true);
    const bool isThere = co_await replacement;
    if (isThere)
        Log::Info("Firebase 用户数据全量同步成功");
    co_return isThere;
}

// No connection, no answer in time, an error and an absent copy all give an empty text. Callers
// can't tell them apart and leave the save as it is.
Task<std::string> FirebaseDatabaseManager::FetchCopy()
{
    const Task<bool> checked = PreCheck();
    const bool isReady = co_await checked;
    if (!isReady) {
        Log::Info("Firebase未连接或用户ID无效，无法恢复数据");
        co_return "";
    }
    try {
        const Task<std::optional<std::string>> read = CloudDatabase::Current->Read(Node());
        const auto race = engine::Within(TimeoutSeconds, read);
        // The outer optional is empty when time ran out, the inner one when nothing lies at the
        // node.
        const std::optional<std::optional<std::string>> copy = co_await race;
        if (!copy) {
            Log::Info("Firebase数据获取超时");
            co_return "";
        }
        Log::Info("Firebase数据返回，开始处理.");
        if (!*copy)
            Log::Info("Firebase中没有找到用户数据");
        else if ((*copy)->empty())
            Log::Info("从Firebase获取的用户数据为空");
        co_return copy->value_or("");
    } catch (const std::exception& error) {
        Log::Info("从Firebase同步数据到本地存储失败: {0}", error.what());
        co_return "";
    }
}

Task<bool> FirebaseDatabaseManager::SyncFromFirebaseToLocal()
{
    const Task<std::string> fetched = FetchCopy();
    const std::string copy = co_await fetched;
    co_return !copy.empty() && Apply(copy, ServerDataManager::Wipe::Everything);
}

// A change of nothing is refused like any other.
Task<bool> FirebaseDatabaseManager::IsContinuedElsewhere()
{
    const Task<bool> checked = PreCheck();
    const bool isReady = co_await checked;
    if (!isReady)
        co_return false;
    try {
        const auto race = engine::Within(TimeoutSeconds, CloudDatabase::Current->Update(Node(), "{}"));
        // The result is dropped because only a refusal, which is thrown, says anything. Running
        // out of time ends in false, like a change that was accepted.
        co_await race;
    } catch (const CloudDatabase::BelongsToAnother&) {
        co_return true;
    } catch (const CloudDatabase::WasPutBack& error) {
        NoteLoss(error);
        co_return true;
    } catch (const std::exception& error) {
        Log::Debug("Nobody tells whose copy it is: {0}", error.what());
    }
    co_return false;
}

// Whoever fetches the copy may change it from then on. Until it is here, and if it never comes, nothing may go.
Task<bool> FirebaseDatabaseManager::GoOnFromCopy(std::function<bool()> isWelcome)
{
    engine::Store::Settings().Set(Saved::CopyLacksNoDeed.key, int64_t(1)); // unless he does something now
    // With the time gone IsMissing is false, so no further update starts while the copy is
    // fetched. It stays gone if the copy is not applied, and then he has to choose.
    Store().ResetSyncDataTime();
    const Task<std::string> fetched = FetchCopy();
    const std::string copy = co_await fetched;
    // Asked after the wait and right before the save is replaced, so the answer fits what he has
    // done meanwhile.
    co_return !copy.empty() && isWelcome() && Apply(copy, ServerDataManager::Wipe::WhatTravels);
}

bool FirebaseDatabaseManager::Apply(const std::string& copy, ServerDataManager::Wipe wipe)
{
    // Read before the restore, which may wipe or replace them, and written back after it;
    // otherwise the device could lose who is signed in.
    const std::string userId = Store().GetFirebaseLoginUserId(), account = Store().GetUserLoginAccount();
    const framework::HoldSaves together; // a killed game finds the old save or the new one
    if (!ServerDataManager::RestoreAllDataFromFirebase(copy, wipe)) {
        Log::Info("将用户数据写入本地存储失败");
        Report(Action::DownAccountDataFail);
        return false;
    }
    // A new line sets this device apart from the one that sent the copy. The cloud still holds the
    // old line until the next whole copy goes up.
    Store().BeginCopyLine();
    Store().SaveFirebaseLoginUserId(userId);
    Store().SaveUserLoginAccount(account);
    Store().SaveSyncDataTime();
    GameEntry::Setting->RemoveSetting(Saved::CopyIsComplete.key); // it lacks the new line, and nothing else
    engine::Store::Settings().Set(Saved::CopyLacksNoDeed.key, int64_t(1));
    // Comes after everything that still has to be written. NoteChanges turns back at a frozen
    // store too, so nothing of the former player is sent.
    engine::Store::Settings().Freeze(); // the store still holds the former player, and would write him back
    Log::Info("用户数据成功同步到本地存储");
    Report(Action::DownAccountData);
    return true;
}

// --- comparison -----------------------------------------------------------------------------------------------------

namespace
{

// Nothing when it can't be read; 0 where there is none.
Task<std::optional<Json>> ReadMember(std::string key)
{
    try {
        const Task<std::optional<std::string>> read =
            CloudDatabase::Current->Read(Node() + "/" + ServerDataManager::RemovePrefixDot(key));
        const auto race = engine::Within(FirebaseDatabaseManager::TimeoutSeconds, read);
        const std::optional<std::optional<std::string>> member = co_await race;
        if (!member)
            throw std::runtime_error("获取key '" + key + "' 超时");
        // An absent member becomes the number 0, which for the compared values reads as no copy,
        // and for the line equals no text.
        co_return *member ? ParseJson(**member) : Json(0);
    } catch (const std::exception& error) {
        Log::Info("获取Firebase数据异常: {0}", error.what());
        co_return std::nullopt;
    }
}

} // namespace

Task<FirebaseDatabaseManager::DataComparisonResult> FirebaseDatabaseManager::CompareLocalAndFirebaseData()
{
    DataComparisonResult result;
    const Task<bool> checked = PreCheck();
    const bool isReady = co_await checked;
    if (!isReady) {
        result.IsNetworkError = true;
        result.ErrorMessage = "Firebase未连接或用户ID无效，无法比较数据";
        Log::Info(result.ErrorMessage);
        co_return result;
    }

    struct Compared
    {
        std::string key;
        Json local;
        Task<std::optional<Json>> cloud;
    };
    std::vector<Compared> all; // all reads run side by side
    const auto compare = [&all](const char* key, const Json& local) { all.push_back({key, local, ReadMember(key)}); };
    compare(Saved::KingLev.key, Store().kingLev);
    compare(Saved::Diamonds.key, Store().diamonds);
    compare(Saved::EnemyChapter.key, Store().enemyChapter);
    compare(Saved::EnemyBuilding.key, Store().enemyBuilding);
    const Task<std::optional<Json>> coins = ReadMember(Saved::Coins.key), line = ReadMember(Saved::CopyLine.key);
    // All six reads are under way by now, so the wait is that of the slowest, about 12 seconds at
    // worst and not 72. ReadMember turns errors into an empty result, so one failed read doesn't
    // cut off the others.
    for (const Compared& one : all)
        co_await one.cloud;
    co_await coins;
    co_await line;

    try {
        bool isSame = true, hasCloudData = false;
        for (const Compared& one : all) {
            // A failed read becomes -1 and ends the comparison below without success, whereas 0
            // only means that nothing is there.
            const Json cloud = one.cloud.Result().value_or(-1);
            Log::Info("比较Key: {0}, 本地值: {1}, 云端值: {2}", one.key, JsonText(one.local), JsonText(cloud));
            const int number = CloudValue::Read<int>(cloud);
            if (number == -1) {
                result.ErrorMessage = "获取云端key '" + one.key + "' 的数据失败";
                co_return result;
            }
            // One value other than 0 is enough to prove a copy. If all four are 0, there is none
            // to choose, whatever is saved here.
            hasCloudData = hasCloudData || number != 0;
            isSame = isSame && JsonText(one.local) == JsonText(cloud);
            result.Pairs[one.key] = {CloudValue::Text(one.local), CloudValue::Text(cloud)};
        }
        // Coins outgrow what the others are compared as.
        const auto text = [](double amount) { return NumberUtility::FormatForUI(amount, false); };
        // Coins are only shown: they don't count as a difference, and a failed read appears as 0
        // instead of ending the comparison.
        result.Pairs[Saved::Coins.key] = {text(Store().coins),
                                          text(CloudValue::Read<double>(coins.Result().value_or(0)))};
        result.HasCloudData = hasCloudData;
        result.HasDifferences = !isSame && hasCloudData; // without a copy there is nothing to choose
        // A line that could not be read is an empty optional and equals nothing, so the copy
        // counts as his own only on proof.
        result.IsOwn = !Store().GetCopyLine().empty() && line.Result() == Json(Store().GetCopyLine());
        // Set last, so whatever is thrown above leaves it false, even if some pairs are already
        // filled in.
        result.Success = true;
    } catch (const std::exception& error) {
        result.ErrorMessage = fmt::format("数据比较失败: {}", error.what());
        Log::Info(result.ErrorMessage);
        Report(Action::CompareAccountDataFail);
    }
    co_return result;
}

} // namespace Corvane
