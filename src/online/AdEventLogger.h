#pragma once

#include "core/reports/SysLogEnum.h"

namespace Corvane
{

// Reports what becomes of films, by the reward for which they are watched. There is no analytics service yet.
class AdEventLogger
{
public:
    template <class RewardType>
    static void LogEvent(SysLogEnum::FunctionNameFirst, RewardType, SysLogEnum::AdActionType)
    {
    }
};

} // namespace Corvane
