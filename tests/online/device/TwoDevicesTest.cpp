// One player with a phone and a tablet. Whichever he takes, he goes on in his newest camp, and only who has played on
// both without their server has to choose.

#include "Program.h"
#include "driver/Cloud.h"
#include "driver/LongRun.h"
#include "engine/FrameLoop.h"
#include "engine/base/Clock.h"
#include "online/device/AccountScreens.h"
#include "state/BattleState.h"
#include "state/CurrencyManager.h"

#include <filesystem>
#include <fmt/format.h>
#include <gtest/gtest.h>
#include <iostream>
#include <memory>
#include <sys/prctl.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

namespace Corvane
{
namespace
{

// Plays on a device in a process of its own, as it is told, and answers each time with the battles of the camp.
class Device
{
public:
    // A game keeps its state in managers that exist once in a process, so two devices need two
    // processes. SOCK_SEQPACKET keeps messages apart: one send is one recv, and no lengths or
    // separators are needed.
    explicit Device(std::string folder) : m_Folder(std::move(folder))
    {
        int ends[2];
        if (socketpair(AF_UNIX, SOCK_SEQPACKET, 0, ends) != 0)
            throw std::runtime_error("there is no way to another process");
        m_Process = fork();
        m_End = ends[m_Process == 0 ? 1 : 0];
        // Each side closes the end it doesn't use. As the parent keeps no copy of the child's end,
        // its recv returns when the child dies and doesn't wait for ever.
        close(ends[m_Process == 0 ? 0 : 1]);
        // The child never leaves the constructor, so it runs neither the fixture nor any test.
        if (m_Process == 0)
            Play();
    }
    ~Device()
    {
        kill(m_Process, SIGKILL);
        waitpid(m_Process, nullptr, 0);
        close(m_End);
    }

    // Blocks until the device has answered, so the test and its two devices never act at the same
    // time. An empty text is the answer to some commands, and also what comes back when the device
    // has died.
    std::string Do(const std::string& what) const
    {
        char answer[4096];
        if (send(m_End, what.data(), what.size(), 0) < 0)
            return "gone";
        const ssize_t length = recv(m_End, answer, sizeof(answer), 0);
        return std::string(answer, static_cast<size_t>(std::max<ssize_t>(length, 0)));
    }

private:
    [[noreturn]] void Play()
    {
        prctl(PR_SET_PDEATHSIG, SIGKILL);
        // A longer command would lose its end, since the rest of a packet is dropped.
        char text[256];
        for (ssize_t length = 0; (length = recv(m_End, text, sizeof(text), 0)) > 0;) {
            std::string answer;
            try {
                answer = Follow(std::string(text, static_cast<size_t>(length)));
            } catch (const std::exception& error) {
                // An error becomes the answer. Do is waiting for one in any case, and the failed
                // comparison in the test then shows its words.
                answer = error.what();
            }
            send(m_End, answer.data(), answer.size(), 0);
        }
        _exit(0);
    }

    std::string Follow(const std::string& what)
    {
        // Only kept for the next start. A game that is already running stays with its old server
        // until it is closed.
        if (what.starts_with("http")) {
            m_Server = what;
            return "";
        }
        if (what == "close") {
            m_Game.reset();
            return "";
        }
        // Any other command opens the game if need be, so the tests have no command of their own
        // for it.
        if (!m_Game)
            Start();
        if (what == "sign in anew")
            AccountScreens::SignInAnew(*m_Game);
        else if (what == "sign in")
            SignInToCloud();
        else if (what == "fight")
            return Fight();
        else if (what == "keep")
            return KeepOwnCamp();
        else if (what == "earn and go") {
            // Unlike "earn", this doesn't wait after the coins. The second gain is one frame old
            // when the game sends its last and ends, so it is a test of what still gets out at the
            // end.
            CurrencyManager::Instance().AddCoins(5000, true);
            m_Game->Frames(1);
            CurrencyManager::Instance().AddCoins(5000, true);
            m_Game->Frames(1);
            Program::SendLast();
            m_Game.reset();
            return "";
        } else if (what == "count")
            return std::to_string(static_cast<int>(CurrencyManager::Instance().GetCoins()));
        else if (what == "earn") {
            CurrencyManager::Instance().AddCoins(5000, true);
            m_Game->Wait(4);
        }
        return std::to_string(CurrencyManager::Instance().GetBattleIn());
    }

    void Start()
    {
        // The clock goes on where the last game on this device stopped, since OnFrame keeps its
        // time in m_Utc. A new game would otherwise fall back to the first hour.
        m_Game = std::make_unique<Driver>(Driver::Options{.data = m_Folder, .utc = m_Utc, .services = m_Server});
        m_Game->OnFrame = [this] { m_Utc = engine::Clock::UtcNow(); };
        AccountScreens::WaitForMainScreen(*m_Game);
        // True only at the first start of the device, so a later one doesn't add a battle that
        // nobody fought.
        if (!std::exchange(m_IsKnown, true))
            CurrencyManager::Instance().AddBattleIn(1); // the first one can't be left
    }

