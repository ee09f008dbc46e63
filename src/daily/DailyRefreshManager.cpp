/*
 * Notices when the local day turns at refreshHour and renews what is given out daily. Check calls
 * CheckDay at the turn and at least each minute, and so does the event that tells the time.
 * CheckDay compares the present refresh point with the saved one. Videos follow the device's clock
 * alone, while keys have a saved day of their own and wait for network and validated time.
 * OnDayRefreshed follows if either was renewed.
 */
#include "daily/DailyRefreshManager.h"

#include "engine/base/Clock.h"
#include "engine/base/Dates.h"
#include "engine/base/Log.h"
#include "engine/platform/Reachability.h"
#include "engine/platform/Store.h"
#include "engine/scene/Fields.h"
#include "framework/settings/SettingComponent.h"
#include "state/CurrencyManager.h"
#include "state/SeasonManager.h"
#include "state/ValidateManager.h"

#include <cmath>

namespace Corvane
{

REGISTER_COMPONENT(DailyRefreshManager);

using engine::Clock;
using engine::Dates;

namespace
{

constexpr double BetweenChecks = 60;
constexpr int DailyKeys = 2, SeasonKeys = 3, RushVideos = 2, ShopVideos = 3;

// When the day turned last. That lay beside the saves once, under the same name.
double LastPoint()
{
    const std::string saved = DailyRefreshManager::LastRefreshPoint;
    const std::string* old = engine::Store::Preferences().Get<std::string>("LastRefreshPoint");
    // The old entry counts only while nothing is saved under the new one; a text that can't be
    // parsed gives 0.
    return Dates::Parse(saved.empty() && old ? *old : saved, Dates::Invariant).value_or(0);
}

void Remember(double point)
{
    DailyRefreshManager::LastRefreshPoint = Dates::Format(point, Dates::Invariant);
}

} // namespace

void DailyRefreshManager::Describe(engine::Fields& f)
{
    f("refreshHour", refreshHour);
}

void DailyRefreshManager::OnStarted()
{
    StartRoutine(Check());
    m_Events += ValidateManager::OnTimeTold.Subscribe(this, &DailyRefreshManager::CheckDay);
}

// At once when the day turns, also while the device slept: what is taken after that belongs to the new one. And each
// minute, since the network may be back.
engine::Routine DailyRefreshManager::Check()
{
    while (true) {
        CheckDay();
        const double point = RefreshPoint(Clock::LocalNow()), next = Clock::UnscaledTime() + BetweenChecks;
        co_await engine::Until(
            [&] { return RefreshPoint(Clock::LocalNow()) != point || Clock::UnscaledTime() >= next; });
    }
}

void DailyRefreshManager::CheckDay()
{
    const double point = RefreshPoint(Clock::LocalNow());
    double last = LastPoint();
    // A point saved under a wrong clock is replaced by the present one, so this check does not
    // count as a new day.
    if (ValidateManager::IsOfWrongClock(last))
        Remember(last = point);
    const bool isNewDay = point > last;
    {
        // The hold ends with this block, before the event is raised to the listeners.
        const framework::HoldSaves together;
        // Asked at each check and not only on a new day, since the keys may still be owed from an
        // earlier one.
        const bool hasGivenKeys = GiveKeys(point, last);
        if (isNewDay) {
            Remember(point);
            Refresh();
        } else if (!hasGivenKeys)
            return;
    }
    OnDayRefreshed.Raise();
}

// With refreshHour 5, a time of 03:00 lies two hours before the turn; floor takes that to the day
// before, and the result is 05:00 yesterday.
double DailyRefreshManager::RefreshPoint(double localTime) const
{
    const double hour = refreshHour * 3600.0;
    return std::floor((localTime - hour) / Clock::Day) * Clock::Day + hour;
}

bool DailyRefreshManager::GiveKeys(double point, double lastPoint)
{
    CurrencyManager& store = Store();
    const std::string today = Dates::Format(point, Dates::Day);
    const auto saved = Dates::Parse(RushKeysDay.Get(), Dates::Day);
    const double last = saved.value_or(lastPoint); // before the keys had a day of their own
    if (ValidateManager::IsOfWrongClock(last))
        RushKeysDay = today;
    // Year, month and day stand in falling order, so comparing the texts compares the days.
    if (Dates::Format(last, Dates::Day) >= today)
        return false;
    if (!engine::Reachability::IsReachable() || !ValidateManager::IsTimeValidated()) {
        // CheckDay is about to move LastRefreshPoint to today. Without a day of their own the keys
        // would then seem to be given already, and would not come once the network is back.
        if (!saved)
            RushKeysDay = Dates::Format(last, Dates::Day);
        return false;
    }
    RushKeysDay = today;
    const int zombieKeys = SeasonManager::GetOpenSeasonActivate() ? SeasonKeys : DailyKeys;
    // Fills up without taking away: one key becomes two, while five stay five.
    store.RestoreZombieRushKeys(std::max(store.GetZombieRushKeys(), zombieKeys));
    store.RestoreBossRushKeys(std::max(store.GetBossRushKeys(), DailyKeys));
    store.RestoreRomeRushKeys(std::max(store.GetRomeRushKeys(), DailyKeys));
    return true;
}

// Passes fixed counts whatever was left over, unlike the keys, which keep a higher number.
void DailyRefreshManager::Refresh()
{
    engine::Log::Info("检测到跨天刷新！执行时间：{0}", Dates::Format(Clock::LocalNow(), Dates::Second));
    CurrencyManager& store = Store();
    for (const RushKind dungeon : {RushKind::Zombie, RushKind::Rome, RushKind::Boss})
        store.RestoreRushVideo(dungeon, RushVideos);
    store.SaveShopVideoTimes(ShopVideos);
    store.RestoreFoodVideoTimes(0);
}

void DailyRefreshManager::SimulateDayPass()
{
    // The next CheckDay finds the present point later than the saved one and refreshes.
    // RushKeysDay stays as it is, so keys already given today are not given again.
    Remember(LastPoint() - Clock::Day);
    engine::Log::Debug("已模拟跨天，下次检查时将触发刷新");
}

} // namespace Corvane
