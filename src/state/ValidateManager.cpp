/*
 * Judges the device's clock by the time the server told. SetServerTime stores that time with the
 * RealTime at which it came, ServerNow carries it forward, and IsTimeValidated compares it with
 * the device's UTC. The checks of saved moments build on that verdict.
 */
#include "state/ValidateManager.h"

#include "core/reports/SysEventLogger.h"
#include "engine/base/Clock.h"
#include "engine/base/Dates.h"
#include "engine/base/Log.h"
#include "engine/platform/Reachability.h"
#include "state/CurrencyManager.h"
#include "state/SavedValue.h"

#include <cmath>
#include <utility>

namespace Corvane
{

using engine::Clock;
using engine::Dates;

namespace
{

constexpr double AllowedHours = 2;

// The game is from 2026. A device whose battery was empty begins years before.
bool IsOlderThanGame(double utc)
{
    constexpr double NewYear2026 = 1767225600;
    return utc < NewYear2026;
}

void LogCheating(SysLogEnum::ActionType action)
{
    SysEventLogger::LogEvent({SysLogEnum::FunctionNameFirst::Cheating, action});
}

} // namespace

void ValidateManager::SetServerTime(const std::string& text)
{
    s_ServerTime = Dates::ParseIso(text);
    s_ToldAt = Clock::RealTime();
    s_IsReported = false;
    // By now an unreadable text has replaced any earlier time with none, so the time is unknown
    // again and OnTimeTold is not raised.
    if (!s_ServerTime)
        return LogCheating(text.empty() ? SysLogEnum::ActionType::NONE : SysLogEnum::ActionType::ParseError);
    IsTimeValidated(); // which reports a clock that is wrong
    OnTimeTold.Raise();
}

double ValidateManager::ServerNow()
{
    // Needs a known server time. Told 1000 when RealTime was 50, it answers 1030 at 80, whatever
    // the device's clock was set to meanwhile.
    return *s_ServerTime + (Clock::RealTime() - s_ToldAt);
}

std::string ValidateManager::WhyNotConfirmed()
{
    if (!engine::Reachability::IsReachable())
        return "Network";
    // Without a server time, open rankings alone make IsTimeValidated fail, which proves nothing
    // against the clock; hence this condition.
    const bool canTell = IsTimeKnown() || IsOlderThanGame(Clock::UtcNow());
    return canTell && !IsTimeValidated() ? "Clock" : "Silence";
}

bool ValidateManager::IsTimeValidated()
{
    const double now = Clock::UtcNow();
    if (IsOlderThanGame(now)) // also when a server on the same machine agrees
        return false;
    if (!s_ServerTime)
        return !CurrencyManager::Instance().IsRankingOpen();
    const double hours = std::abs(now - ServerNow()) / 3600;
    if (hours <= AllowedHours)
        return true;
    // Only the first failure after each SetServerTime gets past this to be logged.
    if (std::exchange(s_IsReported, true)) // every kill asks
        return false;
    engine::Log::Debug("ValidateLocalTimeWithServerTime Time difference too large: {0} hours (server: {1}, local: {2})",
                       hours, Dates::Format(ServerNow(), Dates::Second), Dates::Format(now, Dates::Second));
    LogCheating(SysLogEnum::ActionType::InValid);
    return false;
}

bool ValidateManager::IsOfWrongClock(double localTime)
{
    return localTime > Clock::LocalNow() + Clock::Day && IsTimeValidated();
}

bool ValidateManager::Correct(std::string& moment, const char* form)
{
    // An unreadable moment counts as 0, which lies in the past, and is left as it is.
    if (!IsOfWrongClock(Dates::Parse(moment, form).value_or(0)))
        return false;
    moment = Dates::Format(Clock::LocalNow(), form);
    return true;
}

bool ValidateManager::Correct(SavedValue<std::string>& moment, const char* form)
{
    std::string saved = moment;
    if (!Correct(saved, form))
        return false;
    moment = saved;
    return true;
}

bool ValidateManager::IsDayOver(const std::string& day, const char* form)
{
    const auto begin = Dates::Parse(day, form);
    // An unreadable day is due. One that begins 10 hours ahead is not; one 25 hours ahead is,
    // provided the clock is validated.
    return !begin || *begin + Clock::Day <= Clock::LocalNow() || IsOfWrongClock(*begin);
}

std::string ValidateManager::GetCurrentWeekString()
{
    return Dates::Week(s_ServerTime ? ServerNow() : Clock::UtcNow());
}

} // namespace Corvane
