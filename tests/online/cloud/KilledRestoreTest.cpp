// The game is killed while it takes over the player's copy from the cloud, at every moment of it. The next run finds
// the old player or the new one, and whoever was signed in still is.

#include "engine/base/Log.h"
#include "online/cloud/CloudTest.h"
#include "state/EveryEntry.h"

#include <sys/wait.h>
#include <unistd.h>

namespace Corvane
{
namespace
{

std::string SavedState()
{
    std::string state;
    for (const std::string& key : engine::Store::Settings().Names())
        state += key + " " + EveryEntry::Stored(key) + "\n";
    return state;
}

TEST_F(CloudTest, AKilledRestoreLeavesOnePlayer)
{
    SignIn("ada");
    for (const EveryEntry::Entry& entry : EveryEntry::Entries)
        entry.save(Store());
    SignIn("ada");
    ASSERT_TRUE(Await(Manager::SyncFromLocalToFirebase()));
    BeginOnAnotherDevice();
    Store().Init(true);
    SignIn("ada");
    Store().RestoreCoins(77);
    const std::string old = SavedState();
    engine::Store::Close();

    // Answers what the next run finds when the game has died with that line of its log; 0 is never.
    const auto findAfter = [this](int line) {
        const pid_t player = fork();
        if (player == 0) {
            GoOnInNextRun();
            Store().Init(true);
            engine::Log::SetLevel(engine::Log::Level::Debug); // each entry is worth a line
            engine::Log::SetListener([&line](engine::Log::Level, std::string_view) {
                if (--line == 0)
                    _exit(1);
            });
            _exit(Await(Manager::SyncFromFirebaseToLocal()) ? 0 : 2);
        }
        int status = 0;
        waitpid(player, &status, 0);
        EXPECT_TRUE(WIFEXITED(status) && WEXITSTATUS(status) < 2);
        engine::Store::Open(m_Folder / "state.db");
        const std::string found = SavedState();
        engine::Store::Close();
        return std::pair(WEXITSTATUS(status) == 0, found);
    };

    engine::Log::SetLevel(engine::Log::Level::Warning);
    int line = 1;
    for (; line < 1000; line += 3) {
        const auto [hasFinished, found] = findAfter(line);
        if (hasFinished) {
            EXPECT_NE(found, old);
            EXPECT_NE(found.find("Setting.Coins '12.5'\n"), found.npos);
            EXPECT_NE(found.find("firebaseUserIdKey 'ada'\n"), found.npos);
            EXPECT_NE(found.find("loginAccountKey 'a'\n"), found.npos);
            break;
        }
        ASSERT_EQ(found, old) << "killed at line " << line;
    }
    EXPECT_GT(line, 60) << "it was not killed in the middle";
}

} // namespace
} // namespace Corvane
