// The week's ranking and the weekly contests, against a server in this process.

#include "collection/PlayerAttributeManager.h"
#include "core/screens/UIExtension.h"
#include "daily/mail/MailManager.h"
#include "daily/mail/MailTemplateManager.h"
#include "driver/Cloud.h"
#include "driver/KilledGame.h"
#include "engine/base/Clock.h"
#include "engine/base/Dates.h"
#include "engine/platform/Store.h"
#include "engine/ui/Button.h"
#include "events/rankings/ActivityRankingsManager.h"
#include "events/rankings/ActivitySettleManager.h"
#include "events/rankings/RankingClaimRewardsForm.h"
#include "events/rankings/RankingManager.h"
#include "rewards/MedalManager.h"
#include "services/GameServer.h"
#include "state/SystemOpenId.h"
#include "state/ValidateManager.h"

#include <filesystem>

namespace Corvane
{
namespace
{

// Lets a driven game report to a server in the same process and checks places, weekly payments,
// contests and medals. Earn and Rival change the two sides of the ranking, and Mails reads back
// what was paid. On each frame the server's clock is set to the game's, so moving the game's clock
// moves both unless a test removes that hook. SetLine makes the server fail or answer with
// rubbish, and most payments are checked by comparing the mails before and after. KilledSettlement
// runs the same settlements under KilledGame, with a server of its own.
class Rankings : public testing::Test
{
protected:
    Rankings()
    {
        // Without this the server would keep its own time, and a week ended with SetLocalClock
        // would still be going on there.
        game.OnFrame = [this] { cloud.SetTime(engine::Clock::UtcNow()); };
        game.Until("StartBtn", 30);
        game.Wait(2);
    }
    ~Rankings() override { std::filesystem::remove_all(folder); }

    static CurrencyManager& Store() { return CurrencyManager::Instance(); }
    // Of one kind, with what is in them: "1000 ".
    static std::string Mails(const std::string& type)
    {
        std::string contents;
        // Only the first page is read. The type is compared first because at(0) throws on a mail
        // without attachments.
        for (const MailData& mail : MailManager::Instance().LoadMailPage(1).Mails)
            if (mail.mailType == type)
                contents += std::to_string(mail.attachmentItems.at(0).count) + " ";
        return contents;
    }

    // Somebody else on another device.
    void Rival(int trophies)
    {
        // The id is fixed, so a second call changes the same rival instead of adding another: 50
        // and then 200 leave one entry with 200.
        const RankingsAPIClient::SubmitLevelRequest rival{
            .userId = "rival", .goldCup = trophies, .userName = "Rival", .kingLv = 9};
        // FAIL returns from the callback only. It marks the test as failed, and the wait below
        // still runs.
        RankingsAPIClient::ForGifts().SubmitLevel([rival] { return rival; }, [](const auto&) {},
                                                  [](const std::string& error) { FAIL() << error; });
        game.Wait(0.2);
    }
    // The wait gives the game time to report the new total and to act on the answer. Some tests
    // call this with a small number, or with 0, mainly to bring about such an exchange.
    void Earn(int trophies)
    {
        Store().AddTrophy(trophies);
        game.Wait(2);
    }

    static std::string NewFolder()
    {
        // mkdtemp replaces the six X in place, hence the writable string. Each fixture gets a
        // folder of its own, so no database is carried from one test to the next.
        std::string name = (std::filesystem::temp_directory_path() / "rankings-XXXXXX").string();
        return mkdtemp(name.data());
    }

