/*
 * Plays the same seed in two processes and compares what happened, character by character. Each
 * child writes its trace to a temporary file, which the parent reads once the child has ended. The
 * second child starts with a disturbed heap and with more objects in the scene, so a result that
 * hangs on either of them differs.
 */
#include "battle/soak/RandomPlayer.h"
#include "battle/units/BaseCharacter.h"
#include "battle/units/UnitHealth.h"
#include "core/GameEntry.h"
#include "engine/base/Clock.h"
#include "engine/scene/SceneObject.h"
#include "state/CurrencyManager.h"

#include <algorithm>
#include <filesystem>
#include <fmt/format.h>
#include <fstream>
#include <gtest/gtest.h>
#include <memory>
#include <sstream>
#include <sys/wait.h>
#include <unistd.h>

namespace Corvane
{
namespace
{

// Where everybody stood and how he was, each second, and what was earned.
std::string Trace(uint32_t seed, size_t moreObjects)
{
    RandomPlayer player(seed);
    for (size_t i = 0; i < moreObjects; ++i)
        engine::SceneObject::Create("One more text");
    std::string trace;
    for (int i = 0; i < 2; ++i) {
        player.Fight([&] {
            if (engine::Clock::Frame() % 60 != 0)
                return;
            // The time is rounded, but places and health are written with all the digits that tell
            // two values apart, so even the smallest drift shows.
            trace += fmt::format("{:.2f}:", engine::Clock::GameTime());
            for (const auto& entity : GameEntry::Entity->GetAllLoadedEntities())
                if (const auto* health = entity->Object().Get<UnitHealth>()) {
                    const engine::Vec3 place = entity->Object().Position();
                    trace += fmt::format(" {} {} {}", place.x, place.y, health->currentHealth);
                }
            trace += '\n';
        });
        // Gives coins that are still on their way time to arrive before they are counted.
        player.game.Wait(5);
        trace += fmt::format("{} coins, {}\n", CurrencyManager::Instance().GetCoins(), player.LastBattle());
    }
    return trace;
}

// Each game has a process of its own, as for the player, and finds its memory elsewhere: nothing may depend on
// addresses, nor on how much there is to see on the main screen.
std::string TraceOfNewProcess(uint32_t seed, size_t shift)
{
    // Named before the fork, so both processes know the same file; the shift keeps the two runs
    // apart.
    const std::string file = testing::TempDir() + fmt::format("trace-{}-{}", getpid(), shift);
    const pid_t child = fork();
    if (child == 0) {
        // Blocks of 1 to 900 bytes (number 200 has 1 + 1400 % 900 = 501), of which each third is
        // freed again to leave holes. The rest stays until the trace is done. A shift of 0 changes
        // nothing.
        std::vector<std::unique_ptr<char[]>> elsewhere;
        for (size_t i = 0; i < shift; ++i)
            elsewhere.push_back(std::make_unique<char[]>(1 + i * 7 % 900));
        for (size_t i = 0; i < shift; i += 3)
            elsewhere[i].reset();
        // The temporary stream is closed at the end of this statement, which matters because _exit
        // flushes nothing. A shift of 5000 adds 5 objects.
        std::ofstream(file) << Trace(seed, shift / 1000);
        // Without this the child would return into the test program and run the rest of it a
        // second time.
        _exit(0);
    }
    waitpid(child, nullptr, 0);
    std::ostringstream trace;
    trace << std::ifstream(file).rdbuf();
    std::filesystem::remove(file);
    return trace.str();
}

TEST(Battles, AreRepeatableToTheLastCoin)
{
    const std::string first = TraceOfNewProcess(7, 0), second = TraceOfNewProcess(7, 5000);
    // Two empty traces would be equal as well.
    ASSERT_NE(first.find(" coins"), first.npos) << "there was no battle";
    // Where the first difference is, or the end of the shorter trace. The message shows up to 300
    // characters before it: 700 to 1000 for a parting at 1000, and all from 0 for one at 100.
    const auto parting = std::ranges::mismatch(first, second).in1 - first.begin();
    EXPECT_TRUE(first == second) << "They part after " << first.substr(0, parting).substr(std::max(parting - 300l, 0l));
}

} // namespace
} // namespace Corvane
