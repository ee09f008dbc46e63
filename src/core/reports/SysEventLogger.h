#pragma once

#include "core/reports/SysLogEnum.h"

namespace Corvane
{

// Reports what the player does. Callers never wait and never see a failure.
//
// There is no analytics service yet, so reports end here.
class SysEventLogger
{
public:
    template <class... Details>
    static void LogEvent(SysLogEnum::FunctionNameFirst, const Details&...)
    {
    }
};

} // namespace Corvane
