#include "daily/DailyRefreshManager.h"

#include "engine/base/Clock.h"
#include "engine/base/Dates.h"
#include "engine/base/Log.h"
#include "engine/platform/Reachability.h"
#include "engine/platform/Store.h"
#include "engine/scene/Fields.h"
#include "events/holiday/ActivityManager.h"
#include "events/seasons/SeasonManager.h"
#include "framework/settings/SettingComponent.h"
#include "state/CurrencyManager.h"
#include "state/ValidateManager.h"

#include <cmath>

namespace Corvane
{

REGISTER_COMPONENT(DailyRefreshManager);

using engine::Clock;
using engine::Dates;

namespace
{

constexpr const char* RefreshPointKey = "LastRefreshPoint";
constexpr double Day = 86400, FirstCheck = 15, BetweenChecks = 45;
constexpr int DailyKeys = 2, SeasonKeys = 3, RushVideos = 2, ShopVideos = 3;

} // namespace

void DailyRefreshManager::Describe(engine::Fields& f)
{
    f("refreshHour", refreshHour);
}

void DailyRefreshManager::OnStarted()
{
    const std::string* saved = engine::Store::Preferences().Get<std::string>(RefreshPointKey);
    m_LastRefreshPoint = saved ? Dates::Parse(*saved, Dates::Invariant).value_or(0) : 0;
    StartRoutine(Check());
}

engine::Routine DailyRefreshManager::Check()
{
    while (true) {
        co_await engine::Seconds(FirstCheck);
        const double point = RefreshPoint(Clock::LocalNow());
        if (point > m_LastRefreshPoint) {
            const framework::HoldSaves together;
            Refresh();
            Remember(point);
        }
        co_await engine::Seconds(BetweenChecks);
    }
}

double DailyRefreshManager::RefreshPoint(double localTime) const
{
    const double hour = refreshHour * 3600.0;
    return std::floor((localTime - hour) / Day) * Day + hour;
}

void DailyRefreshManager::Remember(double point)
{
    m_LastRefreshPoint = point;
    engine::Store::Preferences().Set(RefreshPointKey, Dates::Format(point, Dates::Invariant));
    engine::Store::Save();
}

void DailyRefreshManager::Refresh()
{
    engine::Log::Info("检测到跨天刷新！执行时间：{0}", Dates::Format(Clock::LocalNow(), Dates::Second));
    const bool isTrusted = engine::Reachability::IsReachable() && ValidateManager::IsTimeValidated();

    CurrencyManager& store = CurrencyManager::Instance();
    store.RestoreZombieRushVideo(RushVideos);
    store.RestoreRomeRushVideo(RushVideos);
    store.RestoreBossRushVideo(RushVideos);
    if (isTrusted) {
        const int zombieKeys = SeasonManager::GetOpenSeasonActivate() ? SeasonKeys : DailyKeys;
        store.RestoreZombieRushKeys(std::max(store.zombieRushKeys, zombieKeys));
        store.RestoreBossRushKeys(std::max(store.bossRushKeys, DailyKeys));
        store.RestoreRomeRushKeys(std::max(store.romeRushKeys, DailyKeys));
    }
    store.SaveShopVideoTimes(ShopVideos);
    store.RestoreFoodVideoTimes(0);
    ActivityManager::CheckDailyReset();
    OnDayRefreshed.Raise();
}

void DailyRefreshManager::SimulateDayPass()
{
    Remember(m_LastRefreshPoint - Day);
    engine::Log::Debug("已模拟跨天，下次检查时将触发刷新");
}

} // namespace Corvane
