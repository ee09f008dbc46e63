#pragma once

#include "engine/base/Event.h"
#include "state/DailyTaskType.h"
#include "state/PlayerRecords.h"

#include <string_view>
#include <vector>

namespace Corvane
{

struct DRDailyTask;

class DailyTaskTypeExtensions
{
public:
    static DailyTaskType ToDailyTaskType(std::string_view name); // in any case; throws for an unknown one
};

// Each day a short chain of tasks, one after the other. Only the current one counts what happens in the campaign's
// battles; once it is finished it waits for its claim. The first day's chain is always the same. Tasks that are handed
// out here stay where they are until the chain changes.
class DailyTaskManager
{
public:
    static constexpr int baseTaskNum = 5, seasonTaskNum = 10;

    static inline engine::Event<const DailyTask&> OnTargetNumUpgradeSuccess;

    static bool IsDrawDue();    // of a new day's chain
    static int GetTotalCount(); // of a chain that is drawn now
    static int GetChainLength();

    static const DailyTask*
    GetDailyTask(); // the current one; none when the day's are done, or the clock can't be trusted
    static const DailyTask* initDailyTask(); // of a new chain
    static const std::vector<DailyTask>& initDailyTasks();
    static std::vector<const DRDailyTask*> PickRandomElements(const std::vector<const DRDailyTask*>& pool);

    static void ProcessTask(DailyTaskType dailyTaskType, double getNewTargetNum);

    // Pays a finished task and answers the next one, or none after the last. Any other task is answered as it is.
    static const DailyTask* GetTaskAward(int id);

    static void AddNum4GM();

private:
    static const DailyTask* initSpawnTask(const DailyTask& dailyTask);
};

} // namespace Corvane
