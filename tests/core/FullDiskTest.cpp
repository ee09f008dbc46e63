// Where nothing can be saved: a player hears of it before he loses anything, and no save is taken for damaged or
// changed. And where a damaged one is, he can play on.

#include "driver/Driver.h"
#include "engine/FrameLoop.h"
#include "engine/platform/Store.h"

#include <csignal>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <sqlite3.h>
#include <sstream>
#include <sys/resource.h>

namespace
{

using engine::FrameLoop;
using engine::Store;
namespace fs = std::filesystem;

// While it lives, this process can make no file any longer.
class FullDisk
{
public:
    FullDisk()
    {
        // By default this signal kills the process at a write beyond the limit. Ignored, it lets
        // the write fail with an error, as on a full disk.
        std::signal(SIGXFSZ, SIG_IGN);
        getrlimit(RLIMIT_FSIZE, &m_Before);
        // Only the soft limit goes to 0. An ordinary process can not raise a lowered hard limit
        // again, and the destructor could then restore nothing.
        const rlimit none{0, m_Before.rlim_max};
        setrlimit(RLIMIT_FSIZE, &none);
    }
    ~FullDisk() { setrlimit(RLIMIT_FSIZE, &m_Before); }

private:
    rlimit m_Before{};
};

TEST(FullDisk, IsToldAtTheFirstSaveAndBeforeTheEnd)
{
    Driver game;
    game.Allow("can not be saved");
    game.Until("StartBtn", 30);
    {
        const FullDisk full;
        Store::Settings().Set("Played", int64_t(1));
        Store::Save();
        game.Until("ConfirmButton", 3);
        game.Expect("DialogForm/Frame/Ribbon/Title", "Nothing can be saved");
        game.Tap("ConfirmButton");
        game.Wait(15);
        EXPECT_FALSE(game.Find("DialogForm")) << "said once is enough";

        // While nothing can be saved, Quit() only leads to a question. Nobody taps the button, so
        // the game must still be running 15 seconds later.
        FrameLoop::Quit();
        game.Until("ConfirmButton", 3);
        game.Expect("ConfirmButton", "Quit");
        game.Wait(15);
        EXPECT_FALSE(FrameLoop::IsQuitting());
    }
    // The wish to quit is still there: once `full` is gone a save succeeds, and the game ends
    // without a tap.
    game.Until([] { return FrameLoop::IsQuitting(); }, 10, "the game that has saved does not end");
    EXPECT_FALSE(Store::HasFailed());
}

class Opening : public testing::Test
{
protected:
    Opening()
    {
        // mkdtemp writes the real name over the X's, so it needs a string that may be changed.
        std::string name = (fs::temp_directory_path() / "opening-XXXXXX").string();
        m_Folder = mkdtemp(name.data());
        Store::Open(m_File = m_Folder / "state.db");
        Store::Settings().Set("Key", int64_t(1));
        Store::Save();
        // Closed again, so that each test finds a finished file and opens it itself.
        Store::Close();
    }
    ~Opening() override
    {
        // A test may end with the store still open, and it has to let go of the file before the
        // folder is removed.
        Store::Close();
        fs::remove_all(m_Folder);
    }

    std::string Content() const
    {
        std::ostringstream content;
        content << std::ifstream(m_File, std::ios::binary).rdbuf();
        return content.str();
    }
    void Replace(const std::string& content) const
    {
        // SQLite could otherwise play an old write-ahead log back over the new content and hide
        // the damage.
        fs::remove(m_File + "-wal");
        std::ofstream(m_File, std::ios::binary) << content;
    }
    // An empty result means that the file was opened, and the store then stays open until the
    // caller closes it.
    std::string Refusal() const
    {
        try {
            Store::Open(m_File);
        } catch (const std::exception& error) {
            return error.what();
        }
        return "";
    }

    fs::path m_Folder;
    std::string m_File;
};

TEST_F(Opening, FailsWhereNothingCanBeSaved)
{
    const std::string before = Content();
    {
        const FullDisk full;
        EXPECT_NE(Refusal().find("can not be opened"), std::string::npos);
    }
    EXPECT_EQ(Content(), before);
    // A full disk must not make a whole save pass for a damaged one: the same file opens with its
    // key as soon as there is room.
    EXPECT_EQ(Store::TakeDamagedFile(), "");
    EXPECT_EQ(Refusal(), "");
    EXPECT_TRUE(Store::Settings().Has("Key"));
}

TEST_F(Opening, LeavesTheSaveOfANewerGameAlone)
{
    sqlite3* database = nullptr;
    ASSERT_EQ(sqlite3_open(m_File.c_str(), &database), SQLITE_OK);
    EXPECT_EQ(sqlite3_exec(database, "PRAGMA user_version=1000; PRAGMA application_id=1000", nullptr, nullptr, nullptr),
              SQLITE_OK);
    sqlite3_close(database);
    const std::string before = Content();
    EXPECT_NE(Refusal().find("newer version"), std::string::npos);
    EXPECT_EQ(Content(), before);
    // Counts what lies in the folder: only state.db itself may be there, with no log or copy
    // beside it.
    EXPECT_EQ(std::distance(fs::directory_iterator(m_Folder), {}), 1);
}

// Of the head of the file, where 18 says how it is written and 60 its version, and of the rest.
TEST_F(Opening, SucceedsWhicheverByteIsDamaged)
{
    const std::string whole = Content();
    // Steps of 6 lead from 0 over 18 and 60 to 96 and 102; from there steps of 997 give 1099, 2096
    // and so on.
    for (size_t at = 0; at < whole.size(); at += at < 100 ? 6 : 997) {
        std::string damaged = whole;
        // Turning every bit round makes the byte differ, whatever it was.
        damaged[at] = static_cast<char>(~damaged[at]);
        Replace(damaged);
        ASSERT_EQ(Refusal(), "") << at;
        Store::Settings().Set("Key", int64_t(2));
        Store::Save();
        ASSERT_FALSE(Store::HasFailed()) << at;
        // The next round replaces the file, which must not be open then.
        Store::Close();
    }
}

} // namespace
