#include "state/ValidateManager.h"

#include "engine/base/Clock.h"
#include "engine/base/Dates.h"
#include "engine/base/Log.h"
#include "online/SysEventLogger.h"
#include "state/CurrencyManager.h"

#include <cmath>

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
    if (s_ServerTime) {
        Compare(*s_ServerTime);
        return;
    }
    s_IsTimeValidated = true;
    LogCheating(text.empty() ? SysLogEnum::ActionType::NONE : SysLogEnum::ActionType::ParseError);
}

bool ValidateManager::IsTimeValidated()
{
    if (s_ServerTime)
        Compare(*s_ServerTime);
    else
        s_IsTimeValidated = !CurrencyManager::Instance().IsRankingOpen();
    return s_IsTimeValidated;
}

void ValidateManager::Compare(double serverTime)
{
    const double now = Clock::UtcNow(), hours = std::abs(now - serverTime) / 3600;
    s_IsTimeValidated = hours <= AllowedHours;
    if (s_IsTimeValidated)
        return;
    engine::Log::Debug("ValidateLocalTimeWithServerTime Time difference too large: {0} hours (server: {1}, local: {2})",
                       hours, Dates::Format(serverTime, Dates::Second), Dates::Format(now, Dates::Second));
    LogCheating(SysLogEnum::ActionType::InValid);
}

std::string ValidateManager::GetCurrentWeekString()
{
    return Dates::Week(s_ServerTime.value_or(Clock::UtcNow()));
}

} // namespace Corvane
