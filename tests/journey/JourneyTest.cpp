#include "driver/LongRun.h"
#include "journey/Traveller.h"
#include "state/CurrencyManager.h"

#include <filesystem>
#include <fmt/format.h>
#include <gtest/gtest.h>

namespace Corvane
{
namespace
{

std::string Named(const char* variable)
{
    const char* value = std::getenv(variable);
    return value ? value : "";
}

// Two days show that nothing stops him. JOURNEY_DAYS=100 leads to the end of the story, in a few minutes of the
// optimised build, and tells what happened when:
//
//   JOURNEY_DAYS=100 JOURNEY_PICTURES=/tmp/album build/game/tests/test_journey
//
// JOURNEY_SEED is somebody else, JOURNEY_THINGS=1 buys things for heroes too, JOURNEY_OFFERS=1 takes every offer, and
// JOURNEY_STATES names a folder for the saves at each age's beginning, and JOURNEY_FROM one of them to go on from.
TEST(Journey, IsNowhereStopped)
{
    const std::string data = testing::TempDir() + fmt::format("journey-{}", getpid());
    std::filesystem::remove_all(data);
    const std::string from = Named("JOURNEY_FROM");
    if (!from.empty())
        std::filesystem::copy(from, data, std::filesystem::copy_options::recursive);
    Traveller traveller({.data = data,
                         .day = from.empty() ? 0 : std::stoi(from.substr(from.rfind('-') + 1)),
                         .seed = static_cast<uint64_t>(LongRun("JOURNEY_SEED", 1)),
                         .things = LongRun("JOURNEY_THINGS", 0) > 0,
                         .offers = LongRun("JOURNEY_OFFERS", 0) > 0,
                         .pictures = Named("JOURNEY_PICTURES"),
                         .states = Named("JOURNEY_STATES")});
    int days = LongRun("JOURNEY_DAYS", 2);
    do
        traveller.LiveADay();
    while (--days > 0 && !Traveller::HasFinished());
    fmt::print("{}{}", traveller.diary.Table(), traveller.diary.Summary());
    EXPECT_GE(CurrencyManager::Instance().GetPlayerChapter(), 2);
    EXPECT_TRUE(traveller.diary.faults.empty()) << fmt::format("{}", fmt::join(traveller.diary.faults, "\n"));
    std::filesystem::remove_all(data);
}

} // namespace
} // namespace Corvane
