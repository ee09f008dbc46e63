#pragma once

#include "core/reports/UIHandler.h"
#include "core/start/BuiltinDataComponent.h"
#include "online/cloud/FirebaseDatabaseManager.h"
#include "services/AccountService.h"
#include "services/AnalyticsService.h"
#include "services/CloudDatabase.h"
#include "state/StateTest.h"

#include <map>
#include <nlohmann/json.hpp>

namespace Corvane
{

// The hosted services inside a test. They answer in the next frame, or as late as a test wants.
class HostedServices : public services::AccountService,
                       public services::CloudDatabase,
                       public services::AnalyticsService
{
public:
    using Json = nlohmann::ordered_json;
    static constexpr double Never = 1e9;

    double seconds = 0; // on the way
    std::string status = Available, failure;
    bool isOthers = false; // the copies belong to another device
    std::map<std::string, Json> users;
    std::vector<std::string> writes, actions; // in the order in which they came

    ~HostedServices() override
    {
        AccountService::Current = m_Accounts;
        CloudDatabase::Current = m_Database;
        AnalyticsService::Current = m_Analytics;
    }

    engine::Task<std::string> CheckDependencies() override
    {
        const engine::Task<> way = engine::After(seconds);
        co_await way;
        co_return status;
    }
    std::optional<services::User> CurrentUser() const override { return services::User(); }
    void LaunchSignIn(std::function<void(std::string)>, std::function<void(std::string)>) override {}
    engine::Task<std::optional<services::User>> SignIn(std::string) override { co_return std::nullopt; }
    void SignOut() override {}

    engine::Task<std::optional<std::string>> Read(std::string path) override
    {
        const engine::Task<> way = Travel();
        co_await way;
        const auto [user, member] = Split(path);
        const auto copy = users.find(user);
        if (copy == users.end())
            co_return std::nullopt;
        if (member.empty())
            co_return copy->second.dump();
        co_return copy->second.contains(member) ? std::optional(copy->second[member].dump()) : std::nullopt;
    }
    engine::Task<> Replace(std::string path, std::string json) override
    {
        const engine::Task<> way = Write();
        co_await way;
        users[Split(path).first] = Json::parse(json);
        writes.push_back("all");
    }
    engine::Task<> Update(std::string path, std::string json) override
    {
        const engine::Task<> way = Write();
        co_await way;
        Json& copy = users[Split(path).first];
        copy.merge_patch(Json::parse(json)); // null removes a member
        writes.push_back(json);
    }

    void LogEvent(const std::string&, const std::vector<Parameter>& parameters) override
    {
        for (const Parameter& parameter : parameters)
            if (parameter.name == "actionType")
                actions.push_back(std::get<std::string>(parameter.value));
    }
    void SetUserId(const std::string&) override {}
    engine::Task<std::string> InstallationId() override { co_return "installation"; }

private:
    AccountService* const m_Accounts = std::exchange(AccountService::Current, this);
    CloudDatabase* const m_Database = std::exchange(CloudDatabase::Current, this);
    AnalyticsService* const m_Analytics = std::exchange(AnalyticsService::Current, this);

    engine::Task<> Travel()
    {
        const engine::Task<> way = engine::After(seconds);
        co_await way;
        if (!failure.empty())
            throw std::runtime_error(failure);
    }
    engine::Task<> Write()
    {
        const engine::Task<> way = Travel();
        co_await way;
        if (isOthers)
            throw BelongsToAnother("another device's copy");
    }
    static std::pair<std::string, std::string> Split(const std::string& path) // "users/ID" or "users/ID/MEMBER"
    {
        const size_t user = path.find('/') + 1, member = path.find('/', user);
        return {path.substr(user, member - user), member == path.npos ? "" : path.substr(member + 1)};
    }
};

// A player and his copy in the cloud. The player is signed in, with a copy that he has chosen, when a test says so.
class CloudTest : public StateTest
{
protected:
    using Json = HostedServices::Json;
    using Manager = FirebaseDatabaseManager;

    HostedServices m_Services;

    CloudTest() { Prepare(); }

    void SignIn(const std::string& id)
    {
        Store().SaveFirebaseLoginUserId(id);
        Store().SaveUserLoginAccount("a");
        Store().ResetSyncDataTime();
    }
    Json& Copy() { return m_Services.users[Store().GetFirebaseLoginUserId()]; }

    // The device forgets everything, as a new one does.
    void BeginOnAnotherDevice()
    {
        GameEntry::Setting->RemoveAllSettings();
        engine::Store::Save();
        GoOnInNextRun();
    }
    void GoOnInNextRun()
    {
        StartAgain();
        Prepare();
    }

    template <class T>
    auto Await(const engine::Task<T>& task)
    {
        for (int i = 0; i < 2000 && !task.IsDone(); ++i)
            Wait(0.1);
        return task.Result();
    }

    Lines Actions() { return std::exchange(m_Services.actions, {}); }
    Lines Writes() { return std::exchange(m_Services.writes, {}); }

private:
    void Prepare()
    {
        GameEntry::BuiltinData = &engine::SceneObject::Create("Builtin").Add<BuiltinDataComponent>();
        engine::SceneObject::Create("Services").Add<UIHandler>();
        Wait(1);
    }
};

} // namespace Corvane
