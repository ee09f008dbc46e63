// The device's clock is set back and forward, and changes with the place and the season. No day counts twice for it,
// and no screen holds the player.

#include "engine/base/Clock.h"

#include "core/screens/UIExtension.h"
#include "driver/MainScreen.h"
#include "events/holiday/ActivityManager.h"
#include "events/seasons/SeasonQuestManager.h"
#include "events/seasons/SeasonRewardManager.h"
#include "state/SeasonManager.h"

namespace Corvane
{
namespace
{

class MovedClock : public MainScreen
{
protected:
    void Move(int zone, const char* local)
    {
        engine::Clock::SetZoneOffset(zone * 3600);
        game.SetLocalClock(local);
    }
};

TEST_F(MovedClock, BringsNoDayTwice)
{
    Store().SaveSeasonStartTime();
    Store().SaveSeasonQuestBO({.type = "battleOnDays", .totalNum = 20, .processStart = true});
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
        EXPECT_EQ(SeasonQuestManager::GetQuest(0).processNum, days) << move.what;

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
    const auto look = [] { // as the main screen does
        if (SeasonManager::SeasonOpen())
            SeasonManager::CheckNeedInitData();
        return SeasonManager::SeasonOpen();
    };
    EXPECT_TRUE(look());
    Move(2, "2027-02-03 08:10:00");
    EXPECT_TRUE(look());
    Store().AddDovelBottles(30);
    EXPECT_TRUE(SeasonRewardManager::GetFreeReward(0, *game.Find("StartBtn")));
    Move(1, "2027-02-03 07:20:00");
    EXPECT_FALSE(look());
    Move(1, "2027-02-03 08:10:00");
    EXPECT_TRUE(look());
    EXPECT_EQ(Store().GetDovelBottles(), 30);
    EXPECT_FALSE(SeasonRewardManager::GetFreeReward(0, *game.Find("StartBtn")));
}

TEST_F(MovedClock, HoldsNobodyOnAScreen)
{
    game.Allow("刷新排行失败"); // there is no server
    Store().SaveSeasonStartTime();
    for (const char* now : {"2026-01-04 08:00:00", "2027-01-24 08:00:00", "2030-01-04 08:00:00"})
        for (const auto& [form, name] : {std::pair(UIFormId::SeasonForm, "SeasonForm"),
                                         {UIFormId::ChristmasForm, "ChristmasForm"},
                                         {UIFormId::ChristmasOfferForm, "ChristmasOfferForm"},
                                         {UIFormId::ActivityRankingsForm, "ActivityRankingsForm"}})
        {
            Move(0, "2027-01-04 08:00:00");
            UIExtension::OpenUIForm(form, 1);
            game.Wait(0.5);
            Move(0, now);
            game.Wait(2);
            const std::string close = std::string(name) + "/closeButton";
            game.Tap(close);
            game.Gone(name, 2);
            UIExtension::OpenUIForm(form, 1); // at the wrong time
            game.Until(close, 2);
            game.Tap(close);
            game.Gone(name, 2);
        }
}

} // namespace
} // namespace Corvane
