// A process that earns and spends is killed in the middle of it, and another goes on from what it finds: everything
// that was saved, each payment whole or not at all, and never a damaged store.
//
// A few kills show that it works; KILLS=100 asks for more.

#include "driver/LongRun.h"
#include "state/StateTest.h"

#include <fmt/format.h>
#include <random>
#include <sys/wait.h>
#include <unistd.h>

namespace Corvane
{
namespace
{

// What players do again and again. The same step always does the same, wherever the game was ended before.
void Live(CurrencyManager& store, int step)
{
    const int amount = step % 13 + 1;
    switch (step % 10) {
    case 5: { // the battle's earnings come home
        const framework::HoldSaves together;
        store.AddCoins(store.GetBattleCoins(), true);
        store.AddBattleCoins(-store.GetBattleCoins());
        break;
    }
    case 6: {
        const framework::HoldSaves together;
        store.AddCoins(-amount, true);
        store.SaveFoodAmount(store.GetFoodAmount() + 1);
        break;
    }
    case 7: {
        const framework::HoldSaves together;
        store.AddDiamonds(-amount, true);
        store.AddCardBuyCount(100 + amount, 1);
        break;
    }
    case 8:
        store.AddTrophy(amount);
        break;
    case 9:
        store.UpgradeCivilizationData();
        break;
    default:
        store.AddBattleCoins(amount * 0.7);
    }
}

std::string WholeState()
{
    const engine::Store& settings = engine::Store::Settings();
    std::string state;
    for (const std::string& name : settings.Names()) {
        const auto* number = settings.Get<int64_t>(name);
        const auto* text = settings.Get<std::string>(name);
        state += fmt::format("{}={}\n", name, number ? std::to_string(*number) : text ? *text : "");
    }
    return state;
}

// The same life without a file, never interrupted: what is surely saved by now, and the step after it, which may be.
struct Life
{
    int step = 0;
    std::string sure, next;

    Life() { TakeNext(); }
    void Advance()
    {
        ++step;
        sure = std::exchange(next, {});
        TakeNext();
    }
    void TakeNext()
    {
        Live(CurrencyManager::Instance(), step + 1);
        next = WholeState();
    }
};

enum Report : char
{
    FoundSure,
    FoundNext,
    FoundSomethingElse,
    StepSaved,
};

[[noreturn]] void PlayUntilKilled(const std::string& file, const Life& life, int reports)
{
    const auto report = [reports](Report what) {
        if (write(reports, &what, 1) != 1)
            _exit(1);
    };
    engine::Store::Open(file);
    const std::string damaged = engine::Store::TakeDamagedFile();
    CurrencyManager& store = CurrencyManager::Instance();
    store.Init(true);
    const std::string found = WholeState();
    if (!damaged.empty() || (found != life.sure && found != life.next)) {
        fmt::print(stderr, "Damaged: '{}'. Saved:\n{}\nbut found:\n{}\n", damaged, life.sure, found);
        report(FoundSomethingElse);
        _exit(1);
    }
    report(found == life.sure ? FoundSure : FoundNext);
    for (int step = life.step + (found == life.sure ? 1 : 2);; ++step) {
        Live(store, step);
        report(StepSaved);
    }
}

using KillTest = StateTest;

TEST_F(KillTest, NothingSavedIsLostAndNothingIsPaidTwice)
{
    const int kills = LongRun("KILLS", 5);
    std::mt19937 random(std::random_device{}());
    const auto upTo = [&random](int most) { return std::uniform_int_distribution(0, most)(random); };

    engine::Store::Close(); // this process lives in memory only
    Store().Init(true);
    Life life;
    const std::string file = m_Folder / "killed.db";
    for (int kill = 0; kill <= kills; ++kill) {
        int reports[2];
        ASSERT_EQ(pipe(reports), 0);
        const pid_t player = fork();
        ASSERT_GE(player, 0);
        if (player == 0) {
            close(reports[0]);
            PlayUntilKilled(file, life, reports[1]);
        }
        close(reports[1]);

        // Some are killed while they start. The last one only tells what it finds.
        int saved = 0;
        const auto read = [&] {
            Report what;
            if (::read(reports[0], &what, 1) != 1)
                return false;
            EXPECT_NE(what, FoundSomethingElse) << "after " << kill << " kills and " << life.step << " steps";
            saved += what == FoundNext || what == StepSaved;
            return true;
        };
        const bool whileStarting = kill < kills && upTo(4) == 0;
        for (int left = whileStarting ? 0 : 1 + upTo(300); left > 0 && read(); --left)
            ;
        usleep(static_cast<useconds_t>(upTo(whileStarting ? 10000 : 300)));
        ::kill(player, SIGKILL);
        waitpid(player, nullptr, 0);
        while (read())
            ;
        close(reports[0]);
        if (HasFailure())
            return;
        for (; saved > 0; --saved)
            life.Advance();
    }
    EXPECT_GT(life.step, kills);
    RecordProperty("steps", life.step);
}

// The killed game's log lies beside the file, and holds what was in it.
TEST_F(KillTest, WhoDeletesHisSavedStateBeginsAnew)
{
    engine::Store::Close();
    const std::string file = m_Folder / "deleted.db";
    const pid_t player = fork();
    if (player == 0) {
        engine::Store::Open(file);
        engine::Store::Settings().Set("Key", int64_t(1));
        engine::Store::Save();
        ::kill(getpid(), SIGKILL);
    }
    waitpid(player, nullptr, 0);
    ASSERT_GT(std::filesystem::file_size(file + "-wal"), 0u);
    std::filesystem::remove(file);
    engine::Store::Open(file);
    EXPECT_EQ(engine::Store::TakeDamagedFile(), "");
    EXPECT_TRUE(engine::Store::Settings().Names().empty());
}

} // namespace
} // namespace Corvane
