// Whoever signs out and in again, or moves to another device, is who he was: nothing doubles, and nothing is lost.
// MOVES=10 lets him do so that often.

#include "driver/Cloud.h"
#include "driver/LongRun.h"
#include "engine/FrameLoop.h"
#include "engine/base/Clock.h"
#include "engine/platform/Reachability.h"
#include "online/cloud/FirebaseDatabaseManager.h"
#include "online/device/AccountScreens.h"
#include "online/device/RichPlayer.h"
#include "services/AccountService.h"
#include "shell/account/AccountLoginForm.h"
#include "state/EveryEntry.h"

#include <filesystem>
#include <gtest/gtest.h>

namespace Corvane
{
namespace
{

// Plays one account on several devices against a cloud that the fixture owns. Tests start a game
// with Start, sign in or out, cut the line, and then look at what the save and the cloud's copy
// hold. Dropping the Driver and starting again under the same device name is a restart on the same
// save. One clock, m_Now, passes from game to game and on to the cloud. The old Driver has to be
// gone before the next Start, and a game that has quit is of no more use.
class WholePlayer : public testing::Test
{
protected:
    // The Driver is a local of the test body, so its game has ended before the folder goes.
    ~WholePlayer() override { std::filesystem::remove_all(m_Folder); }

    // The device name is a folder below m_Folder: "phone" finds the same save each time, and
    // "tablet" begins with none on its first start.
    std::unique_ptr<Driver> Start(const std::string& device)
    {
        auto game = std::make_unique<Driver>(Driver::Options{
            .data = m_Folder + "/" + device, .utc = m_Now, .server = m_Now, .services = m_Cloud.Address()});
        // Each frame carries the game's time back to m_Now and to the cloud, so the next game
        // begins where this one stopped.
        game->OnFrame = [this] { m_Cloud.SetTime(m_Now = engine::Clock::UtcNow()); };
        return game;
    }

    // Signing out and taking the cloud's copy both make the game quit. The Driver still exists
    // afterwards, and the caller drops it.
    static void WaitForTheEnd(Driver& game)
    {
        game.Until([] { return engine::FrameLoop::IsQuitting(); }, 20, "the game does not end");
    }

    // Decides the sync question for the cloud and confirms. This ends the game, so the tests look
    // at the copy after another Start on the same device.
    static void TakeTheCloudsCopy(Driver& game)
    {
        AccountScreens::Enter(game, "AnotherButton");
        game.Until("useRemoteDataButton", 20);
        game.Tap("useRemoteDataButton");
        game.Until("AccountLoginConfirmForm/confirmButton", 5);
        game.Tap("AccountLoginConfirmForm/confirmButton");
        WaitForTheEnd(game);
    }

    static void OpenAccount(Driver& game)
    {
        UIExtension::OpenUIForm(UIFormId::SettingForm);
        game.Until("ConnectAccount", 5);
        game.Tap("ConnectAccount");
    }

    // All names that his save holds, but for those that have a reason to stay on the device.
    static std::string Player()
    {
        // One line for each entry, in the order of Names(), so two saves compare as text and a
        // failure shows which entry differs.
        std::string player;
        for (const std::string& key : engine::Store::Settings().Names())
            if (std::ranges::find(Saved::Staying, key) == std::end(Saved::Staying) && key != Saved::CopyLine.key)
                player += key + " " + EveryEntry::Stored(key) + "\n";
        return player;
    }

    // The process id keeps test processes apart that run side by side. This stands before m_Cloud
    // because members are built in the order of their declaration, and m_Cloud takes the folder.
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
    // This one ends the test on failure, because every move below relies on a cloud that has
    // everything.
    ASSERT_TRUE(CurrencyManager::Instance().IsCopyComplete());

