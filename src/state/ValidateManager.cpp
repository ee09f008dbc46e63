#include "state/ValidateManager.h"

#include "core/reports/SysEventLogger.h"
#include "engine/base/Clock.h"
#include "engine/base/Dates.h"
#include "engine/base/Log.h"
#include "state/CurrencyManager.h"

#include <cmath>
#include <utility>

namespace Corvane
{

using engine::Clock;
using engine::Dates;

namespace
{

constexpr double AllowedHours = 2;

void LogCheating(SysLogEnum::ActionType action)
{
    SysEventLogger::LogEvent(SysLogEnum::FunctionNameFirst::Cheating, action);
}

} // namespace

void ValidateManager::SetServerTime(const std::string& text)
{
    s_ServerTime = Dates::ParseIso(text);
    s_IsReported = false;
    if (s_ServerTime)
        IsNear(*s_ServerTime); // which reports a clock that is not
    else
        LogCheating(text.empty() ? SysLogEnum::ActionType::NONE : SysLogEnum::ActionType::ParseError);
}

bool ValidateManager::IsTimeValidated()
{
    return s_ServerTime ? IsNear(*s_ServerTime) : !CurrencyManager::Instance().IsRankingOpen();
}

bool ValidateManager::IsNear(double serverTime)
{
    const double now = Clock::UtcNow(), hours = std::abs(now - serverTime) / 3600;
    if (hours <= AllowedHours)
        return true;
    if (std::exchange(s_IsReported, true)) // every kill asks
        return false;
    engine::Log::Debug("ValidateLocalTimeWithServerTime Time difference too large: {0} hours (server: {1}, local: {2})",
                       hours, Dates::Format(serverTime, Dates::Second), Dates::Format(now, Dates::Second));
    LogCheating(SysLogEnum::ActionType::InValid);
    return false;
}

std::string ValidateManager::GetCurrentWeekString()
{
    return Dates::Week(s_ServerTime.value_or(Clock::UtcNow()));
}

} // namespace Corvane
