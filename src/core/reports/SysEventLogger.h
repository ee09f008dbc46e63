#pragma once

#include "core/reports/SysLogEvent.h"

namespace Corvane
{

// Reports what the player does. Callers never wait and never see a failure.
class SysEventLogger
{
public:
    using Function = SysLogEnum::FunctionNameFirst;
    using Action = SysLogEnum::ActionType;

    static void LogEvent(const SysLogEvent& event);
};

} // namespace Corvane
