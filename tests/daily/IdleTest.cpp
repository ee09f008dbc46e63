// What piles up while nobody plays: how much by when, and that it is paid once.

#include "core/screens/UIExtension.h"
#include "daily/idle/IdleManager.h"
#include "driver/MainScreen.h"
#include "engine/platform/Reachability.h"
#include "films/AdsManager.h"

#include <fmt/format.h>

namespace Corvane
{
namespace
{

// Each test starts at 10:00 with both builds set to 3, and nothing has piled up yet.
class Idle : public MainScreen
{
protected:
    Idle()
    {
        Store().RestorePlayerBuild(3); // where it opens
        Store().RestoreEnemyBuild(3);
        // The clock is set before Start, because the times in the tests below are counted from
        // this moment.
        game.SetLocalClock("2027-01-04 10:00:00");
        IdleManager::Start();
    }

    // One line of text for the three amounts, so that a single comparison covers them all and a
    // failure prints them side by side.
    static std::string Text(const IdleIncome& income)
    {
        return fmt::format("{} {} {}", income.Coins, income.KingExp, income.Diamonds);
    }
};

TEST_F(Idle, FillsForEightHours)
{
    // 96000 for the next house: 2400 an hour.
    const int64_t exp = IdleManager::GetHourly().KingExp;
    // The table below is computed from this rate. Were it zero, its experience column would
    // compare nothing with nothing.
    EXPECT_GT(exp, 0);
    // Income goes by full minutes, 2400 / 60 = 40 coins each: 10:30:59 is still 30 minutes and
    // 1200 coins, 10:31:00 is 31 and 1240. Diamonds go by full hours, and after 480 minutes
    // everything stands still at 19200 coins and 8 diamonds. The badge is dark at 30 minutes and
    // lit at 31.
    const struct
    {
        const char* time;
        int64_t coins, exp, diamonds;
        bool isBadgeLit;
    } Visits[] = {
        {"2027-01-04 10:00:59", 0, 0, 0, false},
        {"2027-01-04 10:30:59", 1200, exp / 2, 0, false},
        {"2027-01-04 10:31:00", 1240, exp * 31 / 60, 0, true},
        {"2027-01-04 10:59:00", 2360, exp * 59 / 60, 0, true},
        {"2027-01-04 11:01:00", 2440, exp * 61 / 60, 1, true},
        {"2027-01-04 17:59:59", 19160, exp * 479 / 60, 7, true},
        {"2027-01-04 18:00:00", 19200, exp * 8, 8, true},
        {"2027-01-09 18:00:00", 19200, exp * 8, 8, true},
        {"2027-01-03 10:00:00", 0, 0, 0, false}, // a clock that was set back
    };
    for (const auto& visit : Visits) {
        // Nothing is claimed between the rows, so each one shows the whole sum since 10:00.
        game.SetLocalClock(visit.time);
        EXPECT_EQ(Text(IdleManager::GetIncome()), Text({visit.coins, visit.exp, visit.diamonds})) << visit.time;
        EXPECT_EQ(IdleManager::GetRedPointStatus(), visit.isBadgeLit) << visit.time;
        EXPECT_EQ(IdleManager::IsMaxReward(), visit.diamonds == 8) << visit.time;
    }
}

TEST_F(Idle, EarnsWithTheCamp)
{
    // The fixture's build of 3 belongs between the second and the third row, with its 2400.
    const struct
    {
        int building;
        int64_t coins;
    } Camps[] = {{1, 37}, {2, 300}, {5, 153000}, {6, 765000}};
    for (const auto& camp : Camps) {
        // The rate follows the building at once, without another Start.
        Store().RestorePlayerBuild(camp.building);
        EXPECT_EQ(IdleManager::GetHourly().Coins, camp.coins) << camp.building;
    }
}

TEST_F(Idle, IsPaidOnce)
{
    const double coins = Store().GetCoins();
    const int64_t diamonds = Store().GetDiamonds();
    // Ten hours have passed, but only eight are paid: 8 × 2400 = 19200.
    game.SetLocalClock("2027-01-04 20:00:00");
    EXPECT_EQ(IdleManager::Claim().Coins, 19200);
    EXPECT_TRUE(IdleManager::Claim().IsEmpty());
    // The balance is read after both claims, so a second payment would show here as well.
    EXPECT_EQ(Store().GetCoins(), coins + 19200);
    EXPECT_EQ(Store().GetDiamonds(), diamonds + 8);

    // A film doesn't touch what piles up.
    game.SetLocalClock("2027-01-04 21:00:00");
    // One hour has piled up since the claim, yet the film pays a full eight and leaves that hour's
    // 2400 where it is.
    EXPECT_EQ(IdleManager::Sweep().Coins, 19200);
    EXPECT_EQ(IdleManager::Films, 2);
    EXPECT_EQ(IdleManager::GetIncome().Coins, 2400);
}

TEST_F(Idle, HasItsFilmsAgainTheNextDay)
{
    // The date is looked at in RefreshAdsDate, so the clock has to be moved before it and the
    // films read after it.
    const auto leftAt = [this](const char* time) {
        game.SetLocalClock(time);
        IdleManager::RefreshAdsDate();
        return IdleManager::Films.Get();
    };
    EXPECT_EQ(leftAt("2027-01-04 12:00:00"), 3);
    IdleManager::Films = IdleManager::Films - 1;
    EXPECT_EQ(leftAt("2027-01-04 23:59:50"), 2);
    // The new date is refused without a network and not remembered: the same time brings three
    // films as soon as the network is back.
    engine::Reachability::Set(false);
    EXPECT_EQ(leftAt("2027-01-05 00:00:05"), 2) << "nobody knows whether it is true";
    engine::Reachability::Set(true);
    EXPECT_EQ(leftAt("2027-01-05 00:00:05"), 3);
    IdleManager::Films = IdleManager::Films - 1;
    EXPECT_EQ(leftAt("2027-01-04 12:00:00"), 2) << "a clock that was set back";
}

TEST_F(Idle, GrowsWhileOneWatchesAndIsTurnedOver)
{
    // This is minute 59, so there is no diamond yet. Half a minute later the hour is full, and the
    // open form has to show it by itself.
    game.SetLocalClock("2027-01-04 10:59:30");
    UIExtension::OpenUIForm(UIFormId::IdleForm);
    game.Until("claimButton", 5);
    game.Expect("battleLevel", "Battle 1-3 Mammoth Hut");
    EXPECT_FALSE(game.Find("IdleRewardItemDiamond"));
    game.SetLocalClock("2027-01-04 11:00:00");
    game.Wait(1.1);
    game.Expect("IdleRewardItemDiamond/rewardNum", "1");
    game.Expect("IdleRewardItemCoin/rewardNum", "2.4k");

    game.Tap("claimButton");
    game.Until([&] { return game.Find("Slot3"); }, 5, "three cards don't come");
    game.Expect("Slot1/rewardNum", "2.4k");
    game.Expect("Slot3/rewardNum", "1");
    game.Wait(0.5);
    game.Tap("IdleAwardForm/closeButton");
    game.Gone("Slot1", 5);
    EXPECT_FALSE(game.Find("IdleRewardItemCoin")) << "it has been taken";

    // A card stands for a film.
    AdsManager::Instance().ShowVideoAd(AdsManager::RewardType::IdleReward, true);
    game.Until([&] { return game.Find("Slot3"); }, 5, "three cards don't come");
    // Eight hours again, 8 × 2400, though hardly any time has passed since the claim.
    game.Expect("Slot1/rewardNum", "19.2k");
    game.Expect("adsCountTips", "8 hours at once: 2/3");
}

} // namespace
} // namespace Corvane
