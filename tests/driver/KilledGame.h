#pragma once

#include "driver/Driver.h"
#include "driver/LongRun.h"
#include "state/CurrencyManager.h"

#include <chrono>
#include <csignal>
#include <filesystem>
#include <fmt/format.h>
#include <functional>
#include <gtest/gtest.h>
#include <random>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

namespace Corvane
{

// Somebody takes all that waits for him, and the game is killed in the middle of it. The next one takes the rest: in
// the end he has everything once, whichever moment it was.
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

    // The same, killed by somebody else at moments that nobody chose. A few show that it works; KILLS=100 asks for
    // more.
    void ExpectEverythingOnceWheneverKilled(const std::string& belongings)
    {
        std::mt19937 random(std::random_device{}());
        useconds_t whole = 0; // what it takes to take all: the first one may, and tells
        for (int kills = LongRun("KILLS", 2); kills >= 0; --kills) {
            std::filesystem::create_directories(data);
            int reports[2];
            ASSERT_EQ(pipe(reports), 0);
            const pid_t player = fork();
            if (player == 0)
                [&]() noexcept { TakeAllAndReport(reports[1]); }();
            close(reports[1]);
            useconds_t passed = 0, life = 0;
            ASSERT_EQ(read(reports[0], &passed, sizeof(passed)), sizeof(passed)) << "it never began";
            if (whole > 0)
                usleep(life = std::uniform_int_distribution<useconds_t>(0, whole)(random));
            else
                ASSERT_EQ(read(reports[0], &whole, sizeof(whole)), sizeof(whole)) << "it never finished";
            kill(player, SIGKILL);
            int status = 0;
            waitpid(player, &status, 0);
            EXPECT_EQ(status, SIGKILL) << "it went wrong before it was killed";
            close(reports[0]);
            EXPECT_EQ(InOtherProcess([&] { TakeTheRest(belongings); }), Finished)
                << "killed after " << life << " of " << whole << " µs";
            std::filesystem::remove_all(data);
        }
        RecordProperty("whole_us", static_cast<int>(whole));
    }

    Driver::Options options;
    const std::string data = std::filesystem::temp_directory_path() / ("killed-game-" + std::to_string(getpid()));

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

    [[noreturn]] void TakeAllAndReport(int reports)
    {
        prctl(PR_SET_PDEATHSIG, SIGKILL); // it would stay behind when the test breaks off
        options.data = data;
        Driver game(options);
        game.Until("StartBtn", 30);
        Prepare(game);
        const auto begin = std::chrono::steady_clock::now();
        const auto report = [reports, begin] {
            const std::chrono::duration<double, std::micro> passed = std::chrono::steady_clock::now() - begin;
            const auto number = static_cast<useconds_t>(passed.count());
            if (write(reports, &number, sizeof(number)) != sizeof(number))
                _exit(Wrong);
        };
        report();
        TakeAll(game);
        game.Frames(2); // what a frame has changed is saved at its end
        report();
        pause();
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
};

} // namespace Corvane