    void SignInToCloud()
    {
        AccountScreens::Enter(*m_Game, "AnotherButton");
        m_Game->Until("useRemoteDataButton", 20);
        m_Game->Tap("useRemoteDataButton");
        m_Game->Until("confirmButton", 5);
        m_Game->Tap("confirmButton");
        // The game quits after taking the server's copy, so it is put away and started again, and
        // the answer to "sign in" is counted from the new camp.
        m_Game->Until([] { return engine::FrameLoop::IsQuitting(); }, 20, "the game does not end");
        m_Game.reset();
        Start();
    }

    // Begins a battle and leaves it. What he is asked before is the answer.
    std::string Fight()
    {
        m_Game->Wait(5); // while he played on the other one
        // The question can come up during the wait or after the tap, so it is looked for in both
        // places.
        if (m_Game->Find("AccountLoginDataSyncForm"))
            return "asked";
        m_Game->Tap("StartBtn");
        for (int i = 0; i < 600 && !BattleState::IsAway(); ++i) {
            m_Game->Frames(1);
            if (m_Game->Find("AccountLoginDataSyncForm"))
                return "asked";
            // The button is tapped again after 100, 200 and more frames, up to 600, because a camp
            // that arrives in between can swallow the first tap.
            if (i % 100 == 99)
                m_Game->TapIfPossible("StartBtn"); // the camp has changed
        }
        // Taken as soon as the battle has begun. The answer "3" tells that he went on from a camp
        // with two battles.
        const int battles = CurrencyManager::Instance().GetBattleIn();
        m_Game->Until("exitButton", 5);
        m_Game->Tap("exitButton");
        m_Game->Until("LevelExitForm/ConfirmButton", 2);
        m_Game->Tap("LevelExitForm/ConfirmButton");
        AccountScreens::WaitForMainScreen(*m_Game);
        // Time for the changed camp to reach the server before the other device is asked to play.
        m_Game->Wait(3);
        return std::to_string(battles);
    }

    // Answers with what he reads when that was not possible.
    std::string KeepOwnCamp()
    {
        // The form must be open already. After the tap either it goes away, which answers with an
        // empty text, or its words change, and the new ones are the answer.
        const std::string words = "AccountLoginDataSyncForm/Words", before = m_Game->TextOf(words);
        m_Game->Tap("useLocalDataButton");
        m_Game->Until([&] { return !m_Game->Find(words) || m_Game->TextOf(words) != before; }, 20, "nothing happens");
        return m_Game->Find(words) ? m_Game->TextOf(words) : "";
    }

    std::string m_Folder, m_Server;
    double m_Utc = Driver::Options().utc;
    std::unique_ptr<Driver> m_Game;
    bool m_IsKnown = false;
    pid_t m_Process = 0;
    int m_End = 0;
};

class TwoDevices : public testing::Test
{
protected:
    TwoDevices()
    {
        std::filesystem::create_directories(folder + "/server");
        // The server's threads come after both processes.
        cloud = std::make_unique<Cloud>(folder + "/server");
        for (const Device* device : {&phone, &tablet})
            Do(*device, cloud->Address());
        // The phone's first start counts one battle and its fight the second. The tablet takes
        // over that camp, so every test begins with two battles on both devices and its first
        // fight is the third.
        EXPECT_EQ(Do(phone, "sign in anew"), "1");
        EXPECT_EQ(Do(phone, "fight"), "2");
        EXPECT_EQ(Do(tablet, "sign in"), "2");
    }
    ~TwoDevices() override { std::filesystem::remove_all(folder); }

    std::string Do(const Device& device, const std::string& what)
    {
        cloud->SetTime(utc += 60); // it takes only so many requests a minute
        return device.Do(what);
    }

    // The server's database as it is when `then` begins comes back at its end.
    void PutBackAfter(const std::function<void()>& then)
    {
        namespace fs = std::filesystem;
        const std::string server = folder + "/server", backup = folder + "/backup";
        // Both games and the server are ended before a folder is copied, so nobody writes to it
        // meanwhile. The server always comes back on its usual folder, and the devices are told
        // its address again for their next start.
        const auto restart = [&](const std::string& from, const std::string& to) {
            for (const Device* device : {&phone, &tablet})
                Do(*device, "close");
            cloud.reset();
            fs::remove_all(to);
            fs::copy(from, to, fs::copy_options::recursive);
            cloud = std::make_unique<Cloud>(server);
            for (const Device* device : {&phone, &tablet})
                Do(*device, cloud->Address());
        };
        restart(server, backup);
        then();
        restart(backup, server);
    }

