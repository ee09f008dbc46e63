#include "battle_flow/GameManager.h"
#include "driver/Driver.h"
#include "engine/base/Clock.h"

#include <gtest/gtest.h>

namespace Corvane
{

// Whoever sends everybody he can pay wins the first battle, whatever the dice say, and it is neither a walk nor a siege.
TEST(FirstBattle, IsWonInAMinuteAndAHalf)
{
    for (uint64_t seed = 1; seed <= 20; ++seed) {
        Driver::Options options;
        options.seed = seed;
        Driver game(options);
        game.Until("StartBtn", 30);
        const double start = engine::Clock::RealTime();
        game.Tap("StartBtn");
        game.Fight(150);
        const double seconds = engine::Clock::RealTime() - start;
        EXPECT_EQ(GameManager::Instance()->CurBattleType, BattleType::BattleWin) << "seed " << seed;
        EXPECT_GE(seconds, 55) << "seed " << seed;
        EXPECT_LE(seconds, 100) << "seed " << seed;
    }
}

} // namespace Corvane
