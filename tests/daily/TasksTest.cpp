// The day's chain of small tasks.

#include "battle/GameManager.h"
#include "daily/tasks/DailyTaskManager.h"
#include "driver/MainScreen.h"

#include <set>

namespace Corvane
{
namespace
{

class Tasks : public MainScreen
{
protected:
    Tasks() { GameManager::Instance()->SetCurLevelType(LevelType::MainLevel); }

    static void Finish(const DailyTask& task) { DailyTaskManager::ProcessTask(task.type, task.targetNum); }
    static std::vector<int> Ids()
    {
        std::vector<int> ids;
        for (const DailyTask& task : Store().GetDailyTasks())
            ids.push_back(task.id);
        return ids;
    }
};

TEST_F(Tasks, AreDoneOneAfterTheOther)
{
    const DailyTask* task = DailyTaskManager::GetDailyTask();
    ASSERT_TRUE(task);
    EXPECT_EQ(Ids(), (std::vector{17, 18, 19, 20, 21})) << "the first day's are always the same";
    EXPECT_FALSE(task->playerName.empty());

    DailyTaskManager::ProcessTask(DailyTaskType::defeatTotal, 100); // a later one's turn
    DailyTaskManager::ProcessTask(DailyTaskType::produce1, 4.5);
    EXPECT_EQ(task->currentTargetNum, 4.5);
    EXPECT_EQ(DailyTaskManager::GetTaskAward(17), task) << "not finished";
    DailyTaskManager::ProcessTask(DailyTaskType::produce1, 3);
    EXPECT_EQ(task->currentTargetNum, 5);

    const int diamonds = Store().GetDiamonds();
    EXPECT_EQ(DailyTaskManager::GetTaskAward(17)->id, 18);
    DailyTaskManager::GetTaskAward(17);
    EXPECT_EQ(Store().GetDiamonds(), diamonds + 10) << "paid once";

    for (int id = 18; id < 21; ++id) {
        Finish(*DailyTaskManager::GetDailyTask());
        EXPECT_EQ(DailyTaskManager::GetTaskAward(id)->id, id + 1);
    }
    Finish(*DailyTaskManager::GetDailyTask());
    EXPECT_EQ(DailyTaskManager::GetTaskAward(21), nullptr);
    EXPECT_EQ(DailyTaskManager::GetDailyTask(), nullptr) << "until tomorrow";
}

TEST_F(Tasks, AreDrawnAnewEachDay)
{
    DailyTaskManager::GetDailyTask();
    for (int day = 10; day < 30; ++day) {
        game.SetLocalClock("2027-01-" + std::to_string(day) + " 12:00:00");
        DailyTaskManager::GetDailyTask();
        const std::vector<int> ids = Ids();
        const std::set<int> different(ids.begin(), ids.end());
        EXPECT_EQ(different.size(), 5u);
        EXPECT_TRUE(different.contains(8)) << "somebody always watches a film";
        EXPECT_LE(*different.rbegin(), 8);
    }
}

} // namespace
} // namespace Corvane