    double utc = Driver::Options().utc;
    const std::string folder = std::filesystem::temp_directory_path() / fmt::format("two-devices-{}", getpid());
    // Both processes are forked here, while the members are initialised: after the folder, whose
    // path they need, and while the cloud is still empty. A fork takes along only the thread that
    // calls it, so a lock held by a server's thread would stay locked in the child.
    const Device phone{folder + "/phone"}, tablet{folder + "/tablet"};
    std::unique_ptr<Cloud> cloud;
};

// CHANGES=20 changes that often.
TEST_F(TwoDevices, GoOnInTheNewestCampByTurns)
{
    // Battles 3 to 6 by default, the odd ones on the phone. The device he leaves is closed first.
    for (int battle = 3; battle < 3 + LongRun("CHANGES", 4); ++battle) {
        const Device &taken = battle % 2 ? phone : tablet, &left = battle % 2 ? tablet : phone;
        Do(left, "close");
        ASSERT_EQ(Do(taken, "fight"), std::to_string(battle));
    }
}

TEST_F(TwoDevices, GoOnInTheNewestCampAtOnce)
{
    // Neither game is closed here. A device runs frames only while it follows a command, so it
    // hears of the other's battle during the wait at the start of its own fight.
    for (int battle = 3; battle < 3 + LongRun("CHANGES", 4); ++battle)
        ASSERT_EQ(Do(battle % 2 ? phone : tablet, "fight"), std::to_string(battle));
}

TEST_F(TwoDevices, KnowWhatWasDoneLast)
{
    EXPECT_EQ(Do(phone, "fight"), "3");
    EXPECT_EQ(Do(phone, "earn and go"), "");
    EXPECT_EQ(Do(tablet, "fight"), "4");
    // Both gains of 5000 and the 10 coins from before. A lost last gain would leave 5010.
    EXPECT_EQ(Do(tablet, "count"), "10010");
    EXPECT_EQ(Do(phone, "fight"), "5");
}

// What a device has had confirmed may be gone with the server's last night. It is sent again, or he is asked.
TEST_F(TwoDevices, LoseNothingWithABackupThatIsPutBack)
{
    EXPECT_EQ(Do(phone, "fight"), "3");
    // The phone's 5000 coins are confirmed by a server that then forgets them.
    PutBackAfter([this] { Do(phone, "earn"); });
    EXPECT_EQ(Do(phone, "fight"), "4") << "the copy is his own";
    EXPECT_EQ(Do(tablet, "fight"), "5");
    // The 5000 coins can only have come from the phone, which has sent them again.
    EXPECT_EQ(Do(tablet, "count"), "5010");

    PutBackAfter([this] { Do(tablet, "earn"); });
    EXPECT_EQ(Do(phone, "fight"), "6") << "he goes on from the backup";
    EXPECT_EQ(Do(phone, "fight"), "7");
    // The tablet still has 5 battles and the coins the server forgot, while the phone has gone on
    // to 7 from the backup. Neither camp contains the other, so he has to choose.
    EXPECT_EQ(Do(tablet, "fight"), "asked");
    EXPECT_EQ(Do(tablet, "keep"), "");
    // One more than the 5 of the tablet's camp, which has replaced the phone's 7.
    EXPECT_EQ(Do(phone, "fight"), "6");
    EXPECT_EQ(Do(phone, "count"), "10010");
}

TEST_F(TwoDevices, CanBeChosenWhileTheOtherOnePlays)
{
    EXPECT_EQ(Do(tablet, "fight"), "3");
    EXPECT_EQ(Do(phone, "fight"), "4");
    cloud->SetLine("error");
    // Fought without the server, so the tablet's next battle is a fifth one too, and the two camps
    // part.
    EXPECT_EQ(Do(phone, "fight"), "5");
    cloud->SetLine("sound");
    EXPECT_EQ(Do(tablet, "fight"), "5");
    EXPECT_EQ(Do(phone, "fight"), "asked");
    EXPECT_EQ(Do(tablet, "earn"), "5");
    // The tablet has earned coins since the question was put, so the choice is refused and he has
    // to compare again.
    EXPECT_EQ(Do(phone, "keep"), "Somebody has just played on your other device. Compare again, then choose.");
    EXPECT_EQ(Do(tablet, "fight"), "6"); // which shows in no figure
    EXPECT_EQ(Do(phone, "keep"), "");
    // The phone's own 5 and one more. Had it taken the tablet's camp with 6, this would be 7.
    EXPECT_EQ(Do(phone, "fight"), "6");
    EXPECT_EQ(Do(tablet, "fight"), "7");
}

} // namespace
} // namespace Corvane
