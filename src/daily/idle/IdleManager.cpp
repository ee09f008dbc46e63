/*
 * Works out what the idle chest holds from one saved start time, and pays it. Nothing is added up
 * while time passes: each question measures the seconds since StartTime, turns them into whole
 * minutes and multiplies by the hourly rates of the player's buildings. Claim pays and moves the
 * start to now, while Sweep pays a full chest for one film and leaves the start alone. The film
 * count and its day are saved apart from the chest and renewed by RefreshAdsDate.
 */
#include "daily/idle/IdleManager.h"

#include "badges/RedPointManager.h"
#include "core/GameEntry.h"
#include "core/reports/SysEventLogger.h"
#include "datatables/BattleTables.h"
#include "engine/base/Clock.h"
#include "engine/base/Dates.h"
#include "engine/platform/Reachability.h"
#include "state/CurrencyManager.h"
#include "state/Deeds.h"
#include "state/PlayerRun.h"
#include "state/ValidateManager.h"

#include <algorithm>

namespace Corvane
{
namespace
{

using engine::Dates;

constexpr int MinutesToBadge = 30;
constexpr int64_t LeastCoins = 6; // an hour
constexpr int64_t DiamondPerHour = 1;

SavedValue<std::string> s_FilmsDay{"idleAdsRefreshDateKey"};
const Badge s_IdleBadge{RedPointId::Idle, &IdleManager::GetRedPointStatus};

std::string Now(const char* form)
{
    return Dates::Format(engine::Clock::LocalNow(), form);
}

// Diamonds come with full hours only.
IdleIncome IncomeOf(int minutes)
{
    // Fractions are cut off. With 6 coins an hour, 90 minutes give 1.5 * 6 = 9 coins, but the
    // whole-number division 90 / 60 counts just one hour of diamonds.
    const IdleIncome hourly = IdleManager::GetHourly();
    const float hours = static_cast<float>(minutes) / 60;
    const auto share = [hours](int64_t amount) { return static_cast<int64_t>(hours * static_cast<float>(amount)); };
    return {share(hourly.Coins), share(hourly.KingExp), minutes / 60 * hourly.Diamonds};
}

void Pay(const IdleIncome& income)
{
    if (income.Coins > 0)
        Store().AddCoins(static_cast<double>(income.Coins), true);
    if (const auto exp = static_cast<int>(income.KingExp); exp > 0) {
        Store().SetExpUpgradeEvent(exp);
        Store().AddExp(exp, false);
    }
    if (income.Diamonds > 0)
        Store().AddDiamonds(static_cast<int>(income.Diamonds), true);
}

} // namespace

void IdleManager::Start()
{
    // A start that is already saved stays, so calling this again does not empty a chest that is
    // filling.
    if (StartTime.Get().empty())
        StartTime = Now(Dates::Second);
}

double IdleManager::GetIdleSeconds()
{
    ValidateManager::Correct(StartTime, Dates::Second);
    // A clock that was set back by less makes him wait, until it has passed the start again.
    const auto start = Dates::Parse(StartTime.Get(), Dates::Second);
    // A start later than now gives a negative difference, which becomes 0, and a start that can't
    // be read gives 0 too. The top is 8 * 3600 = 28800 seconds.
    return start ? std::clamp(engine::Clock::LocalNow() - *start, 0.0, MAX_IDLE_TIME_HOURS * 3600.0) : 0;
}

bool IdleManager::IsMaxReward()
{
    // GetIdleSeconds stops at exactly this number, so a full chest meets the test by being equal
    // to it.
    return GetIdleSeconds() >= MAX_IDLE_TIME_HOURS * 3600;
}

// A full chest brings a fifth of what the next house costs. The last one of an age leads to another age at a price of
// its own, so it counts as five of the house before.
IdleIncome IdleManager::GetHourly()
{
    const int id = Store().GetPlayerBuildingDRID();
    const bool isLast = id % 10 == 6;
    const auto* camp = GameEntry::DataTable->GetDataRow<DRBuilding>(isLast ? id - 1 : id);
    const DRBuilding* stage = Store().GetEnemyBuildingDR();
    // 0.125 is one eighth, the share of one hour in a chest of eight, and has to change along with
    // MAX_IDLE_TIME_HOURS. An OpenCost of 1000 gives 1000 * 0.2 * 0.125 = 25 coins an hour, or 200
    // in a full chest. For an id such as 16, row 15 is read and the same cost gives 125.
    const double coins = camp ? camp->OpenCost * 0.2 * (isLast ? 5 : 1) * 0.125 : 0;
    const float exp = stage ? 0.2f * static_cast<float>(stage->Exp) * 0.125f : 0;
    // The least amount also covers a missing building row, so coins never fall below 6 an hour.
    // KingExp has no such floor and can be 0.
    return {std::max(LeastCoins, static_cast<int64_t>(coins)), static_cast<int64_t>(exp), DiamondPerHour};
}

IdleIncome IdleManager::GetIncome()
{
    return IncomeOf(static_cast<int>(GetIdleSeconds() / 60));
}

IdleIncome IdleManager::Claim()
{
    // The income has to be read before StartTime moves, or there would be nothing left to pay.
    // When it is empty the start stays, so the minutes so far still count: 9 minutes at 6 coins an
    // hour make 0.9, which is cut to 0.
    const IdleIncome income = GetIncome();
    if (income.IsEmpty())
        return {};
    const framework::HoldSaves together;
    StartTime = Now(Dates::Second);
    Pay(income);
    SysEventLogger::LogEvent({SysLogEnum::FunctionNameFirst::Idle, SysLogEnum::ActionType::Claim});
    return income;
}

IdleIncome IdleManager::Sweep()
{
    // A film always counts as 480 minutes, however full the chest is. The caller has to make sure
    // that a film is left, as the count is lowered here without a test.
    const IdleIncome income = IncomeOf(MAX_IDLE_TIME_HOURS * 60);
    const framework::HoldSaves together;
    Films = Films - 1;
    Pay(income);
    Deeds::Tell(Deed::EarningsHurried);
    SysEventLogger::LogEvent({SysLogEnum::FunctionNameFirst::Idle, SysLogEnum::ActionType::IdleAdReward});
    return income;
}

void IdleManager::RefreshAdsDate()
{
    // The day is changed only with a network and a validated clock; otherwise the films left stay
    // as they are.
    if (!engine::Reachability::IsReachable() || !ValidateManager::IsTimeValidated())
        return;
    ValidateManager::Correct(s_FilmsDay, Dates::Day);
    const std::string today = Now(Dates::Day);
    const auto last = Dates::Parse(s_FilmsDay.Get(), Dates::Day);
    // Both sides are text in the Dates::Day form, so this relies on that form sorting by date. A
    // saved day equal to today or later ends here, while one that can't be read counts as past.
    if (last && Dates::Format(*last, Dates::Day) >= today)
        return;
    const framework::HoldSaves together;
    s_FilmsDay = today;
    // The count is set, not raised, so films left over from the day before are not carried on.
    Films = FilmsADay;
}

bool IdleManager::IsWorthAVisit()
{
    // The badge waits for 31 full minutes, which is 1860 seconds.
    return GetIdleSeconds() >= (MinutesToBadge + 1) * 60;
}

bool IdleManager::GetRedPointStatus()
{
    if (!Store().IsIdleOpen() || StartTime.Get().empty())
        return false;
    return cliamStatus || IsWorthAVisit();
}

} // namespace Corvane
