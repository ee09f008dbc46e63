// The game is killed at any moment while its player signs in, chooses between two copies of his progress, and signs
// out. The next start finds the whole save of before or the whole one of after. KILLS=300 kills it that often.

#include "driver/Given.h"
#include "driver/LongRun.h"
#include "engine/FrameLoop.h"
#include "engine/platform/Store.h"
#include "online/device/AccountScreens.h"
#include "server/Database.h"
#include "server/Server.h"
#include "state/CurrencyManager.h"
#include "state/EveryEntry.h"

#include <chrono>
#include <csignal>
#include <filesystem>
#include <fmt/format.h>
#include <fstream>
#include <gtest/gtest.h>
#include <iostream>
#include <map>
#include <random>
#include <set>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

namespace Corvane
{
namespace
{

using Time = std::chrono::steady_clock;
using Seconds = std::chrono::duration<double>;

// Each game, each server and each reader of the save runs in a forked child, so a kill ends a
// whole process at whatever point it has reached. A child sees the fixture as it was at the fork,
// and nothing it changes in memory comes back. It answers through files in the folder and through
// its exit status.
class KilledAccount : public testing::Test
{
protected:
    KilledAccount()
    {
        std::string name = (std::filesystem::temp_directory_path() / "killed-account-XXXXXX").string();
        folder = mkdtemp(name.data());
        std::filesystem::create_directories(folder / "server");
        StartServer();
    }
    ~KilledAccount() override { std::filesystem::remove_all(folder); }

    // Returns at once with the child's process id. The child never comes back from here: it leaves
    // by _exit, which runs none of the static destructors and exit handlers it has inherited from
    // the test. What the work owns, such as a Driver, is destroyed before that, as the work
    // returns. A standard exception becomes exit code 1.
    template <class Work>
    static pid_t Begin(const Work& work)
    {
        const pid_t process = fork();
        if (process == 0) {
            prctl(PR_SET_PDEATHSIG, SIGKILL); // nothing stays behind when the test breaks off
            try {
                work();
                _exit(0);
            } catch (const std::exception& error) {
                std::cerr << error.what() << std::endl;
                _exit(1);
            }
        }
        return process;
    }
    // This is the raw status of waitpid, not the exit code: 0 after a clean end, 256 after
    // _exit(1), and 9 after SIGKILL. It also reaps the child, so each process is asked for once
    // only.
    static int StatusOf(pid_t process)
    {
        int status = 0;
        waitpid(process, &status, 0);
        return status;
    }
    // A child that has already ended keeps its process id until it is waited for. The kill then
    // does nothing, and the status is that of its own end.
    static int End(pid_t process)
    {
        kill(process, SIGKILL);
        return StatusOf(process);
    }

    // The stream is closed at the end of its statement, so the text is complete before the rename,
    // and the rename shows the file under its real name in one step. WaitFor therefore never meets
    // half a text. Only one process may tell at a time, as they share the name "new".
    void Tell(const std::string& file, const std::string& text = "") const
    {
        std::ofstream(folder / "new") << text;
        std::filesystem::rename(folder / "new", folder / file);
    }
    // Looks every 10 ms, 6000 times at most, which is about a minute. A file that doesn't come is
    // a failed check, but the caller goes on.
    void WaitFor(const std::string& file) const
    {
        for (int i = 0; i < 6000 && !std::filesystem::exists(folder / file); ++i)
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        EXPECT_TRUE(std::filesystem::exists(folder / file)) << file;
    }

    void StartServer()
    {
        // Were the address of the last server still there, WaitFor would return at once and the
        // games would call a server that has ended.
        std::filesystem::remove(folder / "address");
        server = Begin([this] { Serve(); });
        WaitFor("address");
        std::ifstream(folder / "address") >> address;
    }

    // In place of what is there.
    void Copy(const std::string& from, const std::string& to) const
    {
        std::filesystem::remove_all(folder / to);
        std::filesystem::copy(folder / from, folder / to, std::filesystem::copy_options::recursive);
    }

    // Its clock runs fast, since it takes only so many requests a minute.
    void Serve() const
    {
        const auto since = std::chrono::system_clock::now();
        // The clock begins at the true time and runs twenty times as fast: three seconds of the
        // test are a minute for the server.
        const server::Server own({.database = "sqlite3://" + (folder / "server/server.db").string(),
                                  .now = [since] { return since + 20 * (std::chrono::system_clock::now() - since); }});
        Tell("address", own.Address());
        // The server answers from its own threads while this one sleeps. Returning would destroy
        // it, so the child stays here until End kills it.
        pause();
    }

