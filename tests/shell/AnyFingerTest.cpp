#include "battle/GameManager.h"
#include "driver/Driver.h"
#include "engine/base/Clock.h"

#include <gtest/gtest.h>
#include <random>

namespace Corvane
{

namespace
{

class AnyFinger : public testing::TestWithParam<Driver::Options>
{
};

// A child with the phone taps anywhere, often twice, at any moment. Nothing breaks, and one battle follows the other;
// also when it changes the language or starts all over on the way.
TEST_P(AnyFinger, FindsItsWayFromBattleToBattle)
{
    Driver game(GetParam());
    game.Until(GetParam().newcomer ? "m_SkipButton" : "StartBtn", 30);
    int battles = 0;
    const engine::Subscription count = GameManager::OnReturnMain.Subscribe([&battles] { ++battles; });
    std::mt19937 dice(GetParam().seed);
    const auto upTo = [&dice](unsigned most) { return static_cast<int>(dice() % most); };
    while (engine::Clock::RealTime() < 600) {
        const engine::Vec2 place(static_cast<float>(upTo(1080)), static_cast<float>(upTo(1920)));
        for (int taps = 1 + upTo(3); taps > 0; --taps)
            game.TapAt(place);
        game.Frames(upTo(30));
    }
    EXPECT_GE(battles, 3);
}

INSTANTIATE_TEST_SUITE_P(Seeds, AnyFinger,
                         testing::Values(Driver::Options{.seed = 1}, Driver::Options{.seed = 2},
                                         Driver::Options{.seed = 3}, Driver::Options{.seed = 4, .newcomer = true}),
                         [](const auto& info) {
                             return (info.param.newcomer ? "Newcomer" : "Seed") + std::to_string(info.param.seed);
                         });

} // namespace
} // namespace Corvane