    // Members are built in the order of their declaration: the server needs the folder, and the
    // game needs the server's address. Keep these three in this order.
    const std::string folder = NewFolder();
    Cloud cloud{folder};
    Driver game{{.services = cloud.Address(),
                 .open = {static_cast<int>(SystemOpenId::Ranking), static_cast<int>(SystemOpenId::MailFirstLogin),
                          static_cast<int>(SystemOpenId::SignIn)}}};
};

TEST_F(Rankings, TellWhoIsBarred)
{
    Earn(5);
    Rival(3);
    // With 5 trophies against 3 the player stands first, so the entry at 0 is his and not the
    // rival's.
    const std::string id = RankingsAPIClient::ForGifts().Last()->leaderboards.goldCup.at(0).userId;
    // The ban is written to the database in the fixture's folder, the one the running server was
    // given.
    ASSERT_TRUE(server::Ban({.database = "sqlite3://" + folder + "/server.db"}, id));
    game.Allow("isBlacklisted");
    Earn(5);
    game.Wait(60); // until the entries are looked at again
    game.Expect("rangkingsText", "Barred");
}

TEST_F(Rankings, CelebrateWhoOvertakes)
{
    Rival(50);
    // He enters at place 2 with 10 against 50. There is no earlier place to rise from, so nothing
    // is celebrated.
    Earn(10);
    EXPECT_FALSE(game.Find("RankingsGoldCupLevelUpForm")) << "his first place";
    // 10 + 90 = 100 passes the rival's 50, which lifts him from place 2 to 1.
    Earn(90);
    ASSERT_TRUE(game.Find("RankingsGoldCupLevelUpForm"));
    EXPECT_EQ(game.TextOf("oldRankText"), "2");
    // The form starts with the old place, and the new one is read only after a while.
    game.Wait(3);
    EXPECT_EQ(game.TextOf("newRankText"), "1");
    game.Tap("RankingsGoldCupLevelUpForm/closeButton");
    game.Gone("RankingsGoldCupLevelUpForm", 2);

    Rival(200);
    // 101 against 200 puts him back on place 2. A fall opens no form.
    Earn(1);
    EXPECT_FALSE(game.Find("RankingsGoldCupLevelUpForm"));
    game.Tap("rangkings");
    game.Wait(1);
    game.Expect("goldCupRanking", "2");
    game.Expect("goldCupNum", "101");
    game.Expect("goldCupRewardNum", "1000");
}

TEST_F(Rankings, HonourHighKingsInBattle)
{
    // A base of 100 makes the bonus readable as a percentage: 101 is one percent more. The value
    // is asked for anew on each call.
    const auto attack = [] { return PlayerAttributeManager::GetRealValue(CardAttribute::damage, 100); };
    EXPECT_FLOAT_EQ(attack(), 100) << "nobody has told his place yet";
    Rival(50); // a higher king
    Store().AddExp(Store().GetLevelExp(1), true);
    game.Wait(2);
    EXPECT_FLOAT_EQ(attack(), 101) << "the second one of two";
}

TEST_F(Rankings, PayEachWeekOnceByMail)
{
    game.SetLocalClock("2027-01-09 23:00:00"); // a Saturday
    Rival(50);
    Earn(10);
    EXPECT_EQ(Mails(MailEnum::Rankings), "") << "he has just come, and the last one was not his";
    cloud.SetLine("error"); // for a day
    game.SetLocalClock("2027-01-10 00:30:00");
    Earn(5);
    EXPECT_EQ(Mails(MailEnum::Rankings), "");
    cloud.SetLine("sound");
    // The week ended while the server could not be reached. The payment is late, not lost: place 2
    // brings 1000 a day after the end.
    game.SetLocalClock("2027-01-11 01:00:00");
    Earn(5);
    EXPECT_EQ(Mails(MailEnum::Rankings), "1000 ");
    // The same moment now falls on the day before. A local date that goes back must not pay the
    // week again.
    engine::Clock::SetZoneOffset(-11 * 3600); // where it is still Sunday
    Earn(5);
    EXPECT_EQ(Mails(MailEnum::Rankings), "1000 ");
    // What is kept is the day on which the week ended, not 11 January, when the mail came.
    EXPECT_EQ(Store().GetGoldCupReward().goldCupGetDay, "2027-01-10");
}

// The game hears that the week is over only when it tells of its trophies.
TEST_F(Rankings, CarryNoTrophiesIntoTheNextWeek)
{
    game.SetLocalClock("2027-01-09 23:59:00");
    Earn(10);
    game.SetLocalClock("2027-01-10 00:00:10");
    // This is the first report after midnight. The 10 and these 5 both go with the old week, so
    // the new one begins at 0 and the next 3 make 3.
    Earn(5);
    EXPECT_EQ(RankingsAPIClient::GetAPIClient().Last()->userData.goldCup, 0);
    Earn(3);
    EXPECT_EQ(RankingsAPIClient::GetAPIClient().Last()->userData.goldCup, 3);
}

TEST_F(Rankings, CountTrophiesThatWereWonAheadOfTime)
{
    Earn(10);
    cloud.SetLine("error");
    // With the server's time forgotten and the line down, the game has only the device's clock,
    // which is about to be a year ahead.
    ValidateManager::ForgetServerTime(); // another start
    game.SetLocalClock("2028-01-04 20:00:00");
    Earn(5);
    cloud.SetLine("sound");
    game.SetLocalClock("2027-01-05 08:00:00");
    // Nothing is added, but the game reports again. The 5 won under the wrong date are kept: 10 +
    // 5 + 0 = 15.
    Earn(0);
    EXPECT_EQ(RankingsAPIClient::GetAPIClient().Last()->userData.goldCup, 15);
}

TEST_F(Rankings, SettleOnlyWhatCanBeRead)
{
    Earn(1);
    const std::string mails = Mails(MailEnum::Rankings);
    // A date that cannot be parsed and a negative place are both turned away without a mail.
    RankingManager::OpenRewardForm("soon", 3);
    RankingManager::OpenRewardForm("2027-01-24T00:00:00Z", -1);
    EXPECT_EQ(Mails(MailEnum::Rankings), mails);
    // An unreadable day of the last payment leaves it open whether this week was paid, so it is
    // passed over. It does not block for good: a week later place 3 brings its 500.
    Store().SaveGoldCupReward({.goldCupGetDay = "?"});
    RankingManager::OpenRewardForm("2027-01-24T00:00:00Z", 3);
    EXPECT_EQ(Mails(MailEnum::Rankings), mails) << "it may have been paid";
    RankingManager::OpenRewardForm("2027-01-31T00:00:00Z", 3);
    EXPECT_EQ(Mails(MailEnum::Rankings), "500 " + mails);
}

TEST_F(Rankings, CanBePaidByHand)
{
    // An empty record means that no week counts as paid, so the first tap can pay.
    Store().SaveGoldCupReward({});
    const int64_t diamonds = Store().GetDiamonds();
    const RankingClaimRewardsForm::Reward reward{*engine::Dates::ParseIso("2027-01-03T00:00:00Z"), 7, 180};
    // The same reward is shown twice. The second tap must add nothing, so both rounds expect the
    // same total.
    for (int time = 1; time <= 2; ++time) {
        UIExtension::OpenUIForm(UIFormId::RankingClaimRewardsForm, reward);
        game.Until("goldCupRewardButton", 3);
        game.Expect("goldCupRanking", "Last week: place 7");
        game.Tap("goldCupRewardButton");
        game.Wait(1);
        EXPECT_EQ(Store().GetDiamonds(), diamonds + 180) << "once";
    }
}

TEST_F(Rankings, TellHowLongTheWeekStillGoesOn)
{
    // The week ends on Sunday at midnight, and the rest is rounded down. One second into the week
    // leaves 6 days and 23 full hours; two whole days show no hours. In the last hour only limits
    // are named: 45 minutes are "< 1h", 25 are "< 30m" and 9 are "< 10m".
    for (const auto& [now, text] : {std::pair("2027-01-10 00:00:01", "6d23h"), {"2027-01-08 00:00:00", "2d"},
                                    {"2027-01-09 19:00:00", "5h"}, {"2027-01-09 23:15:00", "< 1h"},
                                    {"2027-01-09 23:35:00", "< 30m"}, {"2027-01-09 23:51:00", "< 10m"}}) {
        game.SetLocalClock(now);
        EXPECT_EQ(RankingManager::CalculateGetRewardTime().value_or("-"), text) << now;
    }
}

TEST_F(Rankings, KeepTheClockTrusted)
{
    EXPECT_TRUE(ValidateManager::IsTimeValidated());
    // A jump of the device's clock takes the validation away, and it is there again shortly after
    // the first tap. The second tap is the one that must find the day's gift open.
    game.SetLocalClock("2027-01-04 11:00:00");
    EXPECT_FALSE(ValidateManager::IsTimeValidated());
    game.Tap("siginIn");
    game.Wait(0.2);
    EXPECT_TRUE(ValidateManager::IsTimeValidated());
    game.Tap("siginIn");
    game.Until([this] { return game.Find("DailyBouns"); }, 2, "the day's gift is closed");
}

// --- weekly contests ------------------------------------------------------------------------------------------------

TEST_F(Rankings, FollowContestsThroughTheirWeeks)
{
    // Four contests take turns by the week, so a number returns after 28 days: 17 May and 14 June
    // both give 1.
    for (const auto& [week, id] : {std::pair("2026-05-17", 1), {"2026-05-31", 3}, {"2026-06-07", 4}, {"2026-06-14", 1},
                                   {"2026-06-21", 2}, {"2026-07-05", 4}, {"2026-07-12", 1}})
        EXPECT_EQ(ActivityRankingsManager::GetCurrentActivityId(week), id) << week;
    // A contest changes on Sunday at noon, unlike the trophies' week, which ends at midnight. One
    // minute before noon still belongs to the week of 3 January.
    for (const auto& [now, week] : {std::pair("2027-01-10 11:59:00", "2027-01-03"), {"2027-01-10 12:00:00", "2027-01-10"},
                                    {"2027-01-16 23:00:00", "2027-01-10"}}) {
        game.SetLocalClock(now);
        EXPECT_EQ(ActivityRankingsManager::GetCurrentActivityStartDate(), week) << now;
    }
    // The places are the edges of each group. 0 stands for no place and gets the same medal as 51.
    for (const auto& [rank, type] : {std::pair(0, 5), {1, 1}, {3, 2}, {10, 3}, {50, 4}, {51, 5}})
        EXPECT_EQ(MedalManager::GetMedalTypeByRank(rank), type) << rank;
}

TEST_F(Rankings, SettleContestsByTheRealBoardOnly)
{
    const auto check = [this] {
        ActivitySettleManager::CheckAndSettle();
        game.Wait(0.3);
        return Mails(MailEnum::ActivityRankReward);
    };
    game.Allow("刷新排行失败");
    EXPECT_EQ(check(), "") << "he has no account";
    Store().SaveFirebaseLoginUserId("somebody");
    cloud.SetLine("garbage");
    EXPECT_EQ(check(), "");
    cloud.SetLine("sound");
    // He had no place in the weeks of 20 and 27 December, and knew of no contests then.
    EXPECT_EQ(check(), "");
    EXPECT_EQ(check(), "");
    engine::Clock::SetZoneOffset(13 * 3600); // a week ends here while it still goes on at the server
    // At 13 hours ahead this is 23:30 on Saturday in UTC, so the server's week is not over. An
    // hour later it is 00:30 on Sunday there, and the contest is settled.
    game.SetLocalClock("2027-01-10 12:30:00");
    Earn(1); // the server tells its time
    EXPECT_EQ(check(), "");
    game.SetLocalClock("2027-01-10 13:30:00");
    EXPECT_EQ(check(), "25 ");

    UIExtension::OpenUIForm(UIFormId::MailDetailForm, MailManager::Instance().LoadMailPage(1).Mails.at(0).id);
    game.Until("claimButton", 3);
    game.Expect("MailDetailForm/Frame/Ribbon/Title", "Sky city: not placed this time");
    game.Expect("rewardNum", "1");
}

TEST_F(Rankings, ShowExamplesWhileNobodyAnswers)
{
    game.Allow("刷新排行失败");
    // The form is opened anew for each state of the server, so that it asks again and shows
    // nothing left from the last answer.
    const auto open = [this] {
        UIExtension::OpenUIForm(UIFormId::ActivityRankingsForm);
        game.Until("ActivityRankingsForm/closeButton", 3);
        game.Wait(1);
    };
    cloud.SetLine("error");
    open();

    game.Expect("exampleHint/Words", "Nobody answers. These are only examples.");
    game.Tap("ActivityRankingsForm/closeButton");
    game.Gone("ActivityRankingsForm", 2);
    cloud.SetLine("sound");
    open();
    EXPECT_FALSE(game.Find("exampleHint"));

    game.Expect("rankingListView/Empty", "Nobody stands here yet. Be the first!");
    game.Tap("ActivityRankingsForm/closeButton");
    game.Gone("ActivityRankingsForm", 2);
    game.SetLocalClock("2027-01-10 09:00:00"); // the next contest begins at noon
    open();
    game.Expect("rankingListView/Empty", "Nobody took part");
}

// The server's time goes on as ever.
TEST_F(Rankings, PayNothingForAClockThatWasMoved)
{
    // From here on SetLocalClock moves the device only, which is what sets this test apart from
    // the others.
    game.OnFrame = nullptr;
    Store().SaveFirebaseLoginUserId("somebody");
    const auto mails = [this] {
        // The report comes first, since it covers the trophies' week and brings the server's time.
        // The two calls after it give both past contests a chance to pay.
        Earn(5);
        for (int contest = 1; contest <= 2; ++contest) {
            ActivitySettleManager::CheckAndSettle();
            game.Wait(0.3);
        }
        return Mails(MailEnum::Rankings) + "and " + Mails(MailEnum::ActivityRankReward);
    };
    const std::string before = mails();
    EXPECT_EQ(before, "and ");
    // The clock goes a week ahead, over several weeks at once, back into the old year and then to
    // January again. The mails are compared after each jump, so a payment is pinned to the jump
    // that caused it.
    for (const char* now : {"2027-01-11 12:00:00", "2027-02-11 12:00:00", "2026-12-28 12:00:00", "2027-01-04 12:00:00"})
    {
        game.SetLocalClock(now);
        EXPECT_EQ(mails(), before) << now;
    }
}

TEST_F(Rankings, CountMedals)
{
    MedalManager::ObtainMedal(31, 1);
    MedalManager::ObtainMedal(31, 1);
    MedalManager::ObtainMedal(99, 1);
    // A medal won twice counts twice: 2 of one kind and 1 of the other make 3.
    EXPECT_EQ(MedalManager::GetOwnedCount(31), 2);
    EXPECT_EQ(MedalManager::GetTotalMedalCount(), 3);
    EXPECT_FLOAT_EQ(MedalManager::GetTotalAtkBonus(), 4);
}

// The week's trophies and two contests are over, and all that they bring is taken.
class KilledSettlement : public KilledGame
{
protected:
    KilledSettlement() { options.open = {static_cast<int>(SystemOpenId::MailFirstLogin)}; }

