// The gifts of the week and the boxes of the month: which day can be taken when, and what it gives.

#include "core/screens/UIExtension.h"
#include "daily/signin/DailyBonusManager.h"
#include "driver/MainScreen.h"
#include "engine/base/EnumNames.h"

#include <fmt/format.h>

namespace Corvane
{
namespace
{

class SignIn : public MainScreen
{
protected:
    SignIn() { Store().RestorePlayerBuild(2); } // where the gifts begin

    // What flies from a day or box, or "-" when it can't be taken.
    std::string Take(bool (*sign)(int), int day)
    {
        // Collects what the event reports while the day is being signed, one entry for each gift.
        // The seventh day reports three times, which becomes "8 SkillUi, 3 KeyUi, 1 Card7Ui".
        std::string given;
        const auto listening = DailyBonusManager::OnSignInSuccess.Subscribe([&](int, int, FlyType icon, int amount) {
            given += fmt::format("{}{} {}", given.empty() ? "" : ", ", amount, engine::EnumNames::Of(icon));
        });
        return sign(day) ? given : "-";
    }
    std::string Take(int day) { return Take(&DailyBonusManager::SignThe7Days, day); }
    std::string TakeBox(int day) { return Take(&DailyBonusManager::SignThe30Days, day); }

    // The time begins with a space because it is simply put behind the date.
    void ComeOn(const std::string& date, const char* time = " 08:00:00")
    {
        game.SetLocalClock(date + time);
        DailyBonusManager::refreshSignData();
    }
    static bool IsDue(const char* box) { return Store().GetDailyBonus30Days().at(box).showSign; }
};

TEST_F(SignIn, GivesADayForEachDateInItsOrder)
{
    // Each row builds on those before it. A date gives one day at most, and a missed date delays
    // the next day instead of skipping it: after day 2 on the 5th, day 3 comes on the 7th. After
    // day 7 the week starts over, but not on the same date.
    const struct
    {
        const char* date;
        int day;
        const char* gifts;
    } Visits[] = {
        {"2027-01-04", 2, "-"}, // not before the first
        {"2027-01-04", 1, "50 DiamondsUi"},
        {"2027-01-04", 1, "-"},
        {"2027-01-04", 2, "-"},
        {"2027-01-05", 2, "4 SkillUi"},
        {"2027-01-07", 3, "1 Card3Ui"}, // one date was missed
        {"2027-01-08", 4, "2 KeyUi"},
        {"2027-01-09", 5, "81 CoinUi"},
        {"2027-01-10", 6, "2 AdsCardUi"},
        {"2027-01-11", 7, "8 SkillUi, 3 KeyUi, 1 Card7Ui"},
        {"2027-01-11", 1, "-"},
        {"2027-01-12", 1, "50 DiamondsUi"}, // the second week has no cards
        {"2027-01-13", 2, "4 SkillUi"},
        {"2027-01-14", 3, "100 DiamondsUi"},
    };
    const int64_t diamonds = Store().GetDiamonds();
    for (const auto& visit : Visits) {
        ComeOn(visit.date);
        EXPECT_EQ(Take(visit.day), visit.gifts) << visit.date << ", day " << visit.day;
    }
    // Two first days and the third day of the second week: 50 + 50 + 100.
    EXPECT_EQ(Store().GetDiamonds(), diamonds + 200);
    EXPECT_EQ(Store().GetCardBuyCount(303), 1);
    EXPECT_EQ(Store().GetCardBuyCount(252), 1);
    // Days signed go on counting across weeks, 7 + 3, while the day to take goes back to 1.
    EXPECT_EQ(DailyBonusManager::SignedDays, 10);
}

TEST_F(SignIn, LightsItsBadgeUntilTheDayIsTaken)
{
    ComeOn("2027-01-04", " 23:59:50");
    EXPECT_TRUE(DailyBonusManager::GetRedPointStatus());
    Take(1);
    EXPECT_FALSE(DailyBonusManager::GetRedPointStatus());
    // The clock moves without refreshSignData, so signing has to notice the new date by itself.
    game.SetLocalClock("2027-01-05 00:00:05");
    EXPECT_EQ(Take(2), "4 SkillUi") << "a screen that was open at midnight";
    ComeOn("2027-01-06");
    EXPECT_TRUE(DailyBonusManager::GetRedPointStatus());
    // The third day is still there to take, but below building 2 it lights nothing.
    Store().RestorePlayerBuild(1);
    EXPECT_FALSE(DailyBonusManager::GetRedPointStatus()) << "gifts are not open yet";
}

TEST_F(SignIn, OpensBoxesByTheSignedDaysOfTheMonth)
{
    DailyBonusManager::SignedDays = 9;
    ComeOn("2027-01-04");
    // Nine days are signed, and the box opens only with the tenth, which today's gift adds.
    EXPECT_EQ(TakeBox(10), "-");
    Take(1);
    EXPECT_EQ(TakeBox(10), "100 DiamondsUi, 8 SkillUi, 3 AdsCardUi");
    EXPECT_EQ(TakeBox(10), "-");

    // More days than the month has boxes for, so every box left is open, and two can be taken on
    // one date.
    DailyBonusManager::SignedDays = 33;
    ComeOn("2027-01-05");
    EXPECT_TRUE(IsDue("15"));
    EXPECT_EQ(TakeBox(15), "150 DiamondsUi, 12 SkillUi, 3 KeyUi") << "several on one date";
    EXPECT_EQ(TakeBox(30), "500 DiamondsUi, 24 SkillUi, 5 KeyUi");
    // Taking the last box doesn't end the month at once: box 20 can still be had today.
    EXPECT_TRUE(IsDue("20"));

    // The last box ends the month, for those that were left too.
    ComeOn("2027-01-06");
    // The count starts from zero, and the days above 30 aren't carried over.
    EXPECT_EQ(DailyBonusManager::SignedDays, 0);
    EXPECT_EQ(TakeBox(20), "-");
    EXPECT_FALSE(IsDue("10"));
}

TEST_F(SignIn, BeginsAnewWithAnotherPlayer)
{
    ComeOn("2027-01-04");
    Take(1);
    // The date stays the same, so the first day can be taken again only if nothing of the former
    // player is remembered.
    Store().CleanData();
    Store().RestorePlayerBuild(2);
    DailyBonusManager::refreshSignData();
    EXPECT_EQ(Take(1), "50 DiamondsUi");
}

TEST_F(SignIn, ShowsWhatCanBeTakenAndWhatWas)
{
    // Day 1 makes it fifteen, which lights box 15 while the screen is open.
    DailyBonusManager::SignedDays = 14;
    UIExtension::OpenUIForm(UIFormId::DailyBouns);
    game.Until("Day1", 5);
    const auto sees = [this](const char* name) { return game.Find(name) != nullptr; };
    // Not its turn yet, so the tap changes nothing, and day 1 stays marked as the one to take.
    game.Tap("Day2");
    EXPECT_FALSE(sees("Day2/completed"));
    EXPECT_TRUE(sees("Day1/unCompleted"));
    game.Tap("Day1");
    EXPECT_TRUE(sees("Day1/completed"));
    EXPECT_FALSE(sees("Day2/unCompleted"));
    EXPECT_TRUE(sees("Box15/unCompleted")) << "the fifteenth day";

    game.Tap("Box15/awardButton");
    EXPECT_TRUE(sees("Box15/completed"));
    // Box 10 is open as well. Taking it must not bring back the mark on box 15.
    game.Tap("Box10/awardButton");
    EXPECT_FALSE(sees("Box15/unCompleted")) << "it was taken";

    // Bubbles tell what is in the others, one at a time, and each for its own time.
    game.Tap("Box20/awardButton");
    EXPECT_TRUE(sees("Box20/bubble"));
    game.Tap("Box30/awardButton");
    EXPECT_FALSE(sees("Box20/bubble"));
    game.Wait(1);
    // A second tap closes the bubble before its time is over.
    game.Tap("Box30/awardButton");
    EXPECT_FALSE(sees("Box30/bubble"));
    game.Tap("Box30/awardButton");
    game.Wait(1);
    // Two seconds after the first bubble of this box and one after the second: the time of the
    // closed one must not end the new one. That one is gone after 1.7 seconds.
    EXPECT_TRUE(sees("Box30/bubble"));
    game.Wait(0.7);
    EXPECT_FALSE(sees("Box30/bubble"));
}

} // namespace
} // namespace Corvane