    std::unique_ptr<Driver> Start(const std::string& device) const
    {
        return std::make_unique<Driver>(Driver::Options{.data = (folder / device).string(), .services = address});
    }
    // Leaves a finished save in the device's folder. Only the "old phone" signs in, and so its
    // camp is the one the server knows; any other device has just its own.
    void Prepare(const std::string& device, int building, double coins) const
    {
        const auto game = Start(device);
        const Given given(*game);
        given.Camp(1, building);
        given.Stage(1, building);
        CurrencyManager::Instance().RestoreCoins(coins);
        AccountScreens::WaitForMainScreen(*game);
        if (device == "old phone")
            AccountScreens::SignInAnew(*game);
    }

    // What the next start would find.
    std::string Saved() const
    {
        std::string found;
        // The save is opened in a child, so the test itself never holds the file that Copy
        // replaces and the next game opens.
        const pid_t reader = Begin([this] {
            engine::Store::Open((folder / "phone/state.db").string());
            std::string state;
            // Before :: only types and namespaces are looked up, so this Saved is not the method
            // it stands in.
            for (const std::string& key : {std::string(Saved::PlayerBuilding.key), std::string(Saved::Coins.key),
                                           std::string(Saved::Diamonds.key), std::string("loginRewardClaimedKey"),
                                           std::string("loginAccountKey")})
                state += EveryEntry::Stored(key) + " ";
            Tell("found", state);
        });
        // Also waits for the reader to end, so "found" is of this round when it is read below.
        EXPECT_EQ(StatusOf(reader), 0);
        std::getline(std::ifstream(folder / "found"), found);
        return found;
    }

