// The day's chain of small tasks.

#include "battle/GameManager.h"
#include "core/GameEntry.h"
#include "daily/tasks/DailyTaskManager.h"
#include "driver/MainScreen.h"
#include "engine/base/Clock.h"
#include "engine/base/Dates.h"
#include "engine/scene/World.h"
#include "shell/MainMenu.h"
#include "state/SavedEntries.h"
#include "state/ValidateManager.h"

#include <set>

namespace Corvane
{
namespace
{

class Tasks : public MainScreen
{
protected:
    // Progress counts only in the main level, so a test that starts elsewhere has to come back to
    // it first.
    Tasks() { GameManager::Instance()->SetCurLevelType(LevelType::MainLevel); }

    // Adds the whole target, which is enough whatever was done before, since progress stops at the
    // target.
    static void Finish(const DailyTask& task) { DailyTaskManager::ProcessTask(task.type, task.targetNum); }
    void ShowAgain() // as after a battle
    {
        auto* menu = engine::World::FindActive<MainMenu>();
        // Showing the menu again makes the panel read the current task, which Finish has changed
        // behind its back.
        menu->Hide();
        menu->Show();
        game.Wait(0.5);
    }
    // In the order of the chain, which the tests rely on.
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
    GameManager::Instance()->SetCurLevelType(LevelType::RomeLevel); // he comes from a dungeon, with its own soldiers
    const DailyTask* task = DailyTaskManager::GetDailyTask();
    ASSERT_TRUE(task);
    EXPECT_EQ(Ids(), (std::vector{17, 18, 19, 20, 21})) << "the first day's are always the same";
    EXPECT_EQ(task->playerName, "Clubman");
    GameManager::Instance()->SetCurLevelType(LevelType::MainLevel);

    DailyTaskManager::ProcessTask(DailyTaskType::defeatTotal, 100); // a later one's turn
    // Fractions are kept here, unlike with quests, and the sum stops at the target: 4.5 + 3 gives
    // 5.
    DailyTaskManager::ProcessTask(DailyTaskType::produce1, 4.5);
    EXPECT_EQ(task->currentTargetNum, 4.5);
    // GetTaskAward returns the task that is current afterwards: the same one if it isn't finished,
    // the next one if it was paid, and null after the last.
    EXPECT_EQ(DailyTaskManager::GetTaskAward(17), task) << "not finished";
    DailyTaskManager::ProcessTask(DailyTaskType::produce1, 3);
    EXPECT_EQ(task->currentTargetNum, 5);

    const int diamonds = Store().GetDiamonds();
    EXPECT_EQ(DailyTaskManager::GetTaskAward(17)->id, 18);
    // Task 17 is no longer the current one, so asking for it again pays nothing and leaves 18 in
    // place.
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
    // Uses up the first day with its fixed tasks, so that the days in the loop are drawn.
    DailyTaskManager::GetDailyTask();
    std::set<ptrdiff_t> filmPlaces;
    for (int day = 10; day < 30; ++day) {
        game.SetLocalClock("2027-01-" + std::to_string(day) + " 12:00:00");
        DailyTaskManager::GetDailyTask();
        const std::vector<int> ids = Ids();
        // The set drops doubles and sorts, so its size shows whether all five differ, and its last
        // element is the highest id.
        const std::set<int> different(ids.begin(), ids.end());
        EXPECT_EQ(different.size(), 5u);
        EXPECT_TRUE(different.contains(8)) << "somebody always watches a film";
        EXPECT_LE(*different.rbegin(), 8);
        filmPlaces.insert(std::ranges::find(ids, 8) - ids.begin());
    }
    // If all five places were equally likely, twenty draws in a row on a single one would
    // practically never happen.
    EXPECT_GT(filmPlaces.size(), 1u) << "at any place of the chain";
}

// The panel on the battle tab, with yesterday's finished task on it.
TEST_F(Tasks, TurnWithTheDayInThePanel)
{
    Store().RestoreBattleIn(5);
    game.SetLocalClock("2027-01-04 23:59:00");
    // Finished a minute before midnight but not taken, so the panel goes into the new day with a
    // reward on it.
    Finish(*DailyTaskManager::GetDailyTask());
    ShowAgain();
    game.Expect("taskOrder", "Task 1/5");
    game.Expect("taskProccess", "Send Clubman 5/5");

    const auto diamonds = Store().GetDiamonds();
    game.SetLocalClock("2027-01-05 00:01:00");
    game.Tap("rewardButton"); // too late
    EXPECT_EQ(Store().GetDiamonds(), diamonds);
    // The tap has replaced the old task with the first of the new day, which isn't finished and so
    // shows no reward.
    game.Expect("taskOrder", "Task 1/5");
    EXPECT_EQ(game.Find("rewardBG"), nullptr);

    // Five tasks of 10 diamonds each. A tap has to bring up the next task, or the following round
    // would find nothing to take.
    for (int left = 5; left > 0; --left) {
        Finish(*DailyTaskManager::GetDailyTask());
        game.Tap("rewardButton");
    }
    EXPECT_EQ(game.Find("rewardButton"), nullptr) << "until tomorrow";
    EXPECT_EQ(Store().GetDiamonds(), diamonds + 50);
    // Showing the menu again must not bring the finished chain back.
    ShowAgain();
    EXPECT_EQ(game.Find("rewardButton"), nullptr);
}

// Nothing is paid then, and whoever was held at the button could not go on.
TEST_F(Tasks, HoldNobodyWhileTheTimeIsUnknown)
{
    // As if nobody had been shown yet how a task is paid.
    GameEntry::Setting->SetInt(Saved::DailyTaskAwardGuide.key, 0);
    game.SetLocalClock("2027-01-04 12:00:00");
    // The server's time agrees with the device's at first, so the time is known and the guide can
    // begin.
    ValidateManager::SetServerTime(engine::Dates::Format(engine::Clock::UtcNow(), engine::Dates::Second));
    Store().RestoreBattleIn(5);
    Finish(*DailyTaskManager::GetDailyTask());
    ShowAgain();
    game.Until([this] { return game.Lit().ends_with("rewardButton"); }, 5, "nobody shows how tasks are paid");
    // Only the device's clock jumps by ten hours, so it no longer fits the server's time. The
    // guide has to let go of the button, as a tap on it would pay nothing.
    game.SetLocalClock("2027-01-04 22:00:00");
    game.Wait(0.5);
    EXPECT_EQ(game.Lit(), "");
}

} // namespace
} // namespace Corvane
