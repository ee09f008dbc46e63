#pragma once

#include "driver/Driver.h"
#include "state/CurrencyManager.h"

#include <filesystem>
#include <functional>
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fmt/format.h>

namespace Corvane
{

// Somebody takes all that waits for him, and the game is killed in the middle of it. The next one takes the rest: in the end
// he has everything once, whichever moment it was.
class KilledGame : public testing::Test
{
protected:
    ~KilledGame() override { std::filesystem::remove_all(data); }

    static CurrencyManager& Store() { return CurrencyManager::Instance(); }

    virtual void Prepare(Driver&) {}        // only the first time
    virtual void TakeAll(Driver& game) = 0; // takes nothing twice
    virtual std::string Belongings() = 0;

    void ExpectEverythingOnce(const std::string& belongings, int leastRewards)
    {
        int reward = 1;
        for (int end = Killed; end == Killed; reward += 2) { // that is once in the middle of each
            std::filesystem::create_directories(data);
            end = InOtherProcess([&] { TakeAllButDieAt(reward); });
            ASSERT_NE(end, -1);
            EXPECT_EQ(InOtherProcess([&] { TakeTheRest(belongings); }), Finished) << "killed at reward " << reward;
            std::filesystem::remove_all(data);
        }
        EXPECT_GT(reward, leastRewards) << "it was not killed in the middle";
    }

    Driver::Options options;

private:
    enum
    {
        Killed,
        Finished,
        Wrong,
    };

    // Answers with how another process has ended.
    static int InOtherProcess(const std::function<void()>& run)
    {
        const pid_t player = fork();
        if (player == 0)
            [&]() noexcept { run(); }();
        int status = 0;
        waitpid(player, &status, 0);
        return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
    }

    // The game ends while the reward of that number is being credited.
    [[noreturn]] void TakeAllButDieAt(int reward)
    {
        options.data = data;
        Driver game(options);
        game.Until("StartBtn", 30);
        Prepare(game);
        const auto killer = CurrencyManager::OnEarned.Subscribe([&reward](Income, double, bool) {
            if (--reward == 0)
                _exit(Killed);
        });
        TakeAll(game);
        _exit(Finished);
    }

    [[noreturn]] void TakeTheRest(const std::string& expected)
    {
        options.data = data;
        Driver game(options);
        game.Until("StartBtn", 30);
        TakeAll(game);
        const std::string all = Belongings();
        if (all != expected)
            fmt::print(stderr, "{}\nin place of {}\n", all, expected);
        _exit(all == expected ? Finished : Wrong);
    }

    const std::string data = std::filesystem::temp_directory_path() / ("killed-game-" + std::to_string(getpid()));
};

} // namespace Corvane
