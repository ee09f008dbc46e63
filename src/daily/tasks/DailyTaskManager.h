#pragma once

namespace Corvane
{

// The names stand in the table DailyTask.
enum class DailyTaskType
{
    produce1,
    produce2,
    produce3,
    produceTotal,
    defeatTotal,
    coin,
    food,
    ads,
};

// The chain of small tasks. Everybody reports to it already; it is not given out yet.
class DailyTaskManager
{
public:
    static void ProcessTask(DailyTaskType, double /*amount*/) {}
};

} // namespace Corvane
