#include "driver/LongRun.h"
#include "shell/taps/AnyFinger.h"

#include <gtest/gtest.h>

namespace Corvane
{
namespace
{

class RandomTaps : public testing::TestWithParam<int>
{
};

// A few show that it works; TAPPING_PLAYERS=200 TAPS=2500 asks for more of both, and TAPS_LOG=1 prints each step. In
// the optimised build hundreds take minutes: `TAPPING_PLAYERS=200 TAPS=2500 ctest --test-dir build/game -R RandomTaps
// -j 3`.
TEST_P(RandomTaps, LeaveAWayIntoTheNextBattle)
{
    AnyFinger player(GetParam());
    try {
        player.Play(LongRun("TAPS", 500));
    } catch (const std::exception& error) {
        const std::string picture = testing::TempDir() + "taps-" + std::to_string(GetParam()) + ".png";
        player.Picture(picture);
        FAIL() << error.what() << "\n" << player.Who() << ":\n" << player.LastSteps() << "\nseen in " << picture;
    }
}

INSTANTIATE_TEST_SUITE_P(Seed, RandomTaps, testing::Range(1, 1 + LongRun("TAPPING_PLAYERS", 6)));

} // namespace
} // namespace Corvane
