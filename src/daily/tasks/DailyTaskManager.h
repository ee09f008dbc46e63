#pragma once

#include "daily/tasks/DailyTaskType.h"

namespace Corvane
{

// The chain of small tasks. Everybody reports to it already; it is not given out yet.
class DailyTaskManager
{
public:
    static void ProcessTask(DailyTaskType, double /*amount*/) {}
};

} // namespace Corvane
