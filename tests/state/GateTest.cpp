// Features open with progress: a row of the table SystemOpen tells what is counted, and how much of it is needed.

#include "datatables/ProgressionTables.h"
#include "shop/medals/PayMoreManager.h"
#include "state/StateTest.h"

namespace Corvane
{
namespace
{

using GateTest = StateTest;

// Kinds 4 and 5 pack a place as chapter * 100 + building, so chapter 1, building 6 gives 106.
// Kinds 9 and 10 add two more digits for the battles there: 20202 is chapter 2, viewed building 2,
// two losses. AddBattleIn(3) raises the total by 3 but the count at the stage by one, hence 20201.
TEST_F(GateTest, EachKindCountsSomethingElse)
{
    Store().AddBattleWin(2);
    Store().AddKingLev(4);
    Store().RestorePlayerChapter(1);
    Store().RestorePlayerBuild(6);
    Store().RestoreEnemyChapter(2);
    Store().RestoreEnemyBuild(3);
    Store().enemyBuildingCur = 2;
    Store().AddBattleIn(3);
    Store().AddBattleFail(1);
    Store().AddBattleFail(1);
    const std::pair<int, int> counts[] = {
        {0, 0},      {1, 3},     // battles entered
        {2, 2},      {3, 2},     // won, lost
        {4, 106},    {5, 203},   // how far the player and the enemy are
        {6, 0},      {7, 0},     // nothing counts these
        {8, 0},      {9, 20201}, // battles at the viewed stage
        {10, 20202}, {11, 4},    // lost there; the king's level
        {12, 0},
    };
    for (const auto& [kind, count] : counts) {
        SCOPED_TRACE(kind);
        EXPECT_EQ(Store().GetTypeHaveNum(kind), count);
        const std::string need = std::to_string(kind) + "\t";
        // Three rows ask for one less than the count, the count itself and one more. IsCommonOpen
        // takes "at least", IsCommonOpenExact only equality, so the first row tells them apart.
        SetTable<DRSystemOpen>({"1\t\t" + need + std::to_string(count - 1) + "\t0",
                                "2\t\t" + need + std::to_string(count) + "\t0",
                                "3\t\t" + need + std::to_string(count + 1) + "\t0"});
        EXPECT_TRUE(Store().IsCommonOpen(1) && Store().IsCommonOpen(2) && !Store().IsCommonOpen(3));
        EXPECT_TRUE(!Store().IsCommonOpenExact(1) && Store().IsCommonOpenExact(2) && !Store().IsCommonOpenExact(3));
    }
    // An id without a row stays closed. The single warning also shows that the loop above raised
    // none.
    EXPECT_FALSE(Store().IsCommonOpen(99));
    EXPECT_EQ(Warnings(), Lines{"Can not load DRSystemOpen '99' from data table."});
}

TEST_F(GateTest, BattlesAtAStageAreCountedTo99InTheFirstChapters)
{
    EXPECT_EQ(Store().GetEnemyBattleIn(), 10100); // none yet
    // The count has two digits: a hundredth battle would carry into the building and turn 10199
    // into 10200, which reads as building 2.
    for (int i = 0; i < 120; ++i)
        Store().AddBattleIn(1);
    EXPECT_EQ(Store().GetEnemyBattleIn(), 10199);
    EXPECT_EQ(Store().GetEnemyBattleFail(), 10100);
    Store().RestoreEnemyChapter(5);
    // In chapter 5 the battle count stays 00, while the plain total goes on to 121.
    Store().AddBattleIn(1);
    EXPECT_EQ(Store().GetEnemyBattleIn(), 50100);
    EXPECT_EQ(Store().GetBattleIn(), 121);
}

TEST_F(GateTest, SomeGatesHaveARuleOfTheirOwn)
{
    // One battle meets row 1 but not the nine asked by the other rows, so what opens further down
    // owes it to something other than that count.
    SetTable<DRSystemOpen>({"1\t\t1\t1\t0", "19\t\t1\t9\t0", "52\t\t1\t9\t0", "54\t\t1\t9\t0", "55\t\t1\t9\t0"});
    EXPECT_FALSE(Store().IsPlayerBtnOpen());
    Store().AddBattleIn(1);
    EXPECT_TRUE(Store().IsPlayerBtnOpen());
    // Despite its name this is no query: it marks the button as used, and IsPlayerBtnOpen answers
    // false from then on.
    Store().IsPlayerBtnOpened();
    EXPECT_FALSE(Store().IsPlayerBtnOpen());

    EXPECT_FALSE(PayMoreManager::IsPayMoreOpen());
    PayMoreManager::Medals += 1;
    EXPECT_TRUE(PayMoreManager::IsPayMoreOpen());

    EXPECT_FALSE(Store().IsLuckSpinOpen() || Store().IsQuestOpen());
    Store().SaveWheelSpinTodayRecord({.spinFreeTodayDate = "20270104"});
    Store().SaveQuestDailyRefreshDate("2027-01-04", false);
    EXPECT_TRUE(Store().IsLuckSpinOpen() && Store().IsQuestOpen()) << "who has them keeps them";

    EXPECT_FALSE(Store().GetHeroSlot2Buy());
    Store().SaveHeroSlot2Buy(true);
    EXPECT_TRUE(Store().GetHeroSlot2Buy());
}

} // namespace
} // namespace Corvane
