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

} // namespace Corvane
