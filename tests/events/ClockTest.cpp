// The device's clock is set back and forward, and changes with the place and the season. No day counts twice for it,
// and no screen holds the player.

#include "engine/base/Clock.h"

#include "core/GameEntry.h"
#include "core/screens/UIExtension.h"
#include "daily/idle/IdleManager.h"
#include "driver/MainScreen.h"
#include "events/holiday/ActivityManager.h"
#include "events/seasons/SeasonQuestManager.h"
#include "events/seasons/SeasonRewardManager.h"
#include "shop/coins/DoubleCoinManager.h"
#include "state/PlayerRun.h"
#include "state/SeasonManager.h"
#include "state/ValidateManager.h"

namespace Corvane
{
namespace
{

class MovedClock : public MainScreen
{
protected:
    // Takes the zone in whole hours east. It is set first, because the time that follows is meant
    // as the reading of a clock in that zone.
    void Move(int zone, const char* local)
    {
        engine::Clock::SetZoneOffset(zone * 3600);
        game.SetLocalClock(local);
    }
};

TEST_F(MovedClock, BringsNoDayTwice)
{
    Store().SaveSeasonStartTime();
    // The quest needs 20, more than there are moves below, so its own end can not hide a day that
    // is counted twice.
    Store().SaveSeasonQuestBO({.type = "battleOnDays", .totalNum = 20, .processStart = true});
    // Only a local date later than any before it is a new day, so the 10th, the 11th and the 12th
    // count once each. When summer time ends, 00:10 in zone 2 is followed by 23:20 in zone 1, ten
    // minutes later in truth. The 11th then begins a second time and must bring nothing.
    const struct
    {
        const char *what, *local;
        int zone;
        bool isNewDay;
    } moves[] = {
        {"a day", "2027-01-10 12:00:00", 1, true},
        {"set back", "2027-01-09 12:00:00", 1, false},
        {"set right", "2027-01-10 12:10:00", 1, false},
        {"summer time begins", "2027-01-10 13:20:00", 2, false},
        {"the next day", "2027-01-11 00:10:00", 2, true},
        {"summer time ends at midnight", "2027-01-10 23:20:00", 1, false},
        {"midnight again", "2027-01-11 00:10:00", 1, false},
        {"west, where it is still yesterday", "2027-01-10 14:00:00", -10, false},
        {"east", "2027-01-11 14:00:00", 13, false},
        {"set forward", "2027-01-12 14:00:00", 13, true},
        {"the real day", "2027-01-12 15:00:00", 13, false},
    };
    int days = 0;
    for (const auto& move : moves) {
        Move(move.zone, move.local);
        game.Wait(61); // a day's turn is looked for once a minute
        days += move.isNewDay;
        EXPECT_EQ(Store().GetZombieRushKeys() + Store().GetRomeRushKeys() + Store().GetBossRushKeys(),
                  move.isNewDay ? 6 : 0)
            << move.what;
        EXPECT_EQ(ActivityManager::GetRemainingFreeCount(), move.isNewDay ? 2 : 0) << move.what;
        SeasonQuestManager::ProcessQuest(SeasonQuestType::battleOnDays, 1);
        // The quest is pushed at every move but may grow only once a day, so it has to equal the
        // number of new days so far.
        EXPECT_EQ(SeasonQuestManager::GetQuest(0).processNum, days) << move.what;

        // Everything a day brings is used up again. What is found after the next move can then
        // only come from that move.
        Store().RestoreZombieRushKeys(0);
        Store().RestoreRomeRushKeys(0);
        Store().RestoreBossRushKeys(0);
        while (ActivityManager::GetRemainingFreeCount() > 0)
            ActivityManager::StartBattle(false);
    }
}

// A season begins at its minute of the local day, and an hour later the same minute comes again.
TEST_F(MovedClock, BeginsNoSeasonTwice)
{
    Move(2, "2027-01-04 08:00:00");
    Store().SaveSeasonStartTime();
    // Data is prepared only while a season is open, and the answer is asked for again afterwards,
    // since preparing may change it.
    const auto look = [] { // as the main screen does
        if (SeasonManager::SeasonOpen())
            SeasonManager::CheckNeedInitData();
        return SeasonManager::SeasonOpen();
    };
    EXPECT_TRUE(look());
    Move(2, "2027-01-06 08:00:00");
    EXPECT_TRUE(look());
    // Thirty days after the start, but only the device says so. The second season stays shut until
    // the server agrees, and its 06:10 is 08:10 in zone 2.
    Move(2, "2027-02-03 08:10:00");
    EXPECT_FALSE(look()) << "nobody has confirmed that it is February";
    game.SetServerClock("2027-02-03 06:10:00");
    EXPECT_TRUE(look());
    EXPECT_EQ(SeasonManager::CaculateCycleNum(), 2) << "whoever was here on two days has had the first";
    Store().AddDovelBottles(30);
    EXPECT_TRUE(SeasonRewardManager::GetFreeReward(0, *game.Find("StartBtn")));
    // An hour has been taken back. 07:20 is before the season's minute, 08:00, so the season
    // closes again for a while.
    Move(1, "2027-02-03 07:20:00");
    EXPECT_FALSE(look());
    Move(1, "2027-02-03 08:10:00");
    EXPECT_TRUE(look());
    // When 08:10 comes round again it must be the same season going on: the bottles are still
    // there, and the reward already taken is not given once more.
    EXPECT_EQ(Store().GetDovelBottles(), 30);
    EXPECT_FALSE(SeasonRewardManager::GetFreeReward(0, *game.Find("StartBtn")));
}

TEST_F(MovedClock, LeavesTheFirstSeasonToWhomItComesLate)
{
    const char* right = "2027-01-05 10:00:00"; // for these clocks, the second season's days or a pause
    // Up to the right time these clocks jump 41 and 21 days. Counted from the wrong start, the
    // first season would be over in both cases.
    for (const char* behind : {"2026-11-25 10:00:00", "2026-12-15 10:00:00"}) {
        for (const char* key : {Saved::SeasonStartTime.key, Saved::SeasonInfo.key})
            GameEntry::Setting->RemoveSetting(key);
        PlayerRun::OnOtherPlayer.Raise();
        // The round before has set a server time, which would correct this round's wrong clock too
        // early.
        ValidateManager::ForgetServerTime();
        game.SetLocalClock(behind);
        Store().SaveSeasonStartTime();
        SeasonManager::CheckNeedInitData();
        Store().AddDovelBottles(30);
        game.SetLocalClock(right);
        game.SetServerClock(right);
        EXPECT_TRUE(SeasonManager::SeasonOpen()) << behind;
        // False means that nothing is prepared anew. The late season is the one the player already
        // began, so his 30 bottles stay.
        EXPECT_FALSE(SeasonManager::CheckNeedInitData()) << behind;
        EXPECT_EQ(Store().GetDovelBottles(), 30) << behind;
        game.SetLocalClock("2027-01-21 10:00:00");
        game.SetServerClock("2027-01-21 10:00:00");
        // Sixteen days after the late beginning the season is over, whichever wrong clock it began
        // with.
        EXPECT_FALSE(SeasonManager::SeasonOpen()) << "it begins late only once";
        // The next round adds 30 again and expects exactly 30.
        Store().ResetDovelBottles();
    }
}

// One evening the clock is a year ahead, and something begins. A day later all is as if it had been right.
TEST_F(MovedClock, TakesNothingThatBeganAYearAhead)
{
    // When the server tells the right time: on the wrong evening itself, on the morning after, or
    // not at all.
    enum class Server
    {
        ThatDay,
        Later,
        Never
    };
    // What a case depends on to come right in the end. The expectation at the bottom of the test
    // is worked out from this and from the server's part.
    enum class Needs
    {
        Nothing,
        TrustedClock, // the device's, until there are rankings
        Server
    };
    const struct
    {
        const char* what;
        std::function<void()> begin;
        // Not only a question: some of these also refresh what they look at, as the game would.
        // The test calls it once for that alone.
        std::function<bool()> isRight;
        Needs needs = Needs::TrustedClock;
    } cases[] = {
        {"the chest", &IdleManager::Start, &IdleManager::IsMaxReward},
        {"another chest", [] { IdleManager::StartTime = "2027-01-04 12:00:00", IdleManager::Claim(); },
         &IdleManager::IsMaxReward},
        {"the chest's films", &IdleManager::RefreshAdsDate,
         [] {
             // The films are used up first, so 3 can only come from a refresh. A date kept from a
             // year ahead would hold that refresh back.
             IdleManager::Films = 0;
             IdleManager::RefreshAdsDate();
             return IdleManager::Films == 3;
         }},
        {"the shop's films", [] {}, [] { return Store().GetShopVideoTimes() == 3; }},
        {"the golden hour", [] { Store().SaveDoubleCoins(); },
         [] { return DoubleCoinManager::IsOver() && Store().GetBattleCoinMultiply() == 1; }, Needs::Nothing},
        {"a name", [] { Store().SavePlayerName("Otto"); }, [] { return Store().CanModifyPlayerName(); }},
        {"the first season", [] { Store().SaveSeasonStartTime(), SeasonManager::CheckNeedInitData(); },
         [] { return SeasonManager::SeasonOpen() && Store().GetDovelBottles() == 40; }, Needs::Server},
        {"no season",
         [this] {
             // Here the season begins by a right clock, and only then does the clock jump a year.
             // If a season seems open there, its data is prepared as the main screen would do it.
             game.SetLocalClock("2027-01-03 12:00:00");
             Store().SaveSeasonStartTime();
             SeasonManager::CheckNeedInitData();
             game.SetLocalClock("2028-01-04 20:00:00");
             if (SeasonManager::SeasonOpen())
                 SeasonManager::CheckNeedInitData();
         },
         [] { return SeasonManager::SeasonOpen() && Store().GetDovelBottles() == 40; }, Needs::Nothing},
    };
    for (const bool hasRankings : {false, true})
        for (const Server server : {Server::ThatDay, Server::Later, Server::Never})
            for (const auto& [what, begin, isRight, needs] : cases) {
                SCOPED_TRACE(testing::Message() << what << (hasRankings ? " after" : " before") << " 2-6, server "
                                                << static_cast<int>(server));
                // Each round starts as a new player. The saved values go first, then the event
                // tells the running game that the player has changed.
                for (const char* key : {"idleStartTimeKey", "idleAdsRefreshDateKey", Saved::DoubleCoins,
                                        Saved::PlayerNameModifiedTime.key, Saved::SeasonStartTime.key,
                                        Saved::SeasonInfo.key, "LastRefreshPoint"})
                    GameEntry::Setting->RemoveSetting(key);
                PlayerRun::OnOtherPlayer.Raise();
                // The build is 6 in both cases, so the chapter alone decides whether the player is
                // past 2-6.
                Store().RestorePlayerChapter(hasRankings ? 2 : 1);
                Store().RestorePlayerBuild(6);
                Store().RestoreDovelBottles(40);
                ValidateManager::ForgetServerTime();

                // The true time is the same evening of 2027. Where the server speaks that day, it
                // does so before anything begins.
                game.SetLocalClock("2028-01-04 20:00:00");
                if (server == Server::ThatDay)
                    game.SetServerClock("2027-01-04 20:00:00");
                game.Wait(1);
                begin();
                // Beginning a season may change the bottles. They are set again here, so that the
                // 40 asked for later shows whether the correction cost the player any.
                Store().RestoreDovelBottles(40);
                // Twelve hours pass on the wrong clock before it is set right, and 2027-01-05
                // 08:00 is twelve hours after the true evening as well.
                game.SleepUntil("2028-01-05 08:00:00");
                game.SetLocalClock("2027-01-05 08:00:00");
                if (server == Server::Later)
                    game.SetServerClock("2027-01-05 08:00:00");
                game.Wait(1);
                // Used up on the first right day, so that the next day has something to give back.
                Store().SaveShopVideoTimes(0);
                isRight(); // the main screen looks, too
                game.SleepUntil("2027-01-06 08:00:00");
                game.Wait(1);
                // Without a server the device's clock is believed only before there are rankings.
                // So a case that needs a trusted clock fails in one combination, past 2-6 with a
                // server that never speaks, while a case that needs the server fails whenever it
                // never speaks.
                const bool isTrusted = server != Server::Never || !hasRankings;
                EXPECT_EQ(isRight(), needs == Needs::Nothing        ? true
                                     : needs == Needs::TrustedClock ? isTrusted
                                                                    : server != Server::Never);
            }
}

TEST_F(MovedClock, HoldsNobodyOnAScreen)
{
    game.Allow("刷新排行失败"); // there is no server
    Store().SaveSeasonStartTime();
    // A year too early, twenty days later and three years later. Each is tried on each form.
    for (const char* now : {"2026-01-04 08:00:00", "2027-01-24 08:00:00", "2030-01-04 08:00:00"})
        for (const auto& [form, name] : {std::pair(UIFormId::SeasonForm, "SeasonForm"),
                                         {UIFormId::ChristmasForm, "ChristmasForm"},
                                         {UIFormId::ChristmasOfferForm, "ChristmasOfferForm"},
                                         {UIFormId::ActivityRankingsForm, "ActivityRankingsForm"}})
        {
            Move(0, "2027-01-04 08:00:00");
            UIExtension::OpenUIForm(form, 1);
            game.Wait(0.5);
            // The clock jumps while the form is open. Its close button must go on working,
            // whatever the form makes of the new time.
            Move(0, now);
            game.Wait(2);
            const std::string close = std::string(name) + "/closeButton";
            game.Tap(close);
            game.Gone(name, 2);
            UIExtension::OpenUIForm(form, 1); // at the wrong time
            // Opened at a time that may not suit it, the form must still show its close button
            // within two seconds, or the player could not leave.
            game.Until(close, 2);
            game.Tap(close);
            game.Gone(name, 2);
        }
}

} // namespace
} // namespace Corvane
