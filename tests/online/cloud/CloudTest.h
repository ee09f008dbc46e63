#pragma once

#include "engine/base/Json.h"
#include "online/cloud/FirebaseDatabaseManager.h"
#include "services/AccountService.h"
#include "services/AnalyticsService.h"
#include "services/CloudDatabase.h"
#include "state/StateTest.h"

#include <map>

namespace Corvane
{

// The hosted services inside a test. They answer in the next frame, or as late as a test wants.
class HostedServices : public services::AccountService,
                       public services::CloudDatabase,
                       public services::AnalyticsService
{
public:
    using Json = engine::Json;
    static constexpr double Never = 1e9;

    double seconds = 0; // on the way
    std::string status = Available, failure;
    bool isOthers = false; // the copies belong to another device
    std::map<std::string, Json> users;
    std::vector<std::string> writes, actions; // in the order in which they came

    HostedServices();
    ~HostedServices() override;

    engine::Task<std::string> CheckDependencies() override;
    std::optional<services::User> CurrentUser() const override { return services::User(); }
    void LaunchSignIn(std::function<void(std::string)>, std::function<void(std::string)>) override {}
    engine::Task<std::optional<services::User>> SignIn(std::string) override;
    void SignOut() override {}

    engine::Task<std::optional<std::string>> Read(std::string path) override;
    engine::Task<> Replace(std::string path, std::string json) override;
    engine::Task<> Update(std::string path, std::string json) override;

    void LogEvent(const std::string&, const std::vector<Parameter>& parameters) override;
    void SetUserId(const std::string&) override {}
    engine::Task<std::string> InstallationId() override;

private:
    AccountService* const m_Accounts = std::exchange(AccountService::Current, this);
    CloudDatabase* const m_Database = std::exchange(CloudDatabase::Current, this);
    AnalyticsService* const m_Analytics = std::exchange(AnalyticsService::Current, this);

    engine::Task<> Travel();
    engine::Task<> Write();
};

// A player and his copy in the cloud. The player is signed in, with a copy that he has chosen, when a test says so.
class CloudTest : public StateTest
{
protected:
    using Json = HostedServices::Json;
    using Manager = FirebaseDatabaseManager;

    HostedServices m_Services;

    CloudTest() { Prepare(); }

    void SignIn(const std::string& id);
    Json& Copy() { return m_Services.users[Store().GetFirebaseLoginUserId()]; }

    // The device forgets everything, as a new one does.
    void BeginOnAnotherDevice();
    void GoOnInNextRun();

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
    void Prepare();
};

} // namespace Corvane
