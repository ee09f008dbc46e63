#pragma once

#include "engine/base/Ref.h"
#include "engine/base/Task.h"
#include "engine/scene/Component.h"
#include "services/AnalyticsService.h"

#include <functional>
#include <string>
#include <vector>

namespace Corvane
{

struct AdLogEvent;
struct AdRevenueInfo;
struct SysLogEvent;

// Turns reports into events of the analytics service. The first report of a run makes it; until the service is ready, it
// holds what it gets.
class FirebaseEventLogger : public engine::Component
{
public:
    static FirebaseEventLogger* Instance() { return s_Instance.Get(); }

    static constexpr const char *SYS_OPT = "sys_opt", *SYS_AD = "sys_ad", *SYS_CONSUME = "sys_consume",
                                *SYS_GAIN = "sys_gain", *SYS_BATTLE = "sys_battle",
                                *AD_IMPRESSION_REVENUE = "Ad_Impression_Revenue",
                                *TOTAL_ADS_REVENUE_001 = "Total_Ads_Revenue_001",
                                *TAICHITROASCACHE = "TaichiTroasCache";

    static inline std::function<int()> PlayerLevel = [] { return 1; }; // as the store says, once there is one

    void Record(const SysLogEvent& event);
    void RecordAd(const AdLogEvent& event);
    // State: 1 entered, 2 left, 3 won, 4 lost.
    void LogLevelEvent(const std::string& levelId, int state, float duration);

    // These two don't wait: they carry nothing of the player's.
    void LogLevelUp(int level);
    void OnAdRevenueGenerated(const AdRevenueInfo& info);

    void OnCreated() override;
    void OnEnabled() override;

private:
    using Parameters = std::vector<services::AnalyticsService::Parameter>;
    struct GameEvent
    {
        std::string name, function, action; // nameless ones are sent without text
        Parameters more;
    };

    engine::Routine AwaitReadiness();
    static engine::Task<> ChoosePlayerId(engine::Ref<FirebaseEventLogger> self);
    void Take(GameEvent event);
    void Send(const GameEvent& event) const;

    static inline engine::Ref<FirebaseEventLogger> s_Instance;

    std::string m_PlayerId;
    bool m_IsInitialized = false;
    std::vector<GameEvent> m_Held;
};

} // namespace Corvane
