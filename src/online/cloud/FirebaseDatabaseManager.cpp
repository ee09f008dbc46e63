#include "online/cloud/FirebaseDatabaseManager.h"

#include "core/GameEntry.h"
#include "core/reports/SysEventLogger.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/platform/Reachability.h"
#include "engine/platform/Store.h"
#include "online/cloud/CloudValue.h"
#include "online/cloud/ServerDataManager.h"
#include "services/AccountService.h"
#include "services/CloudDatabase.h"
#include "state/CurrencyManager.h"

#include <deque>
#include <optional>
#include <utility>
#include <vector>

namespace Corvane
{

using engine::Log;
using engine::Task;
using services::AccountService;
using services::CloudDatabase;
using Action = SysLogEnum::ActionType;

namespace
{

using Json = FirebaseDatabaseManager::Json;

CurrencyManager& Store()
{
    return CurrencyManager::Instance();
}

void Report(Action action)
{
    SysEventLogger::LogEvent(SysLogEnum::FunctionNameFirst::Account, action);
}

// Where the copy of whoever is signed in now lies.
std::string Node()
{
    return "users/" + Store().GetFirebaseLoginUserId();
}

// Pushes go one at a time, in the order in which they came.
class Turn
{
public:
    Turn() { s_Queue.push_back(m_Number); }
    ~Turn() { std::erase(s_Queue, m_Number); }
    Turn(const Turn&) = delete;
    Turn& operator=(const Turn&) = delete;

    bool HasCome() const { return s_Queue.front() == m_Number; }

private:
    static inline std::deque<int64_t> s_Queue;
    static inline int64_t s_Last = 0;

