// The script that players start: a server beside the game, which ends with it.

#include "server/ServerTest.h"

#include <csignal>
#include <fstream>
#include <sstream>
#include <thread>
#include <unistd.h>

namespace
{

// A copy of the project whose game is a program that only notes how it was started.
class Run : public testing::Test
{
protected:
    Run()
    {
        std::string name = (std::filesystem::temp_directory_path() / "run-XXXXXX").string();
        m_Folder = mkdtemp(name.data());
        std::filesystem::create_directories(m_Folder / "tools");
        std::filesystem::create_directories(m_Folder / "build/game/src/server");
        std::filesystem::create_directories(m_Folder / "home");
        std::filesystem::copy(RUN_SCRIPT, m_Folder / "run");
        std::filesystem::create_symlink("../run", m_Folder / "home/corvane");
        std::filesystem::create_symlink(SERVER_PROGRAM, m_Folder / "build/game/src/server/corvane-server");
        Write("tools/install-packages", "");
        Write("tools/build", "");
        Write("build/game/src/corvane", "echo $$ \"$@\" > started.new; mv started.new started; exec sleep 60");
    }
    ~Run() override
    {
        if (m_Game > 0)
            kill(m_Game, SIGKILL);
        std::filesystem::remove_all(m_Folder);
    }

    void Write(const std::string& program, const std::string& lines) const
    {
        std::ofstream(m_Folder / program) << "#!/bin/sh\n" << lines << "\n";
        std::filesystem::permissions(m_Folder / program, std::filesystem::perms::owner_all);
    }

    // From the player's own folder, through a link. Answers with what the game was started with.
    std::string Start(const std::string& options)
    {
        std::filesystem::remove(m_Folder / "started");
        std::system(("cd " + m_Folder.string() + "/home && ./corvane " + options + " > out 2> errors &").c_str());
        EXPECT_TRUE(Soon([this] { return std::filesystem::exists(m_Folder / "started"); }));
        std::ifstream started(m_Folder / "started");
        std::string rest;
        started >> m_Game;
        std::getline(started, rest);
        return rest;
    }

    static bool Soon(const std::function<bool()>& test)
    {
        for (int i = 0; i < 200 && !test(); ++i)
            std::this_thread::sleep_for(std::chrono::milliseconds(50));
        return test();
    }
    static bool Serves(const std::string& address) { return Client(address).Send("GET", "/health").status == 200; }

    std::filesystem::path m_Folder;
    pid_t m_Game = 0;
};

TEST_F(Run, TheServerLivesAsLongAsTheGame)
{
    const std::string arguments = Start("--data 'my data'");
    std::string address = arguments.substr(arguments.find("http"));
    address.erase(address.find(' '));
    const std::string data = m_Folder / "home/my data";
    EXPECT_EQ(arguments, " --content build/content --data data --services " + address + " --data " + data);
    EXPECT_TRUE(Serves(address)) << address;
    EXPECT_TRUE(std::filesystem::exists(data + "/server/server.db"));
    kill(m_Game, SIGKILL);
    EXPECT_TRUE(Soon([&] { return !Serves(address); }));
}

TEST_F(Run, NobodyElseReadsWhatIsSaved)
{
    using std::filesystem::perms;
    std::filesystem::create_directories(m_Folder / "data"); // from an older game
    std::filesystem::permissions(m_Folder / "data", perms::owner_all | perms::group_all | perms::others_all);
    Write("build/game/src/corvane",
          "echo state > saved; echo $$ \"$@\" > started.new; mv started.new started; exec sleep 60");
    const auto isOpen = [this](const char* file) {
        return (status(m_Folder / file).permissions() & (perms::group_all | perms::others_all)) != perms::none;
    };
    EXPECT_TRUE(isOpen("data"));
    Start("");
    EXPECT_FALSE(isOpen("data"));
    EXPECT_FALSE(isOpen("saved"));
}

TEST_F(Run, AnotherServerWillDo)
{
    EXPECT_EQ(Start("--services http://127.0.0.1:9"),
              " --content build/content --data data --services http://127.0.0.1:9");
    EXPECT_FALSE(std::filesystem::exists(m_Folder / "data/server"));
}

} // namespace
