#include "battle/GameManager.h"
#include "driver/Driver.h"
#include "engine/base/Clock.h"

#include <gtest/gtest.h>

namespace Corvane
{

namespace
{

class FirstBattle : public testing::TestWithParam<uint64_t>
{
};

// Whoever sends everybody he can pay wins the first battle, whatever the dice say, and it is neither a walk nor a siege.
TEST_P(FirstBattle, IsWonInAMinuteAndAHalf)
{
    Driver game({.seed = GetParam()});
    game.Until("StartBtn", 30);
    const double start = engine::Clock::RealTime();
    game.Tap("StartBtn");
    game.Fight(150);
    const double seconds = engine::Clock::RealTime() - start;
    EXPECT_EQ(GameManager::Instance()->CurBattleType, BattleType::BattleWin);
    EXPECT_GE(seconds, 45);
    EXPECT_LE(seconds, 110); // the rare one in which a card turns all soldiers to stone far from the enemy's house
}

INSTANTIATE_TEST_SUITE_P(Seeds, FirstBattle, testing::Range<uint64_t>(1, 21));

} // namespace
} // namespace Corvane
