/*
 * Turns game reports into analytics events and sends them under a player id. Once enabled, the
 * logger waits for the UIHandler to report readiness, then picks the id; until that is done, Take
 * holds events in memory, and afterwards they go out at once. Level-ups and ad revenue do not use
 * this path: they are sent directly, without the common parameters. Exceptions from sending are
 * logged and the event is given up.
 */
#include "core/reports/FirebaseEventLogger.h"

#include "core/GameEntry.h"
#include "core/reports/AdRevenueInfo.h"
#include "core/reports/SysLogEnumNames.h"
#include "core/reports/SysLogEvent.h"
#include "core/reports/UIHandler.h"
#include "core/start/BuiltinDataComponent.h"
#include "engine/base/Guid.h"
#include "engine/base/Log.h"
#include "engine/platform/Store.h"
#include "engine/scene/World.h"
#include "framework/settings/SettingComponent.h"

using engine::Log;
using services::AnalyticsService;

namespace Corvane
{
namespace
{

constexpr const char* PlayerIdKey = "player_id";
constexpr double ReadinessInterval = 0.5;
constexpr double SmallestTotal = 0.01; // of ad revenue that is worth an event

template <class E>
std::string NameOrNothing(const std::optional<E>& value)
{
    return value ? NameOf(*value) : "";
}

void AddText(std::vector<AnalyticsService::Parameter>& parameters, const char* name, const std::string& text)
{
    // Empty text leaves the parameter out altogether.
    if (!text.empty())
        parameters.push_back({name, text});
}

void AddNumber(std::vector<AnalyticsService::Parameter>& parameters, const char* name,
               const std::optional<int64_t>& number)
{
    // Only a missing number is left out; a 0 is sent.
    if (number)
        parameters.push_back({name, *number});
}

void SendUncounted(const char* name, const std::vector<AnalyticsService::Parameter>& parameters)
{
    try {
        AnalyticsService::Current->LogEvent(name, parameters);
    }
    catch (const std::exception& error) {
        Log::Error("Firestore记录失败: {0}", error.what());
    }
}

} // namespace

void FirebaseEventLogger::OnCreated()
{
    // A second logger destroys its own object, so the first one keeps the instance and its held
    // events.
    if (s_Instance && s_Instance.Get() != this)
        return Object().Destroy();
    s_Instance = engine::Ref<FirebaseEventLogger>(this);
}

void FirebaseEventLogger::OnEnabled()
{
    StartRoutine(AwaitReadiness());
}

engine::Routine FirebaseEventLogger::AwaitReadiness()
{
    const engine::Ref<UIHandler> handler(engine::World::FindActive<UIHandler>());
    if (!handler) {
        Log::Error("UIHandler未找到！");
        co_return;
    }
    // The handler is checked on every round because it may vanish during the wait. That also ends
    // the loop, and the id is chosen all the same.
    while (handler && !handler->IsFirebaseInitialized())
        co_await engine::Seconds(ReadinessInterval);
    ChoosePlayerId(engine::Ref<FirebaseEventLogger>(this));
}

// Prefers the id stored in the preferences, then the installation id, then a new GUID. The logger
// comes as a reference that can be tested, since it may be destroyed while the installation id is
// awaited.
engine::Task<> FirebaseEventLogger::ChoosePlayerId(engine::Ref<FirebaseEventLogger> self)
{
    engine::Store& preferences = engine::Store::Preferences();
    std::string id;
    if (const std::string* known = preferences.Get<std::string>(PlayerIdKey))
        id = *known;
    if (id.empty()) {
        try {
            id = co_await AnalyticsService::Current->InstallationId();
            if (id.empty()) {
                id = engine::NewGuid();
                Log::Info("使用备用GUID作为PlayerId");
            }
            preferences.Set(PlayerIdKey, id);
            engine::Store::Save();
        }
        catch (const std::exception& error) {
            Log::Error("PlayerId初始化失败: {0}", error.what());
            id = engine::NewGuid(); // for this run
        }
    }
    // Nothing of the logger may be touched before this test. The id has already been stored by
    // then, so the next run finds it even if this logger is gone.
    if (!self)
        co_return;
    // The id must be set before the held events go out, as Send puts it into each of them. They
    // leave in the order in which they came.
    self->m_PlayerId = id;
    self->m_IsInitialized = true;
    for (const GameEvent& event : std::exchange(self->m_Held, {}))
        self->Send(event);
}

void FirebaseEventLogger::Take(GameEvent event)
{
    if (m_IsInitialized)
        Send(event);
    else
        m_Held.push_back(std::move(event));
}

// Puts the five common parameters before the event's own. Level and version are read at this
// moment, so a held event carries the values of when it is sent, not of when it was taken.
void FirebaseEventLogger::Send(const GameEvent& event) const
{
    const auto textOrNothing = [](const std::string& text) {
        // Here empty text becomes a default value under the same name, so function and actionType
        // stay in the list, unlike what AddText does.
        return text.empty() ? decltype(AnalyticsService::Parameter::value)() : text;
    };
    Parameters all = {{"player_id", m_PlayerId},
                      {"player_level", int64_t(PlayerLevel())},
                      {"version", GameEntry::BuiltinData->Build().GameVersion},
                      {"function", textOrNothing(event.function)},
                      {"actionType", textOrNothing(event.action)}};
    all.insert(all.end(), event.more.begin(), event.more.end());
    try {
        AnalyticsService::Current->LogEvent(event.name, all);
    }
    catch (const std::exception& error) {
        Log::Error("Firebase Analytics记录失败: {0}", error.what());
    }
}

// One report becomes up to three events. A purchase with a consume type, a gain type and quantity
// 30 gives SYS_OPT with all that is known, then SYS_CONSUME and SYS_GAIN, each with the quantity
// 30.
void FirebaseEventLogger::Record(const SysLogEvent& event)
{
    const std::string function = NameOf(event.Function), action = NameOf(event.Action);

    GameEvent all{SYS_OPT, function, action, {}};
    AddText(all.more, "functionSecond", NameOrNothing(event.FunctionSecond));
    AddText(all.more, "actionObject", NameOrNothing(event.ActionObject));
    AddNumber(all.more, "actionObjectId", event.ActionObjectId);
    AddText(all.more, "consumeType", NameOrNothing(event.ConsumeType));
    AddText(all.more, "gainType", NameOrNothing(event.GainType));
    AddNumber(all.more, "gainId", event.GainId);
    AddNumber(all.more, "quantity", event.Quantity);
    AddText(all.more, "source", NameOrNothing(event.Source));
    Take(std::move(all));

    // A missing quantity is sent as 0 with consume and gain, while SYS_OPT leaves it out.
    const int64_t quantity = event.Quantity.value_or(0);
    if (event.ConsumeType)
        Take({SYS_CONSUME, function, action, {{"consumeType", NameOf(*event.ConsumeType)}, {"quantity", quantity}}});
    if (event.GainType) {
        GameEvent gain{SYS_GAIN, function, action, {{"gainType", NameOf(*event.GainType)},
                                                    {"gainId", event.GainId.value_or(0)},
                                                    {"quantity", quantity}}};
        AddText(gain.more, "source", NameOrNothing(event.Source));
        Take(std::move(gain));
    }
}

void FirebaseEventLogger::RecordAd(const AdLogEvent& event)
{
    GameEvent sent{SYS_AD, NameOf(event.Function), NameOf(event.AdAction), {}};
    AddText(sent.more, "adType", event.AdType);
    Take(std::move(sent));
}

void FirebaseEventLogger::LogLevelEvent(const std::string& levelId, int state, float duration)
{
    GameEvent sent{SYS_BATTLE, "", "", {}};
    AddText(sent.more, "levelId", levelId);
    sent.more.push_back({"state", int64_t(state)});
    // The fraction is cut off: 12.9 is sent as 12.
    sent.more.push_back({"duration", static_cast<int64_t>(duration)});
    Take(std::move(sent));
}

void FirebaseEventLogger::LogLevelUp(int level)
{
    SendUncounted(AnalyticsService::LevelUp, {{AnalyticsService::Level, int64_t(level)}});
}

void FirebaseEventLogger::OnAdRevenueGenerated(const AdRevenueInfo& info)
{
    // The amount comes in millionths of the currency unit: 4500 gives 0.0045.
    const double value = static_cast<double>(info.ValueMicros) / 1'000'000;
    // The value must stay first in this list, because the event for the total overwrites the front
    // element.
    Parameters parameters = {{AnalyticsService::Value, value},
                             {AnalyticsService::Currency, info.CurrencyCode},
                             {AnalyticsService::AdPlatform, info.Platform},
                             {AnalyticsService::AdFormat, info.Format},
                             {"ad_unit_id", info.AdUnitId},
                             {"placement", info.Placement},
                             {"precision", info.Precision},
                             {"ad_source_name", info.AdSourceName},
                             {"ad_source_id", info.AdSourceId},
                             {"ad_source_instance_id", info.AdSourceInstanceId},
                             {"ad_source_instance_name", info.AdSourceInstanceName},
                             {"adapter_class_name", info.AdapterClassName},
                             {"mediation_group_name", info.MediationGroupName},
                             {"mediation_ab_test_name", info.MediationAbTestName},
                             {"mediation_ab_test_variant", info.MediationAbTestVariant},
                             {"user_level", int64_t(info.UserLevel)},
                             {"country", info.Country}};
    SendUncounted(AD_IMPRESSION_REVENUE, parameters);

    // Small sums wait until they make an event together.
    framework::SettingComponent& setting = *GameEntry::Setting;
    // With 0.003 stored, a showing worth 0.0045 makes 0.0075, which is below the limit and only
    // stored. The next 0.0045 makes 0.012, which is sent as one total, and the stored sum returns
    // to 0.
    const double sum = value + static_cast<double>(setting.GetFloat(TAICHITROASCACHE));
    if (sum >= SmallestTotal) {
        parameters.front().value = sum;
        SendUncounted(TOTAL_ADS_REVENUE_001, parameters);
    }
    setting.SetFloat(TAICHITROASCACHE, sum >= SmallestTotal ? 0 : static_cast<float>(sum));
}

} // namespace Corvane
