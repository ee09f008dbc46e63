// Whoever signs out and in again, or moves to another device, is who he was: nothing doubles, and nothing is lost.
// MOVES=10 lets him do so that often.

#include "driver/Cloud.h"
#include "driver/LongRun.h"
#include "engine/base/Clock.h"
#include "engine/platform/FrameLoop.h"
#include "online/device/AccountScreens.h"
#include "online/device/RichPlayer.h"
#include "state/EveryEntry.h"

#include <filesystem>
#include <gtest/gtest.h>

namespace Corvane
{
namespace
{

class WholePlayer : public testing::Test
{
protected:
    ~WholePlayer() override { std::filesystem::remove_all(m_Folder); }

    std::unique_ptr<Driver> Start(const std::string& device)
    {
        auto game = std::make_unique<Driver>(Driver::Options{
            .data = m_Folder + "/" + device, .utc = m_Now, .server = m_Now, .services = m_Cloud.Address()});
        game->OnFrame = [this] { m_Cloud.SetTime(m_Now = engine::Clock::UtcNow()); };
        return game;
    }

    static void WaitForTheEnd(Driver& game)
    {
        game.Until([] { return engine::FrameLoop::IsQuitting(); }, 20, "the game does not end");
    }

    // All names that his save holds, but for those that have a reason to stay on the device.
    static std::string Player()
    {
        std::string player;
        for (const std::string& key : engine::Store::Settings().Names())
            if (std::ranges::find(Saved::Staying, key) == std::end(Saved::Staying) && key != Saved::CopyLine.key)
                player += key + " " + EveryEntry::Stored(key) + "\n";
        return player;
    }

    const std::string m_Folder = std::filesystem::temp_directory_path() / fmt::format("whole-player-{}", getpid());
    double m_Now = Driver::Options().utc;
    Cloud m_Cloud{m_Folder};
};

TEST_F(WholePlayer, IsTheSameOnEveryDevice)
{
    std::unique_ptr<Driver> game = Start("phone");
    RichPlayer::Begin(*game);
    AccountScreens::WaitForMainScreen(*game);
    AccountScreens::SignInAnew(*game);
    RichPlayer::TakeEverything(*game);
    game->Wait(4);
    ASSERT_TRUE(CurrencyManager::Instance().IsCopyComplete());

    for (int move = 0; move < LongRun("MOVES", 2); ++move) {
        const std::string before = Player();
        AccountScreens::SignOut(*game);
        WaitForTheEnd(*game);
        game.reset();
        m_Now += 2.5 * 3600;

        const std::string device = move % 2 ? "tablet" : "phone";
        game = Start(device);
        AccountScreens::WaitForMainScreen(*game);
        AccountScreens::Enter(*game, "AnotherButton");
        game->Until("useRemoteDataButton", 20);
        game->Tap("useRemoteDataButton");
        game->Until("AccountLoginConfirmForm/confirmButton", 5);
        game->Tap("AccountLoginConfirmForm/confirmButton");
        WaitForTheEnd(*game);
        game.reset();

        game = Start(device);
        EXPECT_EQ(Player(), before) << "move " << move;
        AccountScreens::WaitForMainScreen(*game);
        game->Wait(4);
        EXPECT_TRUE(CurrencyManager::Instance().IsCopyComplete()) << "move " << move;
    }
}

} // namespace
} // namespace Corvane
