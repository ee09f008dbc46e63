/*
 * Draws a chain of tasks for the day, counts deeds towards the current one and pays it when it is
 * claimed. The chain lives in s_Chain, which reads and writes it through CurrencyManager. Deeds
 * reach ProcessTask through the table of counted tasks, and listeners hear of progress through
 * OnTargetNumUpgradeSuccess. GetDailyTask is the common entry: it checks the clock, draws a chain
 * if one is due and finds the first unclaimed task. Callers get pointers into the chain, which a
 * new draw or the final clearing makes invalid.
 */
#include "daily/tasks/DailyTaskManager.h"

#include "battle/GameManager.h"
#include "boosts/Catalogue.h"
#include "core/reports/SysEventLogger.h"
#include "datatables/BattleTables.h"
#include "datatables/DailyTables.h"
#include "engine/base/Dates.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Random.h"
#include "state/CurrencyManager.h"
#include "state/Deeds.h"
#include "state/KeptRecord.h"
#include "state/SavedValue.h"
#include "state/SeasonManager.h"
#include "state/ValidateManager.h"

#include <algorithm>
#include <array>
#include <stdexcept>

namespace Corvane
{
namespace
{

// Places in the table
constexpr int FirstDays = 16, FirstDaysCount = 5; // the tasks of the first day, which are never drawn
// These are places 0 to 7, so the first entry of Always is the last row of the short pool and the
// second lies outside it.
constexpr int BaseRows = 8;                       // from which the short chain is drawn
constexpr std::array Always = {7, 15};            // ads; the second one in long chains only

using Chain = std::vector<DailyTask>;

SavedValue<bool> s_HasBegun{"Setting.DailyTaskFirstInit"};
KeptRecord<Chain> s_Chain{[] { return CurrencyManager::Instance().GetDailyTasks(); },
                          [](const Chain& tasks) { CurrencyManager::Instance().SaveDailyTasks(tasks); }};

// Answers null for an id that isn't in the present chain, such as one from a chain that was
// replaced.
const DailyTask* Find(int id)
{
    const auto task = std::ranges::find(s_Chain.Get(), id, &DailyTask::id);
    return task == s_Chain.Get().end() ? nullptr : &*task;
}

// The task must be the element inside s_Chain and not a copy, since its place is worked out from
// its address: the third task lies 2 past the start.
void Change(const DailyTask& task, const std::function<void(DailyTask&)>& change)
{
    s_Chain.Change([&](Chain& tasks) { change(tasks.at(&task - tasks.data())); });
}

bool IsFinished(const DailyTask& task)
{
    return task.currentTargetNum >= task.targetNum;
}

constexpr std::pair<Deed, DailyTaskType> CountedTasks[] = {
    {Deed::FirstSoldierSent, DailyTaskType::produce1}, {Deed::SecondSoldierSent, DailyTaskType::produce2},
    {Deed::ThirdSoldierSent, DailyTaskType::produce3}, {Deed::SoldierSent, DailyTaskType::produceTotal},
    {Deed::EnemyBeaten, DailyTaskType::defeatTotal},   {Deed::CoinsCollected, DailyTaskType::coin},
    {Deed::FoodProduced, DailyTaskType::food},         {Deed::BattleFilmSeen, DailyTaskType::ads},
};

const auto s_TasksDone = Deeds::CountBy(CountedTasks, &DailyTaskManager::ProcessTask);

} // namespace

DailyTaskType DailyTaskTypeExtensions::ToDailyTaskType(std::string_view name)
{
    if (const auto type = engine::EnumNames::FindAnyCase<DailyTaskType>(name))
        return *type;
    // This is thrown while the new chain is still a local list, so a wrong name in the table
    // leaves the kept chain as it was.
    throw std::invalid_argument("Invalid task type: " + std::string(name));
}

// Stays true after a draw until SaveDailyTaskRefeshTime is called, so whoever draws must save the
// time too.
bool DailyTaskManager::IsDrawDue()
{
    return ValidateManager::IsDayOver(CurrencyManager::Instance().GetDailyTaskRefreshTime(), engine::Dates::Day);
}

int DailyTaskManager::GetTotalCount()
{
    return SeasonManager::GetOpenSeasonActivate() ? seasonTaskNum : baseTaskNum;
}

// Reads the kept chain and can differ from GetTotalCount: the first chain has 5 tasks even during
// an open season, and a season may open after the draw.
int DailyTaskManager::GetChainLength()
{
    return static_cast<int>(s_Chain.Get().size());
}

// --- the day's chain ------------------------------------------------------------------------------------------------

const std::vector<DailyTask>& DailyTaskManager::initDailyTasks()
{
    std::vector<const DRDailyTask*> rows;
    for (const DRDailyTask& row : GameEntry::DataTable->GetDataTable<DRDailyTask>()->Rows())
        rows.push_back(&row);

    const framework::HoldSaves together;
    if (!s_HasBegun) {
        s_HasBegun = true;
        // Takes places 16 to 20, so the table needs at least 21 rows. The range is copied into a
        // temporary first, which is why rows can be assigned from itself.
        rows = {rows.begin() + FirstDays, rows.begin() + FirstDays + FirstDaysCount};
    } else {
        // Cuts the first day's tasks off the end of the pool. The short chain draws from places 0
        // to 7; the long one, with a table of 21 rows, from places 0 to 15.
        rows.resize(GetTotalCount() == baseTaskNum ? BaseRows : rows.size() - FirstDaysCount);
        rows = PickRandomElements(rows);
    }

    Chain chain;
    // The order is the size before the row is added, plus 1, so the first task gets 1. Progress
    // and the completed mark keep their defaults.
    for (const DRDailyTask* row : rows)
        chain.push_back({.order = static_cast<int>(chain.size()) + 1,
                         .id = row->Id,
                         .name = row->Name,
                         .type = DailyTaskTypeExtensions::ToDailyTaskType(row->Type),
                         .targetNum = row->TargetNum,
                         .rewardType = row->RewardType,
                         .rewardNum = row->RewardNum});
    // The whole chain is replaced here; pointers to earlier tasks must not be used after this.
    s_Chain.Change([&chain](Chain& tasks) { tasks = std::move(chain); });
    return s_Chain.Get();
}

// Takes the fixed places first, fills up at random and shuffles. From a pool of 8 for a chain of
// 5, place 7 is set and 4 of the other 7 rows are drawn. The pool needs at least GetTotalCount()
// rows, or left runs out before picked is full.
std::vector<const DRDailyTask*> DailyTaskManager::PickRandomElements(const std::vector<const DRDailyTask*>& pool)
{
    const auto last = [](const auto& list) { return static_cast<int>(list.size()) - 1; };
    std::vector<const DRDailyTask*> left = pool, picked;
    const size_t count = GetTotalCount();
    for (const int place : Always)
        if (place <= last(pool)) {
            picked.push_back(pool[place]);
            // Leaves the pool of the random draw, so that the fixed row can't come twice.
            std::erase(left, pool[place]);
        }
    while (picked.size() < count) {
        const auto next = left.begin() + engine::Random::Range(0, last(left));
        picked.push_back(*next);
        left.erase(next);
    }
    // Without this shuffle the fixed rows would stand at the head of the chain each day.
    for (int i = last(picked); i > 0; --i)
        std::swap(picked[i], picked[engine::Random::Range(0, i)]);
    return picked;
}

const DailyTask* DailyTaskManager::initDailyTask()
{
    return initSpawnTask(initDailyTasks().front());
}

// A task about one of the three soldiers names who stands in his place today, also after a dungeon with others.
const DailyTask* DailyTaskManager::initSpawnTask(const DailyTask& dailyTask)
{
    // Gives 1 to 3 for the soldier types and more for the later ones. This relies on the order of
    // the enum: the three produce types follow one another, and no type comes before them.
    const int slot = static_cast<int>(dailyTask.type) - static_cast<int>(DailyTaskType::produce1) + 1;
    if (slot > 3)
        return &dailyTask;
    const DRPlayer* soldier = CurrencyManager::Instance().GetSoldier(slot);
    const std::string name = soldier ? Translated(soldier->PlayerName) : "";
    // GetDailyTask passes here on each call for a soldier task, so the chain is changed only when
    // the name is a new one.
    if (name != dailyTask.playerName)
        Change(dailyTask, [&name](DailyTask& task) { task.playerName = name; });
    return &dailyTask;
}

const DailyTask* DailyTaskManager::GetDailyTask()
{
    if (!ValidateManager::IsTimeValidated())
        return nullptr;
    if (IsDrawDue()) {
        const framework::HoldSaves together;
        const DailyTask* first = initDailyTask();
        // The date is saved before the event is raised, so a listener that asks for the task finds
        // this chain and doesn't draw another.
        CurrencyManager::Instance().SaveDailyTaskRefeshTime();
        OnTargetNumUpgradeSuccess.Raise(*first);
        return first;
    }
    const Chain& chain = s_Chain.Get();
    // A finished task stays the current one until it is claimed, because the search looks at
    // isCompleted and not at the progress.
    const auto current = std::ranges::find(chain, false, &DailyTask::isCompleted);
    if (current != chain.end())
        return initSpawnTask(*current);
    // Once the last task is claimed the chain is emptied. Later calls find it empty, change
    // nothing and answer null until the next draw.
    if (!chain.empty())
        s_Chain.Change([](Chain& tasks) { tasks.clear(); });
    return nullptr;
}

// --- progress and reward --------------------------------------------------------------------------------------------

void DailyTaskManager::ProcessTask(DailyTaskType dailyTaskType, double getNewTargetNum)
{
    // Checked before GetDailyTask, which may itself draw a new chain.
    if (!GameManager::Instance()->IsMainLevel())
        return;
    const DailyTask* task = GetDailyTask();
    if (!task || task->type != dailyTaskType || IsFinished(*task))
        return;
    const double sum = task->currentTargetNum + getNewTargetNum;
    // What goes beyond the target is dropped and not carried to the next task: 45 of 50 and 10
    // more gives 50.
    Change(*task, [sum](DailyTask& now) { now.currentTargetNum = std::min<double>(sum, now.targetNum); });
    // Reached once for a task, since a finished one has already returned above.
    if (IsFinished(*task))
        SysEventLogger::LogEvent({.Function = SysLogEnum::FunctionNameFirst::DailyTask,
                                  .Action = SysLogEnum::ActionType::DailyTaskComplete,
                                  .ActionObject = SysLogEnum::ActionObject::DailyTask,
                                  .ActionObjectId = task->id});
    OnTargetNumUpgradeSuccess.Raise(*task);
}

const DailyTask* DailyTaskManager::GetTaskAward(int id)
{
    const DailyTask* task = Find(id);
    // An unknown id answers null here; an unfinished or already paid task answers itself, which
    // DailyTaskForm takes as a sign that nothing was paid.
    if (!task || !IsFinished(*task) || task->isCompleted)
        return task;
    const framework::HoldSaves together;
    // Marked under the same hold as the payment, and before it, so a second claim of this id stops
    // at the check above.
    Change(*task, [](DailyTask& done) { done.isCompleted = true; });
    CurrencyManager::Instance().AddDiamonds(task->rewardNum, true);
    Deeds::Tell(Deed::TaskClaimed);
    SysEventLogger::LogEvent({.Function = SysLogEnum::FunctionNameFirst::DailyTask,
                              .Action = SysLogEnum::ActionType::DailyTaskClaim,
                              .ActionObject = SysLogEnum::ActionObject::DailyTask,
                              .ActionObjectId = id,
                              .GainType = SysLogEnum::GainType::Diamond,
                              .Quantity = task->rewardNum,
                              .Source = SysLogEnum::ChangeType::Free});
    const bool isLast = task == &s_Chain.Get().back();
    return isLast ? nullptr : initSpawnTask(*(task + 1));
}

void DailyTaskManager::AddNum4GM()
{
    // The step depends on the id: 40 for 14 and 15, 20 for 6 and 7, otherwise 3. It passes through
    // ProcessTask, so the limit at the target and the main level rule hold here too.
    if (const DailyTask* task = GetDailyTask())
        ProcessTask(task->type, task->id == 14 || task->id == 15 ? 40 : task->id == 6 || task->id == 7 ? 20 : 3);
}

} // namespace Corvane
