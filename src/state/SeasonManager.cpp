/*
 * Reckons from one saved moment, the beginning of the first season, which cycle the player is in
 * and whether its season is open. Beginning reads that moment, and moves it to now if a wrong
 * clock had set it; GetSeconds turns it into time passed, from which the cycle number, the open
 * state and the countdown texts follow. The newest season's record is cached in s_Newest, so
 * changes to it have to go through Save, which drops the cache.
 */
#include "state/SeasonManager.h"

#include "core/GameEntry.h"
#include "engine/base/Clock.h"
#include "engine/base/Dates.h"
#include "engine/base/Log.h"
#include "framework/settings/SettingComponent.h"
#include "state/CurrencyManager.h"
#include "state/PlayerRun.h"
#include "state/ValidateManager.h"

#include <charconv>
#include <cmath>

namespace Corvane
{
namespace
{

constexpr double Cycle = SeasonManager::seasonCycleDays * engine::Clock::Day;

// Every kill asks whether a season is open.
PerPlayer<std::optional<std::optional<SeasonInfoBO>>> s_Newest;

std::optional<SeasonInfoBO> LoadNewest()
{
    std::optional<SeasonInfoBO> newest;
    int newestCycle = 0;
    for (const auto& [key, season] : Store().GetSeasonInfoBOs()) {
        int cycle = 0;
        const auto [end, error] = std::from_chars(key.data(), key.data() + key.size(), cycle);
        // from_chars stops at the first character that is no digit and reports success, so "12x"
        // would pass as 12 without the check of `end`. Cycles are compared as numbers, since as
        // text "9" would come after "10".
        if (error != std::errc() || end != key.data() + key.size())
            engine::Log::Warning("Invalid key format: {0}", key);
        else if (!newest || cycle > newestCycle) {
            newest = season;
            newestCycle = cycle;
        }
    }
    return newest;
}

void Save(const SeasonInfoBO& season)
{
    Store().SaveSeasonInfoBO(season);
    s_Newest.reset();
}

// The first season may have begun with a clock that was weeks behind. Answers whether it is over when that comes out.
// Whoever comes back to it on another day has a clock that goes on.
bool IsMissed(double begin)
{
    const double passed = engine::Clock::LocalNow() - begin;
    const bool isOver = passed >= SeasonManager::seasonTime * engine::Clock::Day,
               isConfirmed = ValidateManager::IsTimeConfirmed();
    // While the time is unconfirmed, the flag stays during the first day and from day 15 on; in
    // between it is removed and the season counts as not missed. Once confirmed, it is removed at
    // once: on day 3 the answer is no, on day 20 yes.
    if (!SavedState::Load(Saved::SeasonStartUnconfirmed) || (!isConfirmed && (isOver || passed < engine::Clock::Day)))
        return false;
    GameEntry::Setting->RemoveSetting(Saved::SeasonStartUnconfirmed.key);
    return isConfirmed && isOver;
}

// When the first season began. If the one that runs lies ahead or was missed, a wrong clock has begun it: it begins
// now, and whatever he has earned in it stays.
std::optional<double> Beginning()
{
    const auto begin = engine::Dates::Parse(Store().GetSeasonStartTime(), engine::Dates::Minute);
    auto running = SeasonManager::FindMaxSeasonInfo();
    // Cycles completed before the running one: season 3 begins 2 * 30 = 60 days after the first.
    const int before = running ? running->sessonCycleIndex - 1 : 0;
    if (!begin)
        return begin;
    // IsMissed has to run even if the other test would decide, for it also clears the flag.
    if (!IsMissed(*begin) &&
        !(ValidateManager::IsTimeConfirmed() && ValidateManager::IsOfWrongClock(*begin + before * Cycle)))
        return begin;
    const framework::HoldSaves together;
    const std::string now = engine::Dates::Format(engine::Clock::LocalNow(), engine::Dates::Minute);
    SavedState::Save(Saved::SeasonStartTime, now);
    SavedState::Save(Saved::SeasonInfo, {});
    // Counted from the new beginning, the current cycle is 1. Under its old number, say 3, the
    // season would lie ahead of the clock and SeasonOpen would refuse it.
    if (running) {
        running->sessonCycleIndex = 1;
        Save(*running);
    }
    return engine::Dates::Parse(now, engine::Dates::Minute);
}

// June 2025 is 1.
int CalculateSeasonMonthIndex()
{
    const std::string date = engine::Dates::Format(engine::Clock::LocalNow(), "%Y%m");
    // "202506" gives 0 * 12 + 6 - 5 = 1, "202601" gives 12 + 1 - 5 = 8; earlier months end at 0.
    const int month = std::stoi(date.substr(4)), year = std::stoi(date.substr(0, 4));
    return std::max((year - 2025) * 12 + month - 5, 0);
}

} // namespace

std::optional<double> SeasonManager::GetSeconds()
{
    // This can write to the save. The clock is read afterwards, so that a beginning just moved to
    // now does not lie ahead of it.
    const auto begin = Beginning();
    const double now = engine::Clock::LocalNow();
    return begin && now >= *begin ? std::optional(now - *begin) : std::nullopt;
}

int SeasonManager::CaculateCycleNum()
{
    const auto passed = GetSeconds();
    // Day 29 is in cycle 1, day 30 begins cycle 2.
    return passed ? static_cast<int>(*passed / Cycle) + 1 : -1;
}

bool SeasonManager::SeasonOpen()
{
    const auto passed = GetSeconds();
    // On day 40, 10 days of the cycle have passed and the season is open; on day 50 it is 20, past
    // the 15.
    if (!passed || std::fmod(*passed, Cycle) >= seasonTime * engine::Clock::Day || IsWaitingForTime())
        return false;
    // A clock that was set back leads into no season that is over.
    const auto newest = FindMaxSeasonInfo();
    return !newest || newest->sessonCycleIndex <= CaculateCycleNum();
}

bool SeasonManager::IsWaitingForTime()
{
    if (ValidateManager::IsTimeConfirmed() || Store().GetSeasonStartTime().empty())
        return false;
    const auto newest = FindMaxSeasonInfo();
    const int cycle = CaculateCycleNum();
    // Without a record any cycle from 1 on will do, so the first season needs no confirmation.
    return newest ? newest->sessonCycleIndex != cycle : cycle < 0;
}

bool SeasonManager::CheckNeedInitData()
{
    // The cycle comes first: reckoning it may renumber the running season, and a record fetched
    // before that would be out of date.
    const int cycle = CaculateCycleNum();
    const auto newest = FindMaxSeasonInfo();
    if (newest && newest->sessonCycleIndex == cycle)
        return false;
    if (newest && !ValidateManager::IsTimeConfirmed())
        return false; // a wrong clock would end the one that is running
    const framework::HoldSaves together;
    Store().ResetDovelBottles();
    // Raised before the new record is saved, so handlers still get the previous season from
    // FindMaxSeasonInfo.
    OnNewSeason.Raise();
    Save({.sessonCycleIndex = cycle, .seasonMonthIndex = CalculateSeasonMonthIndex()});
    return true;
}

std::optional<SeasonInfoBO> SeasonManager::FindMaxSeasonInfo()
{
    // The outer optional says whether the save was read, the inner whether it held a season.
    // Having none is thus remembered too.
    if (!s_Newest)
        s_Newest = LoadNewest();
    return *s_Newest;
}

bool SeasonManager::GetSeasonActivate()
{
    const auto newest = FindMaxSeasonInfo();
    return newest && newest->seasonActivate;
}

void SeasonManager::SaveSeasonActivate()
{
    if (auto newest = FindMaxSeasonInfo()) {
        newest->seasonActivate = true;
        Save(*newest);
    }
}

// --- texts ----------------------------------------------------------------------------------------------------------

std::optional<std::string> SeasonManager::CalculateTimeDifference(int days)
{
    const auto passed = GetSeconds();
    // Without a beginning a full cycle is assumed, which fails the test below just as a closed
    // season does. On day 3, `days` = 5 leaves two days, and `days` = 2 gives a negative rest and
    // so no text.
    const double inCycle = passed ? std::fmod(*passed, Cycle) : Cycle;
    return inCycle < seasonTime * engine::Clock::Day ? FormatTimeDifference(days * engine::Clock::Day - inCycle)
                                                     : std::nullopt;
}

std::optional<std::string> SeasonManager::CalculateTimeNextSeason()
{
    const auto passed = GetSeconds();
    return passed ? FormatTimeDifference(Cycle - std::fmod(*passed, Cycle)) : std::nullopt;
}

std::optional<std::string> SeasonManager::FormatTimeDifference(double seconds)
{
    const auto unit = [](const char* key) { return GameEntry::Localization->GetString(key); };
    if (seconds <= 0)
        return {};
    // Everything is rounded down: 53 hours and 40 minutes become 2 days and 5 hours.
    const int minutes = static_cast<int>(seconds / 60), hours = minutes / 60, days = hours / 24;
    if (minutes < 30)
        return (minutes < 10 ? "< 10" : "< 30") + unit("short4m");
    if (hours == 0)
        return "< 1" + unit("short4h");
    if (days == 0)
        return std::to_string(hours) + unit("short4h");
    const std::string rest = hours % 24 == 0 ? "" : std::to_string(hours % 24) + unit("short4h");
    return std::to_string(days) + unit("short4d") + rest;
}

} // namespace Corvane