    for (int move = 0; move < LongRun("MOVES", 2); ++move) {
        const std::string before = Player();
        AccountScreens::SignOut(*game);
        WaitForTheEnd(*game);
        game.reset();
        // 9000 seconds pass while no game runs. The next Start picks them up through m_Now.
        m_Now += 2.5 * 3600;

        // With the default of two moves he returns to the phone (move 0) and then goes to the
        // tablet (move 1).
        const std::string device = move % 2 ? "tablet" : "phone";
        game = Start(device);
        AccountScreens::WaitForMainScreen(*game);
        // Only move 1 meets a device without an earlier sign-in: the phone had one before the
        // loop, and from move 3 on the tablet has had one too.
        EXPECT_EQ(AccountLoginForm::IsRewardLeft(), move == 1) << "he has had it";
        TakeTheCloudsCopy(*game);
        game.reset();

        game = Start(device);
        // Compared before the wait for the main screen, which would give the game time to change
        // entries by itself.
        EXPECT_EQ(Player(), before) << "move " << move;
        AccountScreens::WaitForMainScreen(*game);
        game->Wait(4);
        EXPECT_TRUE(CurrencyManager::Instance().IsCopyComplete()) << "move " << move;
    }
}

// One thumb wants to sign out, and the other closes the screen below the question.
TEST_F(WholePlayer, SignsOutWithTwoThumbs)
{
    std::unique_ptr<Driver> game = Start("phone");
    AccountScreens::WaitForMainScreen(*game);
    AccountScreens::SignInAnew(*game);
    UIExtension::OpenUIForm(UIFormId::AccountLoginoutForm);
    game->Until("m_LoginoutButton", 5);
    game->Tap("m_LoginoutButton");
    // Closed from code without a wait after the tap, so the question has to outlive the form that
    // asked it and still sign him out.
    UIExtension::GetUIForm(UIFormId::AccountLoginoutForm)->Close();
    game->Until("AccountLoginoutConfirmForm/ConfirmButton", 5);
    game->Tap("AccountLoginoutConfirmForm/ConfirmButton");
    WaitForTheEnd(*game);
}

// What only this device has is sent, and so is what it has gone on with while nobody knew it.
TEST_F(WholePlayer, IsNotAskedWithOneDevice)
{
    std::unique_ptr<Driver> game = Start("phone");
    AccountScreens::WaitForMainScreen(*game);
    AccountScreens::SignInAnew(*game);
    engine::Reachability::Set(false);
    CurrencyManager::Instance().AddCoins(500, true);
    game->Wait(1);
    engine::Reachability::Set(true);
    OpenAccount(*game);
    game->Until("m_LoginoutButton", 20);
    EXPECT_TRUE(CurrencyManager::Instance().IsCopyComplete());
    game->Expect("syncedTimeText", "Last saved < 1h ago");

    m_Cloud.SetLine("error");
    CurrencyManager::Instance().AddCoins(500, true);
    game->Wait(1);
    game->Tap("m_LoginoutButton");
    game->Until("AccountLoginoutConfirmForm/ConfirmButton", 20);
    game->Expect("AccountLoginoutConfirmForm/Words", "The cloud does not answer. All that you have done since the last "
                                                     "save will be lost for good.\nLast saved < 1h ago");
    m_Cloud.SetLine("sound");

    // The session becomes one that the cloud does not know. The wait outlasts the retry interval,
    // after which he has to be signed out.
    engine::Store::Installation().Set("Account.Session", std::string("forgotten"));
    game->Wait(FirebaseDatabaseManager::RetrySeconds + 2);
    EXPECT_FALSE(services::AccountService::Current->CurrentUser());
    game.reset();
    game = Start("phone");
    game->Until("DialogForm/ConfirmCancel/ConfirmButton", 30);
    game->Tap("DialogForm/ConfirmCancel/ConfirmButton");
    AccountScreens::Enter(*game, "AnotherButton");
    game->Until("AccountLoginForm/closeButton", 20);
    game->Expect("loginButton/Label", "Connected");
    // The cloud failed while he earned the second 500 coins, but no other device has touched the
    // copy, so there is nothing to choose between.
    EXPECT_FALSE(game->Find("AccountLoginDataSyncForm"));
    EXPECT_TRUE(CurrencyManager::Instance().IsCopyComplete());
}

TEST_F(WholePlayer, MayTypeAnyPassword)
{
    const std::unique_ptr<Driver> game = Start("phone");
    AccountScreens::WaitForMainScreen(*game);
    // The bytes FF and FE never occur in UTF-8, so this password is no valid text. He has to get a
    // hint, and the way back must still work.
    AccountScreens::Enter(*game, "NewButton", "no text: \xff\xfe");
    game->Expect("HintText", "The cloud does not answer. Please try again later.");
    game->Tap("AccountPicker/EntryPage/BackButton");
    game->Tap("AccountsPage/CancelButton");
    game->Until("AccountLoginForm/closeButton", 5);
}

TEST_F(WholePlayer, ChoosesWhenAnotherDeviceHasGoneOn)
{
    std::unique_ptr<Driver> game = Start("phone");
    AccountScreens::WaitForMainScreen(*game);
    AccountScreens::SignInAnew(*game);
    game->Wait(4);
    game.reset();
    game = Start("tablet");
    AccountScreens::WaitForMainScreen(*game);
    TakeTheCloudsCopy(*game);
    game.reset();

    // Each goes on in its turn, one of them without the server.
    const auto earn = [&](const std::string& device, double coins) {
        // An assignment builds the new Driver before it destroys the old one, so whoever calls
        // this resets game first.
        game = Start(device);
        AccountScreens::WaitForMainScreen(*game);
        game->TapAt({540, 5}); // what comes without a finger is no loss
        CurrencyManager::Instance().AddCoins(coins, true);
        game->Wait(4);
    };
    earn("tablet", 3000);
    EXPECT_TRUE(CurrencyManager::Instance().IsCopyComplete());
    game.reset();
    // Set once the tablet's game is gone, so only the phone's 200 coins miss the cloud.
    m_Cloud.SetLine("error");
    earn("phone", 200);
    game.reset();
    m_Cloud.SetLine("sound");
    game = Start("phone");
    game->Until("useLocalDataButton", 30);
    // Both devices went on from the same 10 coins: 10 + 200 = 210 on the phone, and 10 + 3000 =
    // 3010, shown as 3.01k, in the cloud.
    game->Expect("coinNumLocal", "210");
    game->Expect("coinNumRemote", "3.01k");
    game->Tap("useLocalDataButton");
    game->Gone("AccountLoginDataSyncForm", 20);
    EXPECT_TRUE(CurrencyManager::Instance().IsCopyComplete());
}

} // namespace
} // namespace Corvane
