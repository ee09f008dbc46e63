#pragma once

#include "core/reports/EventLoggerAdapter.h"
#include "core/reports/SysLogEvent.h"

namespace Corvane
{

// Reports what becomes of films, by the reward for which they are watched.
class AdEventLogger
{
public:
    static void LogEvent(SysLogEnum::FunctionNameFirst function, const std::string& adType,
                         SysLogEnum::AdActionType adActionType)
    {
        EventLoggerAdapter::Record(AdLogEvent{function, adType, adActionType});
    }
};

} // namespace Corvane
