// Somebody takes all that a day has for him, and the game is killed in the middle of it. The next one takes the rest:
// in the end he has everything once, whichever moment it was.

#include "daily/idle/IdleManager.h"
#include "daily/signin/DailyBonusManager.h"
#include "daily/wheel/WheelSpinManager.h"
#include "driver/Driver.h"
#include "state/CurrencyManager.h"

#include <filesystem>
#include <fmt/format.h>
#include <functional>
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

namespace Corvane
{
namespace
{

CurrencyManager& Store()
{
    return CurrencyManager::Instance();
}

void Prepare(Driver& game)
{
    Store().SaveDailyBonus30DaysSignCount(9, false);
    Store().SaveWheelSpinTodayRecord({.spinTotalNum = 99}, false); // the next spin wins the great prize
    Store().SaveIdleStartTime("2027-01-03 08:00:00");
    game.Frames(1);
}

void TakeAll()
{
    DailyBonusManager::refreshSignData();
    DailyBonusManager::SignThe7Days(1);
    DailyBonusManager::SignThe30Days(10);
    WheelSpinManager::refreshWheelSpinData();
    if (Store().GetWheelSpinTodayRecord().spinPayTodayNum == 0)
        WheelSpinManager::PaySpin();
    WheelSpinManager::GetAward();
    IdleManager::Claim();
    if (Store().GetIdleAds() == 3)
        IdleManager::Sweep();
}

class KilledVisit : public testing::Test
{
protected:
    const std::string data = std::filesystem::temp_directory_path() / ("killed-visit-" + std::to_string(getpid()));

    ~KilledVisit() override { std::filesystem::remove_all(data); }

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

    enum
    {
        Killed,
        Finished,
        Wrong,
    };

    // The game ends while the reward of that number is being credited.
    [[noreturn]] void TakeAllButDieAt(int reward) const
    {
        Driver game({.data = data});
        game.Until("StartBtn", 30);
        Prepare(game);
        const auto killer = CurrencyManager::OnEarned.Subscribe([&reward](Income, double, bool) {
            if (--reward == 0)
                _exit(Killed);
        });
        TakeAll();
        _exit(Finished);
    }

    [[noreturn]] void TakeTheRest() const
    {
        Driver game({.data = data});
        game.Until("StartBtn", 30);
        TakeAll();
        const std::string all = fmt::format("{} diamonds, {} coins, {} bottles, {} experience", Store().GetDiamonds(),
                                            Store().GetCoins(), Store().GetBottles(), Store().GetExp());
        const std::string expected = "1656 diamonds, 623 coins, 8 bottles, 16 experience";
        if (all != expected)
            fmt::print(stderr, "{}\nin place of {}\n", all, expected);
        _exit(all == expected ? Finished : Wrong);
    }
};

TEST_F(KilledVisit, BringsEverythingOnce)
{
    int reward = 1;
    for (int end = Killed; end == Killed; reward += 2) { // that is once in the middle of each
        std::filesystem::create_directories(data);
        end = InOtherProcess([&] { return TakeAllButDieAt(reward); });
        ASSERT_NE(end, -1);
        EXPECT_EQ(InOtherProcess([&] { return TakeTheRest(); }), Finished) << "killed at reward " << reward;
        std::filesystem::remove_all(data);
    }
    EXPECT_GT(reward, 11) << "it was not killed in the middle";
}

} // namespace
} // namespace Corvane
