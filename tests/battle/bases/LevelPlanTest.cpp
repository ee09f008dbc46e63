/*
 * Checks how a level type and the chosen stage or rush level become a plan of waves, enemies,
 * music and difficulty. The choice is written to the currency manager first, because reading a
 * plan takes it from there. No battle is started.
 */
#include "battle/bases/LevelPlan.h"

#include "driver/Driver.h"
#include "state/CurrencyManager.h"

#include <gtest/gtest.h>

namespace Corvane
{
namespace
{

struct LevelPlanTest : testing::Test
{
    LevelPlanTest()
    {
        driver.Until([this] { return driver.Find("StartForm"); }, 10, "the start screen did not open");
    }
    Driver driver;
};

// The figures fit six maps to a group: 60203 is the third of the second group, so 6 + 3 = 9.
TEST_F(LevelPlanTest, TunesFollowTheStages)
{
    EXPECT_EQ(LevelPlan::MusicOfMap(60101), 1);
    EXPECT_EQ(LevelPlan::MusicOfMap(60106), 6);
    EXPECT_EQ(LevelPlan::MusicOfMap(60203), 9);
}

TEST_F(LevelPlanTest, MainLevelsTakeTheirWavesFromTheStage)
{
    CurrencyManager::Instance().enemyBuildingCur = 2;
    const LevelPlan plan = LevelPlan::Read(LevelType::MainLevel);
    EXPECT_EQ(plan.AnnouncedWaves, 5);
    ASSERT_EQ(plan.Waves.size(), 5u);
    EXPECT_EQ(plan.Waves[2].Index, 2);
    // Both the comma and the semicolon begin a new entry, so this text gives three, and the second
    // is 20105. Indices count from 0, so this is the third wave.
    ASSERT_EQ(plan.Waves[2].Spawns.size(), 3u); // 20104:2,20105:1|8;20104:2|8
    EXPECT_EQ(plan.Waves[2].Spawns[1].EnemyId, 20105);
    EXPECT_EQ(plan.Waves[2].Spawns[1].Delay, 8);
    EXPECT_EQ(plan.EnemyCount(), 23);
    EXPECT_TRUE(plan.Title.empty());
}

// The list says who comes at each place of a group, and how strong; the group says how many and when.
TEST_F(LevelPlanTest, RushLevelsTakeTheirEnemiesFromTheList)
{
    // Has to be set before the plans are read.
    CurrencyManager::Instance().activityRushLevelCur = 10002;
    const struct
    {
        LevelType type;
        int music, enemy, count;
        double attack, difficulty;
    } levels[] = {{LevelType::ZombieLevel, 10001, 20101, 17, 6, 1},
                  {LevelType::RomeLevel, 7, 20201, 17, 6, 1},
                  {LevelType::BossLevel, 590, 29901, 3, 40, 1.68},
                  {LevelType::ChristmasLevel, 10002, 20101, 100, 2, 1}};
    for (const auto& level : levels) {
        SCOPED_TRACE(static_cast<int>(level.type));
        const LevelPlan plan = LevelPlan::Read(level.type);
        EXPECT_EQ(plan.MusicId, level.music);
        EXPECT_FLOAT_EQ(static_cast<float>(plan.Difficulty), static_cast<float>(level.difficulty));
        // Stops here if there is no wave, since the lines below read the first one.
        ASSERT_EQ(plan.Waves.size(), 1u);
        EXPECT_EQ(plan.EnemyCount(), level.count);
        // Otherwise a level would ask for more fallen enemies than it sends.
        EXPECT_GE(plan.EnemyCount(), plan.DefeatNeed);
        EXPECT_EQ(plan.Waves[0].Spawns[0].EnemyId, level.enemy);
        EXPECT_EQ(plan.Waves[0].Spawns[0].Attack, level.attack);
    }
}

TEST_F(LevelPlanTest, OtherLevelsSendNobody)
{
    // A type without waves gives an empty plan, not an error.
    EXPECT_TRUE(LevelPlan::Read(LevelType::SeaLevel).Waves.empty());
}

} // namespace
} // namespace Corvane
