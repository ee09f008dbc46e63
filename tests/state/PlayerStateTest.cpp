// Rules of the player's state: what is counted, given once, carried over from older saves, and forgotten.

#include "battle/GameManager.h"
#include "core/start/GameExtension.h"
#include "datatables/ProgressionTables.h"
#include "engine/platform/Store.h"
#include "state/StateTest.h"

namespace Corvane
{
namespace
{

using PlayerStateTest = StateTest;

// Reading the groups is what converts the old format: the getter writes skillEquipGroup when it
// finds only skillEquip. Old slot n becomes g0_n, and the other two groups are filled with 0.
TEST_F(PlayerStateTest, TheFormerSkillsBecomeTheFirstGroup)
{
    GameEntry::Setting->SetString("skillEquip", R"({"0":12,"1":0,"2":7})");
    const SkillSlots groups = {{"g0_0", 12}, {"g0_1", 0}, {"g0_2", 7}, {"g1_0", 0}, {"g1_1", 0},
                               {"g1_2", 0},  {"g2_0", 0}, {"g2_1", 0}, {"g2_2", 0}};
    EXPECT_EQ(Store().GetSkillEquipGroupIds(), groups);
    // Saved() hands over the keys written since it was last asked. The first of these comes from
    // the SetString above, the second from the getter.
    EXPECT_EQ(Saved(), Lines({"skillEquip", "skillEquipGroup"}));

    // What is complete is not written again; a slot that is missing is added.
    EXPECT_EQ(Store().GetSkillEquipGroupIds(0), SkillSlots({{"g0_0", 12}, {"g0_1", 0}, {"g0_2", 7}}));
    EXPECT_TRUE(Saved().empty());
    SkillSlots incomplete = groups;
    incomplete.erase("g2_1");
    Store().SaveSkillEquipGroupIds(incomplete);
    // Discards the write made by the test itself, so that the one counted below is the getter's
    // repair.
    Saved();
    EXPECT_EQ(Store().GetSkillEquipGroupIds(), groups);
    EXPECT_EQ(Saved().size(), 1u);
}

TEST_F(PlayerStateTest, AModeMayHaveItsOwnSkills)
{
    Store().SetSelectedSkillGroup(1);
    // A group given to EnterPos::None does not displace the selected one: the battle still uses 1.
    Store().SetModeSkillGroup(EnterPos::None, 2);
    EXPECT_EQ(Store().GetBattleSkillGroup(), 1);
    // A mode without a group of its own falls back to the selected group, until one is set for it.
    Store().CurEnterPos = EnterPos::IsBossRush;
    EXPECT_EQ(Store().GetBattleSkillGroup(), 1);
    Store().SetModeSkillGroup(EnterPos::IsBossRush, 2);
    EXPECT_EQ(Store().GetBattleSkillGroup(), 2);
}

TEST_F(PlayerStateTest, AKingIsRenamedOnceAWeek)
{
    // The row asks for 1 of kind 0, which counts nothing, so the gate stays shut.
    SetTable<DRSystemOpen>({"48\t\t0\t1\t0"}); // no rankings yet, so the device's clock is trusted
    EXPECT_EQ(Store().GetPlayerName(), "King");
    Store().SavePlayerName("Ada");
    EXPECT_EQ(Saved(), Lines({"PlayerNameKey", "PlayerNameModifiedTimeKey"}));
    // The limit is exact to the second: one second short of seven days the new name is dropped
    // without an error and Ada stays, at seven days Bo is taken. The attempts run in this order,
    // since each starts from the name and time left by the one before.
    const std::pair<const char*, const char*> attempts[] = {
        {"2027-01-11T07:59:59Z", "Ada"},
        {"2027-01-11T08:00:00Z", "Bo"},
        {"2027-01-10T08:00:00Z", "Bo"}, // the clock was put back
    };
    for (const auto& [time, name] : attempts) {
        SetTime(time);
        Store().SavePlayerName("Bo");
        EXPECT_EQ(Store().GetPlayerName(), name) << time;
    }
    // A stored time that can't be parsed must not lock the name for good, so it counts as no
    // limit.
    Store().RestorePlayerNameModifiedTime("4. Januar 2027"); // of another region
    EXPECT_TRUE(Store().CanModifyPlayerName());
}

TEST_F(PlayerStateTest, AClaimIsMarkedOnceAndKeepsTheRest)
{
    Store().SaveQuestDailyBoxs({{1, false, "login", 1}, {2, false, "card", 3}}, false);
    // Id 2 exists: only GetReward changes, its type and progress stay. Id 5 does not, so it is
    // appended with an empty type and progress 0, and claiming it again adds no second entry.
    for (const int id : {2, 5, 5})
        Store().addOrUpdateQuestDailyBox(id, false);
    EXPECT_EQ(*engine::Store::Settings().Get<std::string>("questDailyBoxKey"),
              R"([{"Id":1,"GetReward":false,"QuestType":"login","ProcessNum":1},)"
              R"({"Id":2,"GetReward":true,"QuestType":"card","ProcessNum":3},)"
              R"({"Id":5,"GetReward":true,"QuestType":"","ProcessNum":0}])");
    // The flag chooses between two separate lists; what was written with false does not show up
    // under true.
    EXPECT_TRUE(Store().GetQuestDailyBoxs(true).empty());
}

TEST_F(PlayerStateTest, BattleCoinsAreMultiplied)
{
    // The two stored multipliers combine by multiplication, 2 * 3 = 6, and a stored 1 has no
    // effect. The newcomer's hour doubles only when neither is active: with thrice at 3 the factor
    // stays 3, not 6, and with both it stays 6, not 12.
    const struct
    {
        int twice, thrice;
        bool newcomersHour;
        int factor;
    } cases[] = {{0, 0, false, 1}, {1, 1, false, 1}, {2, 1, false, 2}, {1, 3, false, 3},
                 {2, 3, false, 6}, {1, 1, true, 2},  {1, 3, true, 3},  {2, 3, true, 6}};
    for (const auto& [twice, thrice, newcomersHour, factor] : cases) {
        Store().SaveBattleCoinMultiply2(twice);
        Store().SaveBattleCoinMultiply3(thrice);
        // The two start times lie on either side of the hour's end: begun at 07:00:01 it has a
        // second left, begun at 07:00:00 it is just over.
        Store().RestoreDoubleCoins(newcomersHour ? "2027-01-04 07:00:01" : "2027-01-04 07:00:00");
        EXPECT_EQ(Store().GetBattleCoinMultiply(), factor) << twice << " " << thrice << " " << newcomersHour;
    }
    // The cloud never takes one away, and the hour begins only once.
    Store().RestoreBattleCoinMultiply3(0);
    EXPECT_EQ(Store().GetBattleCoinMultiply3(), 3);
    // The start left by the last case above is still stored, and a second call must not move it.
    Store().SaveDoubleCoins();
    EXPECT_EQ(Store().GetDoubleCoins(), "2027-01-04 07:00:01");
}

TEST_F(PlayerStateTest, KingLevelsFollowTheirTable)
{
    SetTable<DRKingLevel>({"1\t40\t20", "2\t60\t0", "3\t80\t25"});
    // Levels outside the table borrow the nearest row, 0 the first and 9 the last, with a warning
    // from each lookup; -1 gets fixed fallback values instead. Level 2 has a row, but its 0
    // diamonds count as not filled in and become 5, with one warning.
    const struct
    {
        int level, exp, diamonds;
        size_t warnings;
    } cases[] = {{-1, 20250000, 5, 2}, {0, 40, 20, 2}, {1, 40, 20, 0}, {2, 60, 5, 1}, {3, 80, 25, 0}, {9, 80, 25, 2}};
    for (const auto& [level, exp, diamonds, warnings] : cases) {
        EXPECT_EQ(Store().GetLevelExp(level), exp) << level;
        EXPECT_EQ(Store().GetLevelDiamonds(level), diamonds) << level;
        EXPECT_EQ(Warnings().size(), warnings) << level;
    }

    std::vector<int> levels;
    const auto listening = CurrencyManager::OnKingLevelUp.Subscribe([&](int level) { levels.push_back(level); });
    Store().AddExp(39, false);
    // Reaching level n costs the experience in row n, starting from level 0. The total of 259 pays
    // 40 + 60 + 80 and leaves 79, one short of the next rise, which is priced by the last row
    // again. Listeners hear once, with the level finally reached, not once per level.
    Store().AddExp(1 + 60 + 80 + 79, false);
    EXPECT_EQ(levels, std::vector{3});
    EXPECT_EQ(Store().GetExp(), 79);
    Warnings(); // of the level beyond the table

    StartAgain(); // without the table nobody rises
    Store().AddExp(1000, false);
    EXPECT_EQ(Store().GetKingLev(), 3);
    EXPECT_EQ(Warnings().size(), 2u); // that one, and the gates, since quests count experience too

    // The last level asks for more than all else that is counted, and nothing of it is lost on the way.
    Store().RestoreExp(22'962'959);
    // A float holds every whole number only up to 16,777,216. Passing through one, on saving or on
    // loading, would turn this odd value into 22,962,960.
    StartAgain();
    EXPECT_EQ(Store().GetExp(), 22'962'959);
}

TEST_F(PlayerStateTest, StagesOpenOneByOne)
{
    Store().RestoreEnemyBuild(4);
    // Winning moves the view on by one, but only a win at the furthest stage moves the furthest
    // and sets battleLevelUp: at stage 2 with 4 reached, the view goes to 3 and 4 stays. At stage
    // 6 there is no next one, so both stay at 6 and IsLastPassed becomes true. The chapter does
    // not change by winning.
    const struct
    {
        int viewed, nextViewed, furthest;
        bool opened, passed;
    } wins[] = {{2, 3, 4, false, false}, {4, 5, 5, true, false}, {5, 6, 6, true, false}, {6, 6, 6, true, true}};
    for (const auto& [viewed, nextViewed, furthest, opened, passed] : wins) {
        Store().enemyBuildingCur = viewed;
        Store().AddEnemyBuild(1, false);
        EXPECT_EQ(Store().GetEnemyBuildCur(), nextViewed) << viewed;
        EXPECT_EQ(Store().GetEnemyBuild(), furthest) << viewed;
        EXPECT_EQ(Store().battleLevelUp, opened) << viewed;
        EXPECT_EQ(Store().IsLastPassed(), passed) << viewed;
        EXPECT_EQ(Store().GetEnemyChapter(), 1) << viewed;
    }
    // The steps add up from the 6 left by the last win, and the result is held within 1 to 6: 6 -
    // 9 gives 1, 1 + 3 gives 4, 4 + 9 gives 6.
    for (const auto& [step, viewed] : {std::pair(-9, 1), {3, 4}, {9, 6}}) {
        Store().AddEnemyBuildCur(step);
        EXPECT_EQ(Store().GetEnemyBuildCur(), viewed) << step;
    }
}

TEST_F(PlayerStateTest, TheNextBuildingBeginsAnew)
{
    const struct
    {
        int building, enemyChapter, enemyBuilding; // before
        int chapterAfter, buildingAfter, enemyChapterAfter, enemyBuildingAfter;
    } cases[] = {
        {3, 1, 5, 1, 4, 1, 1}, // at first the enemy begins anew with each building
        {3, 2, 5, 1, 4, 2, 5}, // later only with each age
        {6, 2, 5, 2, 1, 2, 1},
    };
    // The upgrade changes every one of these values, so each case sets them all again instead of
    // building on the one before.
    for (const auto& want : cases) {
        Store().RestorePlayerChapter(1);
        Store().RestorePlayerBuild(want.building);
        Store().RestoreEnemyChapter(want.enemyChapter);
        Store().RestoreEnemyBuild(want.enemyBuilding);
        Store().enemyBuildingCur = want.enemyBuilding;
        Store().AddCoins(50, false);
        Store().SaveFoodAmount(3);
        Store().SetPlayerEnabled(2, true);
        // After building 6 comes building 1 of the next chapter. The enemy's chapter is left
        // alone; only its building may go back to 1.
        Store().UpgradeCivilizationData();
        EXPECT_EQ(Store().GetPlayerChapter(), want.chapterAfter) << want.building;
        EXPECT_EQ(Store().GetPlayerBuild(), want.buildingAfter) << want.building;
        EXPECT_EQ(Store().GetEnemyChapter(), want.enemyChapterAfter) << want.building;
        EXPECT_EQ(Store().GetEnemyBuildCur(), want.enemyBuildingAfter) << want.building;
        // One sum stands for three checks: coins, food and the enabled flag, which counts as 1
        // while set, must all be gone.
        EXPECT_EQ(Store().GetCoins() + Store().GetFoodAmount() + Store().GetPlayerEnabled(2), 0) << want.building;
    }
}

// Builds a tab-separated row in which only the id and the health vary. The other columns are
// fillers, but their number and order must fit what DRZombieRush parses, including the empty last
// one.
std::string RushLevel(const char* id, const char* health)
{
    return std::string(id) + "\t\t0\t0\t100101\t1\t" + health + "\t1\t1\t1\t1\t\t1\t1\t1\t0\t";
}

TEST_F(PlayerStateTest, OnlyTheFurthestRushLevelLeadsOn)
{
    SetTable<DRZombieRush>({RushLevel("1", "60"), RushLevel("2", "72"), RushLevel("3", "80")});
    Store().AddRushLevel(RushKind::Zombie, 1);
    EXPECT_EQ(Store().GetRush(RushKind::Zombie).level, 2);
    EXPECT_EQ(Store().GetRushLevelCur(RushKind::Zombie), 2);
    // Going back to level 1 and winning there leads nowhere: neither the furthest level nor the
    // selected one moves. This differs from the stages, where a repeated win still moves the view.
    Store().AddRushLevelCur(RushKind::Zombie, -1);
    Store().AddRushLevel(RushKind::Zombie, 1);
    EXPECT_EQ(Store().GetRush(RushKind::Zombie).level, 2);
    EXPECT_EQ(Store().GetRushLevelCur(RushKind::Zombie), 1);
}

// It is won again and again. A save from a game with longer ladders, or an odd one, finds a level too.
TEST_F(PlayerStateTest, NothingLiesBeyondTheLastRushLevel)
{
    SetTable<DRZombieRush>({RushLevel("1", "60"), RushLevel("2", "72")});
    engine::SceneObject::Create("GameManager").Add<GameManager>().SetCurLevelType(LevelType::ZombieLevel);
    // The first win leads from 1 to 2; the other two find no third row and leave the level at 2.
    for (int win = 0; win < 3; ++win)
        Store().AddRushLevel(RushKind::Zombie, 1);
    EXPECT_EQ(Store().GetRush(RushKind::Zombie).level, 2);
    EXPECT_EQ(Store().GetLevelName(), "levelzr_2");
    for (const auto& [selected, health] : {std::pair(-4, 60), {0, 60}, {2, 72}, {3, 72}}) {
        // Writing levelCur directly gets past the limits of AddRushLevelCur, as an odd save would.
        // The lookup has to cope: -4 and 0 use the first row, 3 the last.
        Store().GetRush(RushKind::Zombie).levelCur = selected;
        EXPECT_EQ(Store().GetSkillHealthByHp(), health) << selected;
    }
    EXPECT_EQ(Store().GetEnemyDiff(), 1); // no row of the building either
}

TEST_F(PlayerStateTest, WhatABattleEarnedBeforeTheGameEndedIsAddedTo)
{
    Store().AddBattleDiamonds(5);
    // Drops what is in memory, so the 5 must come back from the store before 2 is added. Starting
    // from zero would overwrite them and give 2.
    StartAgain();
    Store().AddBattleDiamonds(2);
    EXPECT_EQ(Store().GetBattleDiamonds(), 7);
}

TEST_F(PlayerStateTest, TrophiesCountForTheWeekAndForGood)
{
    Store().AddTrophy(3);
    // The ranking week turns at midnight UTC at the start of Sunday, so the 3 trophies from before
    // fall out of the weekly count, while the total keeps them.
    SetTime("2027-01-10T00:00:00Z"); // Sunday
    Store().AddTrophy(4);
    EXPECT_EQ(Store().GetTrophy(), 7);
    EXPECT_EQ(Store().GetTrophyByRankingWeekly(true), 4);

    // In the first year rankings went by all trophies.
    SetTime("2026-05-09T23:59:59Z");
    EXPECT_EQ(Store().GetTrophyByRankingWeekly(true), 7);
    EXPECT_EQ(Store().GetTrophyByRankingWeekly(false), 0);
    SetTime("2026-05-10T00:00:00Z");
    EXPECT_EQ(Store().GetTrophyByRankingWeekly(true), 0);
}

TEST_F(PlayerStateTest, FreeFoodIsForNewPlayers)
{
    EXPECT_TRUE(Store().ShouldShowBattleFoodFirstFreeGuide());
    Store().AddBattleIn(1);
    // The battle count has to survive the restart, otherwise the player would look new again and
    // get the free food a second time.
    StartAgain();
    EXPECT_FALSE(Store().IsBattleFoodFirstFreeAvailable());
}

TEST_F(PlayerStateTest, AnInstallationKeepsItsName)
{
    // The first call makes the name and stores it. It has the usual UUID form: 36 characters with
    // the hyphens, and the digit at index 14 gives the version, 4 for a random one.
    const std::string name = Store().GetRUuid();
    EXPECT_EQ(name.size(), 36u);
    EXPECT_EQ(name[14], '4');
    StartAgain();
    EXPECT_EQ(Store().GetRUuid(), name);
}

TEST_F(PlayerStateTest, AResetLeavesNothingOfTheOldPlayer)
{
    // The order matters: the settings get their starting values first, and Init then loads the
    // state from them.
    const auto launch = [] {
        GameExtension::GameSettingInit(*GameEntry::Setting);
        Store().Init(false);
        GameEntry::Setting->Save();
    };
    const auto all = [] { return engine::Store::Settings().Names(); };
    launch();
    // Serves as the measure for later: after the reset the store must hold exactly these keys, so
    // a leftover key fails the test even if no getter below reads it.
    const Lines ofNewPlayer = all();

    Store().AddDiamonds(500, false);
    Store().AddCoins(1e6, false);
    Store().AddBattleCoins(20);
    Store().AddTrophy(9);
    Store().AddKingLev(12);
    Store().RestoreRushLevel(RushKind::Zombie, 2);
    Store().AddPlayerBuild(7);
    Store().AddEnemyBuild(3, true);
    Store().SaveFoodAmount(4);
    Store().SaveWheelSpinTodayRecord({1, 2, 3, "20270104", 4, "20270103", 99});
    // Preferences are a store apart from Settings, so the reset has to empty them too.
    engine::Store::Preferences().Set("LastRefreshPoint", std::string("01/04/2027 00:00:00"));
    engine::Store::Save();

    Store().CleanData();
    EXPECT_TRUE(engine::Store::Preferences().Names().empty());

    // The game restarts inside the process, and later in a new one.
    for (const char* run : {"the next run", "the next process"}) {
        launch();
        EXPECT_EQ(all(), ofNewPlayer) << run;
        // The 10 coins and 1000 diamonds are a new player's start as launch sets it up; tests that
        // skip launch begin with 0 coins.
        EXPECT_EQ(Store().GetCoins(), 10) << run;
        EXPECT_EQ(Store().GetDiamonds(), 1000) << run;
        EXPECT_EQ(Store().GetBattleCoins() + static_cast<double>(Store().GetTrophy()), 0) << run;
        EXPECT_EQ(Store().GetKingLev() + Store().foodAmount + Store().GetWheelSpinTodayRecord().spinTotalNum, 0) << run;
        EXPECT_EQ(Store().GetRush(RushKind::Zombie).level, 1) << run;
        EXPECT_EQ(Store().GetLevel(), 1) << run;
        EXPECT_EQ(Store().GetBattleLevel(), 1) << run;
        StartAgain();
    }
}

// A launch after a change of the language finds the state in memory; only force reads it again.
TEST_F(PlayerStateTest, TheStateIsLoadedOnce)
{
    Store().AddCoins(5, false);
    // Changes the stored text behind the manager's back, so that memory (5) and store (7) differ
    // and each Init shows which of them it used.
    GameEntry::Setting->SetString("Setting.Coins", "7");
    Store().Init(false);
    EXPECT_EQ(Store().GetCoins(), 5);
    Store().Init(true);
    EXPECT_EQ(Store().GetCoins(), 7);
}

} // namespace
} // namespace Corvane