    void Prepare(Driver& game) override
    {
        // With a first week on record, the contests of 20 and 27 December are both due. Without it
        // the game would know of no contests then and would pay nothing.
        engine::Store::Settings().Set("ActivitySettleData", std::string(R"({"firstWeek":"2026-12-20"})"));
        Store().SaveFirebaseLoginUserId("somebody");
        game.Frames(1);
    }

    void TakeAll(Driver& game) override
    {
        // The server lives only as long as this call, so the game is given its address before
        // anything is asked of it.
        const Cloud cloud(data + "/cloud");
        services::GameServer::SetAddress(cloud.Address());
        RankingManager::OpenRewardForm("2027-01-03T00:00:00Z", 3);
        for (int contest = 1; contest <= 2; ++contest) {
            ActivitySettleManager::CheckAndSettle();
            game.Wait(0.3);
        }
        MailManager::Instance().ClaimAllMails(*game.Find("StartBtn"));
    }

    std::string Belongings() override
    {
        // Mails are counted after they were claimed, so claiming must not remove them. A
        // settlement that ran twice would show here as a further mail, even if its reward was not
        // taken.
        return fmt::format("{} diamonds, {} medals, {} mails", Store().GetDiamonds(),
                           MedalManager::GetTotalMedalCount(), MailManager::Instance().GetActiveMailCount());
    }
};

TEST_F(KilledSettlement, IsPaidOnceWheneverItWasKilled)
{
    ExpectEverythingOnceWheneverKilled("1600 diamonds, 2 medals, 4 mails");
}

} // namespace
} // namespace Corvane
