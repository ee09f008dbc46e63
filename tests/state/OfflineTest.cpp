// What a player sees when the network is gone.

#include "driver/Driver.h"
#include "engine/base/Clock.h"
#include "engine/platform/Reachability.h"
#include "state/NetworkManager.h"

#include <gtest/gtest.h>

namespace Corvane
{
namespace
{

TEST(OfflineTest, AWarningShowsAndLaterANotice)
{
    Driver driver;
    std::vector<bool> news;
    const auto listening =
        NetworkManager::OnNetworkStatusChange.Subscribe([&](bool online) { news.push_back(online); });
    engine::Reachability::Set(false);
    driver.Until("NetworkWarning", 30);
    driver.Wait(1);
    EXPECT_EQ(driver.Find("NetworkNoticeForm"), nullptr);

    driver.Tap("NetworkWarning");
    driver.Until("NetworkNoticeForm/closeButton", 2);
    driver.Tap("NetworkNoticeForm/closeButton");
    driver.Gone("NetworkNoticeForm", 2);

    // Ten minutes later it opens by itself, and after ten more all is well again.
    engine::Clock::SetSpeed(100);
    driver.Until("NetworkNoticeForm/closeButton", 6);
    driver.Tap("NetworkNoticeForm/closeButton");
    engine::Reachability::Set(true);
    driver.Gone("NetworkWarning", 1); // the main screen looks once a minute
    driver.Until([&] { return news.size() == 3; }, 6.5, "nobody looks again");
    EXPECT_TRUE(news.back());
    EXPECT_EQ(driver.Find("NetworkNoticeForm"), nullptr);
}

TEST(OfflineTest, TheNoticeWaitsForTheEndOfABattle)
{
    constexpr double nearlyTen = 590;
    Driver driver({.network = false, .open = {14}});
    driver.Until("StartBtn", 30);
    engine::Clock::SetSpeed(100);
    driver.Wait(nearlyTen / 100);
    engine::Clock::SetSpeed(1);
    driver.Tap("StartBtn");
    driver.Wait(15);
    EXPECT_EQ(driver.Find("NetworkNoticeForm"), nullptr);
    driver.Tap("exitButton");
    driver.Until("LevelExitForm/ConfirmButton", 2);
    driver.Tap("LevelExitForm/ConfirmButton");
    driver.Until("NetworkNoticeForm/closeButton", 10);
}

} // namespace
} // namespace Corvane
