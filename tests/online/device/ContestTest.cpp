// A player's place in the weekly contest is his on every device, whenever he signed in.

#include "daily/mail/MailManager.h"
#include "daily/mail/MailTemplateManager.h"
#include "driver/Cloud.h"
#include "driver/Given.h"
#include "engine/FrameLoop.h"
#include "engine/base/Clock.h"
#include "events/rankings/ActivitySettleManager.h"
#include "online/backend/RankingsAPIClient.h"
#include "online/device/AccountScreens.h"
#include "state/CurrencyManager.h"

#include <filesystem>
#include <gtest/gtest.h>

namespace Corvane
{
namespace
{

// Both devices keep data folders of their own but talk to one server, which lives as long as the
// test. What the phone hands in is therefore there when the tablet starts.
class Contest : public testing::Test
{
protected:
    Contest()
    {
        // mkdtemp writes the name it chose over the six X, so it needs a buffer that may be
        // changed.
        std::string name = (std::filesystem::temp_directory_path() / "contest-XXXXXX").string();
        folder = mkdtemp(name.data());
        std::filesystem::create_directories(folder / "server");
        cloud = std::make_unique<Cloud>((folder / "server").string());
    }
    ~Contest() override { std::filesystem::remove_all(folder); }

    std::unique_ptr<Driver> Start(const std::string& device, const std::string& now = "2027-01-05 08:00:00") const
    {
        auto game =
            std::make_unique<Driver>(Driver::Options{.data = (folder / device).string(), .services = cloud->Address()});
        // The server takes its time from the game, so both agree on the week after the test has
        // moved the clock.
        game->OnFrame = [this] { cloud->SetTime(engine::Clock::UtcNow()); };
        game->SetLocalClock(now);
        return game;
    }

    std::filesystem::path folder;
    std::unique_ptr<Cloud> cloud;
};

TEST_F(Contest, KnowsWhoSignedInBeforeTheRankingsOpened)
{
    {
        // The block ends the phone's game before the tablet's begins. The managers are reached
        // through Instance(), one for the whole process, so two games can't share it.
        const auto phone = Start("phone");
        const Given given(*phone);
        given.Camp(1, 3);
        given.Stage(1, 3);
        AccountScreens::WaitForMainScreen(*phone);
        AccountScreens::SignInAnew(*phone);
        given.Camp(2, 6);
        CurrencyManager::Instance().AddBattleIn(4); // the mailbox is open
        CurrencyManager::Instance().AddTrophy(20);
        phone->Wait(5);
        UIExtension::OpenUIForm(UIFormId::ActivityRankingsForm);
        phone->Until("ActivityRankingsForm/closeButton", 5);
        phone->Wait(1);
        phone->Expect("playerRankText", "1");

        phone->SetLocalClock("2027-01-10 00:30:00");
        CurrencyManager::Instance().AddTrophy(20);
        for (int week = 1; week <= 2; ++week) {
            ActivitySettleManager::CheckAndSettle();
            phone->Wait(1);
        }
        // With an empty mailbox at(0) throws, and the test fails here.
        const MailData mail = MailManager::Instance().LoadMailPage(1).Mails.at(0);
        EXPECT_EQ(mail.mailType, MailEnum::ActivityRankReward);
        EXPECT_EQ(mail.attachmentItems.at(0).count, 21) << "gold, in the sky city";
        CurrencyManager::Instance().AddTrophy(20); // of the new week
        phone->Wait(3);
    }
    {
        const auto tablet = Start("tablet", "2027-01-10 00:40:00");
        AccountScreens::WaitForMainScreen(*tablet);
        AccountScreens::Enter(*tablet, "AnotherButton");
        tablet->Until("useRemoteDataButton", 20);
        tablet->Tap("useRemoteDataButton");
        tablet->Until("confirmButton", 5);
        tablet->Tap("confirmButton");
        // The game quits once the server's copy is taken. The second start below, on the same
        // folder, is the one that plays with it.
        tablet->Until([] { return engine::FrameLoop::IsQuitting(); }, 20, "the game does not end");
    }
    const auto tablet = Start("tablet", "2027-01-10 00:50:00");
    AccountScreens::WaitForMainScreen(*tablet);
    CurrencyManager::Instance().AddTrophy(5);
    tablet->Wait(3);
    const auto& boards = RankingsAPIClient::GetAPIClient().Last()->leaderboards;
    // The next check reads the first entry, so the test must stop when there is none.
    ASSERT_EQ(boards.goldCup.size(), 1u);
    // The 20 trophies the phone won in the new week and the 5 won here. A tablet that counted only
    // its own would show 5.
    EXPECT_GE(boards.goldCup[0].goldCup, 25);
}

} // namespace
} // namespace Corvane
