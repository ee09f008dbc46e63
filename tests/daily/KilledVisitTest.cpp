/*
 * Takes the gifts of one visit from sign-in, wheel, idle income and tasks, and checks that a game
 * killed on the way still brings each of them once. Prepare sets up a state in which all of them
 * are due, TakeAll takes them, and Belongings puts the result into one text to compare. TakeAll
 * has to bear being run again on what was saved, so it first looks whether the repeatable things
 * were already had.
 */
#include "battle/GameManager.h"
#include "daily/idle/IdleManager.h"
#include "daily/signin/DailyBonusManager.h"
#include "daily/tasks/DailyTaskManager.h"
#include "daily/wheel/WheelSpinManager.h"
#include "driver/KilledGame.h"

namespace Corvane
{
namespace
{

constexpr int FirstTask = 17; // of the first day

class KilledVisit : public KilledGame
{
protected:
    void Prepare(Driver& game) override
    {
        // Today's gift makes it ten, which opens the box taken in TakeAll.
        DailyBonusManager::SignedDays = 9;
        Store().SaveWheelSpinTodayRecord({.spinTotalNum = 99}); // the next spin wins the great prize
        IdleManager::StartTime = "2027-01-03 08:00:00";
        game.Frames(1);
    }

    void TakeAll(Driver&) override
    {
        DailyBonusManager::refreshSignData();
        DailyBonusManager::SignThe7Days(1);
        DailyBonusManager::SignThe30Days(10);
        WheelSpinManager::refreshWheelSpinData();
        // A paid spin and a film are not used up by one go, so without these conditions a second
        // run would rightly bring more.
        if (Store().GetWheelSpinTodayRecord().spinPayTodayNum == 0)
            WheelSpinManager::PaySpin();
        WheelSpinManager::GetAward();
        IdleManager::Claim();
        if (IdleManager::Films == 3)
            IdleManager::Sweep();
        GameManager::Instance()->SetCurLevelType(LevelType::MainLevel); // where tasks count
        DailyTaskManager::GetDailyTask();                               // draws the day's
        // Five is all that the first task asks for.
        DailyTaskManager::ProcessTask(DailyTaskType::produce1, 5);
        DailyTaskManager::GetTaskAward(FirstTask);
    }

    std::string Belongings() override
    {
        return fmt::format("{} diamonds, {} coins, {} bottles, {} experience", Store().GetDiamonds(), Store().GetCoins(),
                           Store().GetBottles(), Store().GetExp());
    }
};

// A gift that is lost or paid twice changes one of these four numbers.
constexpr const char* Everything = "1666 diamonds, 602 coins, 8 bottles, 16 experience";

TEST_F(KilledVisit, BringsEverythingOnce)
{
    ExpectEverythingOnce(Everything, 12);
}

TEST_F(KilledVisit, BringsEverythingOnceWheneverItWasKilled)
{
    ExpectEverythingOnceWheneverKilled(Everything);
}

} // namespace
} // namespace Corvane