    std::filesystem::path folder;
    std::string address;
    // End must not be called while this is 0, since kill would then signal the whole process group
    // of the test. The constructor starts a server before any test can do so.
    pid_t server = 0;
};

void TakeTheCloudsCopy(Driver& game)
{
    AccountScreens::Enter(game, "AnotherButton");
    game.Until("useRemoteDataButton", 20);
    game.Tap("useRemoteDataButton");
    game.Until("confirmButton", 5);
    game.Tap("confirmButton");
    game.Until([] { return engine::FrameLoop::IsQuitting(); }, 20, "the game does not end");
}

void KeepTheOwnCopyAndSignOut(Driver& game)
{
    AccountScreens::Enter(game, "AnotherButton");
    game.Until("useLocalDataButton", 20);
    game.Tap("useLocalDataButton");
    game.Gone("AccountLoginDataSyncForm", 20);
    game.Wait(1);
    AccountScreens::SignOut(game);
    game.Until([] { return engine::FrameLoop::IsQuitting(); }, 20, "the game does not end");
}

// Every round begins with the same two copies, building 2 with 22 coins on the server and building
// 3 with 33 on the phone. The player goes one of two ways and is killed on it. The save is then
// read as it lies, and last the game must start from it.
TEST_F(KilledAccount, LeavesOneWholePlayer)
{
    ASSERT_EQ(StatusOf(Begin([this] { Prepare("old phone", 2, 22); })), 0);
    ASSERT_EQ(StatusOf(Begin([this] { Prepare("new phone", 3, 33); })), 0);

    // The server has to be gone before its folder is copied, or the copy could catch the database
    // in the middle of a write.
    End(server);
    Copy("server", "server before");
    const int kills = LongRun("KILLS", 6);
    std::mt19937 chance(std::random_device{}());
    std::map<std::string, std::string> seen; // what was found, and after which kills
    Seconds longest[2] = {};                 // of each way, from its beginning to its end
    // With 6 kills there are 8 rounds. Rounds 0 and 1 run to their end and are timed, and rounds 2
    // to 7 are killed, three on each way.
    for (int i = 0; i < kills + 2; ++i) {
        const bool isKilled = i >= 2; // the first of each way shows how long it takes
        Copy("server before", "server");
        Copy("new phone", "phone");
        // A "ready" left from the last round would start the clock before this game has reached
        // its main screen.
        std::filesystem::remove(folder / "ready");
        StartServer();
        const pid_t player = Begin([&] {
            const auto game = Start("phone");
            AccountScreens::WaitForMainScreen(*game);
            // Even rounds take the server's copy, odd ones keep the phone's and sign out.
            Tell("ready");
            (i % 2 ? KeepTheOwnCopyAndSignOut : TakeTheCloudsCopy)(*game);
        });
        WaitFor("ready");
        const auto begin = Time::now();
        Seconds life{};
        if (isKilled) {
            // Any moment of the timed run is as likely as another: when the way took 8 seconds and
            // 0.25 is drawn, he is killed after 2.
            life = longest[i % 2] * std::uniform_real_distribution(0.0, 1.0)(chance);
            std::this_thread::sleep_for(life);
            const int status = End(player);
            // A status of 0 means that he was through before the kill came. An exception in the
            // child would show as 256.
            EXPECT_TRUE(status == SIGKILL || status == 0) << "it went wrong before it was killed";
        } else {
            ASSERT_EQ(StatusOf(player), 0);
            longest[i % 2] = Time::now() - begin;
        }
        // Read before the next start, which may change the save. A kill after 1.234 seconds in an
        // odd round adds " out1234", and the two timed rounds add a 0.
        seen[Saved()] += fmt::format(" {}{:.0f}", i % 2 ? "out" : "in", life.count() * 1000);
        const pid_t next = Begin([this] { AccountScreens::WaitForMainScreen(*Start("phone")); });
        EXPECT_EQ(StatusOf(next), 0);
        End(server);
    }
    // Building, coins, diamonds with the present for the first sign-in, and the account.
    const std::set<std::string> whole = {"3 '33' '1000' nothing nothing ", "3 '33' '1200' 1 'anna@example.org' ",
                                         "2 '22' '1200' 1 'anna@example.org' ",
                                         "nothing nothing nothing nothing nothing "};
    // The four states are his own copy before he signs in, the same with the account and 200
    // diamonds more, the server's copy, and the empty save after signing out. A mixture, such as
    // building 2 with 33 coins, is none of them and fails.
    for (const auto& [state, moments] : seen) {
        EXPECT_TRUE(whole.contains(state)) << state << "after (ms)" << moments;
        RecordProperty("found " + state, moments);
    }
}

// He is killed while he redeems a gift code: what the server has given is his after the next start, and only once.
TEST_F(KilledAccount, LosesNoGift)
{
    constexpr const char* Code = "GIFT42";
    constexpr int Uses = 1000, Diamonds = 5000;
    const server::Options options{"sqlite3://" + (folder / "server/server.db").string()};
    ASSERT_EQ(StatusOf(Begin([&] { server::AddGiftCode(options, Code, 50, Uses); })), 0);
    ASSERT_EQ(StatusOf(Begin([this] { Prepare("phone before", 3, 33); })), 0);

    Seconds whole{};
    int64_t paid = 0;
    std::mt19937 chance(std::random_device{}());
    for (int i = 0; i < LongRun("KILLS", 6); ++i) {
        // Only the phone is put back. The server keeps its count of uses through all the rounds,
        // so the gifts are added up here and compared once at the end.
        Copy("phone before", "phone");
        std::filesystem::remove(folder / "ready");
        const pid_t player = Begin([this] {
            const auto game = Start("phone");
            AccountScreens::WaitForMainScreen(*game);
            Tell("ready");
            AccountScreens::Redeem(*game, Code);
        });
        WaitFor("ready");
        const auto begin = Time::now();
        if (i == 0) { // shows how long it takes
            ASSERT_EQ(StatusOf(player), 0);
            whole = Time::now() - begin;
        } else {
            std::this_thread::sleep_for(whole * std::uniform_real_distribution(0.0, 1.0)(chance));
            End(player);
        }
        const pid_t next = Begin([this] {
            const auto game = Start("phone");
            AccountScreens::WaitForMainScreen(*game);
            // Gives a gift that the server has booked, but the killed game had not yet saved, time
            // to come in.
            game->Wait(2);
            Tell("diamonds", std::to_string(CurrencyManager::Instance().GetDiamonds()));
        });
        ASSERT_EQ(StatusOf(next), 0);
        int64_t diamonds = 0;
        std::ifstream(folder / "diamonds") >> diamonds;
        // The phone starts each round with 1000 diamonds, so a round adds 0 without the gift, 5000
        // with it, and 10000 if it came twice.
        paid += diamonds - 1000;
    }
    long long left = 0;
    server::Database(options.database, [](const std::string&) {}).Read("uses", [&left](server::Connection& db) {
        server::Find(db, "SELECT uses FROM codes", std::tie(left));
    });
    // If the server gave the code four times, 996 uses are left and 20000 diamonds must have
    // arrived. One lost gift would make that 15000, one doubled 25000.
    EXPECT_EQ(paid, (Uses - left) * Diamonds);
    End(server);
}

} // namespace
} // namespace Corvane