    const int64_t m_Number = ++s_Last;
};

int s_Restores = 0;

// Saves of a player without an account cost nothing more.
void Push(const std::string& key, const Json& value)
{
    if (FirebaseDatabaseManager::GetRestoring())
        Log::Debug("更新中，不上传数据");
    else if (GameEntry::Setting->HasSetting(Saved::FirebaseUserId.key))
        FirebaseDatabaseManager::SyncFromLocalToFirebaseByKeys(key, value);
}
[[maybe_unused]] const bool s_IsPushing = (SavedState::PushToCloud = Push, true);

} // namespace

// --- connection -----------------------------------------------------------------------------------------------------

Task<bool> FirebaseDatabaseManager::Initialize()
{
    Log::Info("Firebase Realtime Database 开始初始化");
    try {
        const Task<std::string> check = AccountService::Current->CheckDependencies();
        const auto race = engine::Within(TimeoutSeconds, check);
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

// --- one entry ------------------------------------------------------------------------------------------------------

Task<bool> FirebaseDatabaseManager::SyncFromLocalToFirebaseByKeys(std::string updateKey, Json value)
{
    // What was on its way before a restore, a wipe or a sign-in must not arrive in a fresh copy or in somebody else's.
    // The last two take the time of the last transfer away, for some frames at least.
    const auto hasParted = [restores = s_Restores] {
        return restores != s_Restores || Store().GetSyncDataTime().empty();
    };
    const Task<bool> checked = PreCheck();
    const bool isReady = co_await checked;
    if (!isReady || hasParted())
        co_return false;

    const Turn turn;
    const double since = engine::Clock::RealTime();
    while (!turn.HasCome()) {
        const Task<> frame = engine::After(0);
        co_await frame;
        if (hasParted())
            co_return false;
        if (engine::Clock::RealTime() - since >= GateSeconds) {
            Log::Info("获取同步锁超时，跳过本次同步");
            Report(Action::UpAccountDataLockFail);
            co_return false;
        }
    }
    try {
        const Json member = {
            {ServerDataManager::RemovePrefixDot(updateKey), ServerDataManager::GetValueAsMember(updateKey, value)}};
        const Task<> update = CloudDatabase::Current->Update(Node(), member.dump());
        const auto race = engine::Within(TimeoutSeconds, update);
        const bool isConfirmed = (co_await race).has_value();
        if (hasParted())
            co_return false;
        if (!isConfirmed) {
            Log::Info("Firebase数据更新超时");
            Report(Action::UpAccountDataKeyOvertime);
            co_return false;
        }
        Log::Debug("Firebase 用户数据键值更新成功: {0}", updateKey);
        Store().SaveSyncDataTime();
        Report(Action::UpAccountDataKey);
        co_return true;
    } catch (const std::exception&) {
        Report(Action::UpAccountDataKeyFail);
        co_return false;
    }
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
    const std::optional<std::string> copy = ServerDataManager::GetAllDataAsJson();
    if (!copy)
        co_return false;
    try {
        const Task<> replacement = CloudDatabase::Current->Replace(Node(), *copy);
        const auto race = engine::Within(TimeoutSeconds, replacement);
        const bool isConfirmed = (co_await race).has_value();
        if (!isConfirmed) {
            Log::Info("Firebase数据上传超时");
            Report(Action::UpAccountDataOvertime);
            co_return false;
        }
        Log::Info("Firebase 用户数据全量同步成功");
        Store().SaveSyncDataTime();
        Report(Action::UpAccountData);
        co_return true;
    } catch (const std::exception& error) {
        Log::Info("更新用户数据失败: {0}", error.what());
        Report(Action::UpAccountDataFail);
        co_return false;
    }
}

Task<bool> FirebaseDatabaseManager::SyncFromFirebaseToLocal()
{
    const Task<bool> checked = PreCheck();
    const bool isReady = co_await checked;
    if (!isReady) {
        Log::Info("Firebase未连接或用户ID无效，无法恢复数据");
        co_return false;
    }
    try {
        const Task<std::optional<std::string>> read = CloudDatabase::Current->Read(Node());
        const auto race = engine::Within(TimeoutSeconds, read);
        const std::optional<std::optional<std::string>> copy = co_await race;
        if (!copy) {
            Log::Info("Firebase数据获取超时");
            co_return false;
        }
        Log::Info("Firebase数据返回，开始处理.");
        if (!*copy) {
            Log::Info("Firebase中没有找到用户数据");
            co_return false;
        }
        if ((*copy)->empty()) {
            Log::Info("从Firebase获取的用户数据为空");
            co_return false;
        }
        co_return Apply(**copy);
    } catch (const std::exception& error) {
        Log::Info("从Firebase同步数据到本地存储失败: {0}", error.what());
        co_return false;
    }
}

bool FirebaseDatabaseManager::Apply(const std::string& copy)
{
    const std::string userId = Store().GetFirebaseLoginUserId(), account = Store().GetUserLoginAccount();
    const framework::HoldSaves together; // a killed game finds the old save or the new one
    s_IsRestoring = true;
    const bool isRestored = ServerDataManager::RestoreAllDataFromFirebase(copy);
    s_IsRestoring = false;
    if (!isRestored) {
        Log::Info("将用户数据写入本地存储失败");
        Report(Action::DownAccountDataFail);
        return false;
    }
    ++s_Restores;
    Store().SaveFirebaseLoginUserId(userId);
    Store().SaveUserLoginAccount(account);
    Store().SaveSyncDataTime();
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
        co_return *member ? Json::parse(**member) : Json(0);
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
    for (const Compared& one : all)
        co_await one.cloud;

    try {
        bool isSame = true, hasCloudData = false;
        std::map<std::string, Values> pairs;
        for (const Compared& one : all) {
            const Json cloud = one.cloud.Result().value_or(-1);
            Log::Info("比较Key: {0}, 本地值: {1}, 云端值: {2}", one.key, one.local.dump(), cloud.dump());
            const int number = CloudValue::Read<int>(cloud);
            if (number == -1) {
                result.ErrorMessage = "获取云端key '" + one.key + "' 的数据失败";
                co_return result;
            }
            hasCloudData = hasCloudData || number != 0;
            isSame = isSame && one.local.dump() == cloud.dump();
            pairs[one.key] = {CloudValue::Text(one.local), CloudValue::Text(cloud)};
        }
        result.Success = true;
        result.HasCloudData = hasCloudData;
        if (!isSame && hasCloudData) // without a copy there is nothing to choose
            result.Differences = std::move(pairs);
    } catch (const std::exception& error) {
        result.ErrorMessage = fmt::format("数据比较失败: {}", error.what());
        Log::Info(result.ErrorMessage);
        Report(Action::CompareAccountDataFail);
    }
    co_return result;
}

} // namespace Corvane
