/*
 * Plays the account, database and analytics services for a test, and restarts the game against
 * them. While a HostedServices lives, it is the Current of each of the three. Read, Replace and
 * Update go through Travel, which waits and may fail, before they touch users; the two that write
 * also pass Write, which can refuse. Tests set seconds, failure and isOthers and afterwards look
 * at users, writes and actions. CloudTest's restarts keep the same HostedServices, so the cloud
 * outlives the device.
 */
#include "online/cloud/CloudTest.h"

#include "core/reports/UIHandler.h"
#include "core/start/BuiltinDataComponent.h"

namespace Corvane
{
namespace
{

// "users/ID" or "users/ID/MEMBER"
std::pair<std::string, std::string> Split(const std::string& path)
{
    // For "users/ada/SettingExp", user is 6 and member is 9, which gives "ada" and "SettingExp".
    // Without a second slash member is npos, and substr cuts the oversized length at the end of
    // the path.
    const size_t user = path.find('/') + 1, member = path.find('/', user);
    return {path.substr(user, member - user), member == path.npos ? "" : path.substr(member + 1)};
}

} // namespace

HostedServices::HostedServices() = default;

HostedServices::~HostedServices()
{
    AccountService::Current = m_Accounts;
    CloudDatabase::Current = m_Database;
    AnalyticsService::Current = m_Analytics;
}

engine::Task<std::string> HostedServices::CheckDependencies()
{
    const engine::Task<> way = engine::After(seconds);
    co_await way;
    co_return status;
}

engine::Task<std::optional<services::User>> HostedServices::SignIn(std::string)
{
    co_return std::nullopt;
}

engine::Task<std::optional<std::string>> HostedServices::Read(std::string path)
{
    const engine::Task<> way = Travel();
    co_await way;
    const auto [user, member] = Split(path);
    // Looked up with find, because [] would create an empty copy for whoever is only asked about.
    const auto copy = users.find(user);
    if (copy == users.end())
        co_return std::nullopt;
    if (member.empty())
        co_return engine::JsonText(copy->second);
    co_return copy->second.contains(member) ? std::optional(engine::JsonText(copy->second[member])) : std::nullopt;
}

engine::Task<> HostedServices::Replace(std::string path, std::string json)
{
    // Comes before any change, so a write that fails or is refused leaves neither a copy nor a
    // line in writes.
    const engine::Task<> way = Write();
    co_await way;
    users[Split(path).first] = engine::ParseJson(json);
    writes.push_back("all");
}

engine::Task<> HostedServices::Update(std::string path, std::string json)
{
    const engine::Task<> way = Write();
    co_await way;
    Json& copy = users[Split(path).first];
    copy.merge_patch(engine::ParseJson(json)); // null removes a member
    writes.push_back(json);
}

void HostedServices::LogEvent(const std::string&, const std::vector<Parameter>& parameters)
{
    for (const Parameter& parameter : parameters)
        if (parameter.name == "actionType")
            actions.push_back(std::get<std::string>(parameter.value));
}

engine::Task<std::string> HostedServices::InstallationId()
{
    co_return "installation";
}

engine::Task<> HostedServices::Travel()
{
    const engine::Task<> way = engine::After(seconds);
    co_await way;
    // Looked at on arrival, so a failure set while a request is on its way still hits it.
    if (!failure.empty())
        throw std::runtime_error(failure);
}

engine::Task<> HostedServices::Write()
{
    const engine::Task<> way = Travel();
    co_await way;
    if (isOthers)
        throw BelongsToAnother("another device's copy");
}

void CloudTest::SignIn(const std::string& id)
{
    Store().SaveFirebaseLoginUserId(id);
    Store().SaveUserLoginAccount("a");
    Store().ResetSyncDataTime();
}

void CloudTest::BeginOnAnotherDevice()
{
    GameEntry::Setting->RemoveAllSettings();
    engine::Store::Save();
    GoOnInNextRun();
}

void CloudTest::GoOnInNextRun()
{
    StartAgain();
    Prepare();
}

void CloudTest::Prepare()
{
    GameEntry::BuiltinData = &engine::SceneObject::Create("Builtin").Add<BuiltinDataComponent>();
    engine::SceneObject::Create("Services").Add<UIHandler>();
    Wait(1);
}

} // namespace Corvane
