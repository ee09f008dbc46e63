#include "driver/Driver.h"
#include "engine/base/Clock.h"
#include "state/CurrencyManager.h"

#include <gtest/gtest.h>
#include <random>

namespace Corvane
{

namespace
{

class AnyFinger : public testing::TestWithParam<uint64_t>
{
};

// A child with the phone taps anywhere, often twice, at any moment. Nothing breaks, and one battle follows the other.
TEST_P(AnyFinger, FindsItsWayFromBattleToBattle)
{
    Driver game({.seed = GetParam()});
    game.Until("StartBtn", 30);
    std::mt19937 dice(GetParam());
    const auto upTo = [&dice](unsigned most) { return static_cast<int>(dice() % most); };
    while (engine::Clock::RealTime() < 500) {
        const engine::Vec2 place(static_cast<float>(upTo(1080)), static_cast<float>(upTo(1920)));
        for (int taps = 1 + upTo(3); taps > 0; --taps)
            game.TapAt(place);
        game.Frames(upTo(30));
    }
    const CurrencyManager& store = CurrencyManager::Instance();
    EXPECT_GE(store.GetBattleWin() + store.GetBattleFail(), 3);
}

INSTANTIATE_TEST_SUITE_P(Seeds, AnyFinger, testing::Range<uint64_t>(1, 4));

} // namespace
} // namespace Corvane
