// What happens on the way to the player's copy in the cloud and back.

#include "engine/platform/Reachability.h"
#include "engine/ui/Touch.h"
#include "online/cloud/CloudTest.h"
#include "state/KeptRecord.h"

namespace Corvane
{
namespace
{

// A player whose copy in the cloud is complete.
class SyncTest : public CloudTest
{
protected:
    // The work is in a function of its own because ASSERT_TRUE returns from where it stands, which
    // a constructor does not allow. A failure there ends HaveCopy, not the test that follows.
    SyncTest() { HaveCopy("ada"); }

    void HaveCopy(const std::string& id)
    {
        SignIn(id);
        ASSERT_TRUE(Await(Manager::SyncFromLocalToFirebase()));
        ASSERT_TRUE(Store().IsCopyComplete());
        // Lets the pause after an upload run out, so that the next change is not held back by this
        // one. What the preparation wrote and logged is then thrown away, and a test sees only its
        // own.
        Wait(Manager::PauseSeconds + 1);
        Writes();
        Actions();
    }
};

TEST_F(SyncTest, WhatIsSavedTogetherGoesTogether)
{
    // Put into the cloud alone. The experience must survive the upload below, which shows that
    // only changed members are sent and merged.
    Copy()["SettingExp"] = 5;
    Copy()["dailyTask"] = "old";
    SetTime("2027-01-05T09:30:00Z");
    {
        const framework::HoldSaves together;
        Store().AddCoins(12.5, false);
        Store().SaveCardBuyCount(12, 3);
        Store().AddHeroInfo({.id = 3});
        Store().SaveLoginRewardClaimed();
        Store().AddBattleCoins(7); // comes with the next battle's end
        Store().CleanDailyTasks();
        GameEntry::Setting->SetInt("BattleBuff.OfSomeNewFeature", 1);
    }
    // Already marked as incomplete before anything is sent, so that a game that ends now still
    // knows that something is missing.
    EXPECT_FALSE(Store().IsCopyComplete());
    Wait(1);
    // A single write for the whole block, compared as text, so the order of the members counts
    // too. Battle coins and the cleaned daily tasks are not in it, while the unknown BattleBuff
    // key is, without its dot.
    EXPECT_EQ(Writes(), Lines({R"({"BattleBuffOfSomeNewFeature":1,"SettingCoins":12.5,"cardBuyCount12":3,)"
                               R"("heroInfoKey3":"{\"Id\":3,\"Bought\":false,\"Equipped\":false,\"EquipSlotIndex\":0,)"
                               R"(\"BuyCount\":0,\"RemainBuyCount\":0}","SettingLoginRewardClaimed":true})"}));
    EXPECT_EQ(Copy()["SettingExp"], 5);
    EXPECT_EQ(Actions(), Lines({"UpAccountDataKey"}));
    EXPECT_EQ(Store().GetSyncDataTime(), "2027-01-05 09:30");
    EXPECT_TRUE(Store().IsCopyComplete());

    // A battle changes something in each frame.
    for (int i = 1; i < 30; ++i) {
        Store().RestoreExp(i);
        Wait(0.1);
    }
    Wait(3);
    // 29 changes over about three seconds may cost three writes at most, yet the last value has to
    // arrive.
    EXPECT_LE(Writes().size(), 3u);
    EXPECT_EQ(Copy()["SettingExp"], 29);

    // The largest ones are compressed, and what is saved no more leaves the copy.
    Store().SaveWheelSpinTodayRecord({.spinTotalNum = 1});
    Store().SaveSeasonBO({.level = 3});
    Wait(3);
    EXPECT_EQ(Copy()["wheelSpinTodayRecord"].get<std::string>().find('{'), std::string::npos);
    EXPECT_TRUE(Copy().contains("seasonBOKey3"));
    // A member leaves the copy only by a null in an update or by a replacement of the whole, so a
    // removal has to be noticed as a change like any other.
    Store().ResetSeasonBO(3);
    engine::Store::Save();
    Wait(3);
    EXPECT_FALSE(Copy().contains("seasonBOKey3"));
}

TEST_F(SyncTest, WhatCouldNotBeSentIsRemembered)
{
    // Each trouble has a way to begin, a way to end and the actions logged in between. All share
    // one course: nothing arrives while it lasts, the copy counts as incomplete, and afterwards
    // everything is made up for.
    const struct
    {
        const char* name;
        std::function<void()> begin, end;
        Lines actions;
    } troubles[] = {
        {"offline", [] { engine::Reachability::Set(false); }, [] { engine::Reachability::Set(true); }, {}},
        {"refused",
         [this] { m_Services.failure = "refused"; },
         [this] { m_Services.failure = ""; },
         {"UpAccountDataKeyFail"}},
        {"silent",
         [this] { m_Services.seconds = HostedServices::Never; },
         [this] { m_Services.seconds = 0; },
         {"UpAccountDataKeyOvertime"}},
        {"killed",
         [this] { m_Services.seconds = HostedServices::Never; },
         [this] {
             // The dead game's waiting work is cleared, as it would otherwise go on in the new
             // run. That run learns only from the store that something is missing, and SendMissing
             // acts on it.
             m_Services.seconds = 0;
             engine::Delay::Clear();
             GoOnInNextRun();
             Manager::SendMissing();
         },
         {}},
    };
    // Rises with each trouble, so that every round has a real change and its value cannot be
    // mistaken for that of an earlier round.
    int level = 0;
    for (const auto& [name, begin, end, actions] : troubles) {
        begin();
        Store().RestoreKingLev(++level);
        // 15 seconds are enough for a silent server to be given up and logged as overtime. The
        // killed game gets only 1, so that it dies while its request is still open and nothing has
        // been logged.
        Wait(name == std::string("killed") ? 1 : 15);
        EXPECT_FALSE(Store().IsCopyComplete()) << name;
        EXPECT_EQ(Writes(), Lines()) << name;
        EXPECT_EQ(Actions(), actions) << name;
        end();
        Wait(Manager::RetrySeconds + 1);
        // The word "all" comes from Replace: after a trouble the whole copy is sent, not just the
        // change that failed.
        EXPECT_EQ(Writes(), Lines({"all"})) << name;
        EXPECT_EQ(Copy()["SettingKingLev"], level) << name;
        EXPECT_TRUE(Store().IsCopyComplete()) << name;
        Actions();
    }
}

// He plays on, and neither changes the other until he has chosen.
TEST_F(SyncTest, AnotherDeviceIsNotOverwritten)
{
    m_Services.isOthers = true;
    engine::Touch::Press(1, {});
    engine::Touch::ReleaseAll(); // a film ends so, before it pays
    Store().RestoreKingLev(7);
    Wait(1);
    // The refusal has emptied the sync time, the same state in which SignIn leaves a player.
    EXPECT_EQ(Store().GetSyncDataTime(), "");
    // The server would take a write again from here on, so it is the game itself that has to hold
    // back.
    m_Services.isOthers = false;
    Store().RestoreKingLev(8);
    Wait(Manager::RetrySeconds * 2);
    Store().SaveFirebaseLoginUserId("");
    Store().SaveSyncDataTime();
    Store().RestoreKingLev(9);
    Wait(Manager::RetrySeconds * 2);
    EXPECT_EQ(Writes(), Lines());
    // Just one failure for three changes: the later two were not even tried. Had they been sent
    // and refused, there would be more lines here.
    EXPECT_EQ(Actions(), Lines({"UpAccountDataKeyFail"}));
}

// The server takes whoever has fetched the copy for its owner, also if it never came.
TEST_F(SyncTest, NobodyGoesOnHalfway)
{
    // Two ways to stop halfway: the copy does not arrive, or it arrives and the given function
    // answers false. GoOnFromCopy fails in both, and later changes must stay here.
    for (const char* failure : {"lost on the way", ""}) {
        m_Services.failure = failure;
        EXPECT_FALSE(Await(Manager::GoOnFromCopy([] { return false; })));
        m_Services.failure.clear();
        Store().RestoreKingLev(Store().GetKingLev() + 1);
        Wait(Manager::RetrySeconds * 2);
        EXPECT_EQ(Writes(), Lines()) << failure;
        // Puts back the sync time that the failed attempt has taken, so that the second round
        // starts from a player whose changes would be sent.
        Store().SaveSyncDataTime();
    }
}

TEST_F(SyncTest, ALateChangeReachesNoOtherCopy)
{
    // Both ways leave "bo" signed in on a device that still has a change for "ada" on its way.
    const std::pair<const char*, std::function<void()>> partings[] = {
        {"a sign-in", [this] { SignIn("bo"); }},
        {"a data reset",
         [this] {
             Store().CleanData();
             Store().Init(false);
             SignIn("bo");
         }},
    };
    for (const auto& [name, part] : partings) {
        // Makes sure that the 7 below is a change in both rounds.
        Store().RestoreKingLev(0);
        HaveCopy("ada");
        // The change leaves within the first second and needs three to arrive. The parting comes
        // in between, and the second wait reaches past the arrival.
        m_Services.seconds = 3;
        Store().RestoreKingLev(7);
        Wait(1);
        part();
        Wait(3); // what was on its way arrives where it was sent, and does not speak for the new copy
        EXPECT_EQ(Store().GetSyncDataTime(), "") << name;
        EXPECT_EQ(Writes(), Lines({R"({"SettingKingLev":7})"})) << name;
        // Asked with contains, since Copy() would itself create an entry for "bo".
        EXPECT_FALSE(m_Services.users.contains("bo")) << name;
        // Back to quick answers, as the next round begins with an upload that must succeed.
        m_Services.seconds = 0;
    }
}

TEST_F(SyncTest, AWholeCopyHoldsTheNewestValues)
{
    KeptRecord<std::vector<QuestDO>> quests([] { return Store().GetQuestDailys(false); },
                                            [](const auto& all) { Store().SaveQuestDailys(all, false); });
    // The copy is replaced and not merged, so "gone", which this device does not know, has to
    // vanish.
    Copy() = {{"SettingCoins", 5.0}, {"gone", 1}};
    // Lives until the end of the test, so the upload runs while saves are still held. The quest
    // changed just before must be in it all the same.
    const framework::HoldSaves frame;
    quests.Change([](auto& all) { all.push_back({.id = 9}); });
    EXPECT_TRUE(Await(Manager::SyncFromLocalToFirebase()));
    EXPECT_NE(Copy()["questDailyKey"].get<std::string>().find("\"Id\":9"), std::string::npos);
    EXPECT_FALSE(Copy().contains("gone"));
    // An upload of the whole copy has a name of its own in the log; one that sends single keys is
    // logged as UpAccountDataKey.
    EXPECT_EQ(Actions(), Lines({"UpAccountData"}));
}

// Here they read as empty lists, but the good ones in the cloud stay.
TEST_F(SyncTest, DamagedRecordsStayHere)
{
    Copy() = {{"giftRedemptionKey", "[\"CODE\"]"}};
    // The text breaks off in the middle. If it were uploaded as the empty list it reads as, the
    // code in the cloud would be lost.
    GameEntry::Setting->SetString("giftRedemptionKey", "[\"CO");
    EXPECT_FALSE(Await(Manager::SyncFromLocalToFirebase()));
    // Both kinds of upload refuse and warn, but only the one by keys logs a failure.
    EXPECT_FALSE(Await(Manager::SyncFromLocalToFirebaseByKeys({"giftRedemptionKey"})));
    EXPECT_EQ(Warnings().size(), 2u);
    EXPECT_EQ(Actions(), Lines({"UpAccountDataKeyFail"}));
    EXPECT_EQ(Writes(), Lines());
}

TEST_F(SyncTest, ABadNetworkChangesNothing)
{
    // This level is sent before the copy is set to 9, so the two sides differ and nothing is left
    // to send. A download that got through would show as 9 here, an upload as 7 there.
    Store().RestoreKingLev(7);
    Wait(1);
    Copy() = {{"SettingKingLev", 9}};
    // Left empty so that an attempt which wrongly counts as a success would give itself away by
    // filling it.
    Store().ResetSyncDataTime();
    Actions();
    const struct
    {
        const char* name;
        std::function<void()> begin;
        Lines actions;
    } troubles[] = {
        {"no network", [] { engine::Reachability::Set(false); }, {}},
        {"refused", [this] { m_Services.failure = "refused"; }, {"UpAccountDataFail"}},
        {"silent", [this] { m_Services.seconds = HostedServices::Never; }, {"UpAccountDataOvertime"}},
    };
    for (const auto& [name, begin, actions] : troubles) {
        begin();
        EXPECT_FALSE(Await(Manager::SyncFromLocalToFirebase())) << name;
        EXPECT_FALSE(Await(Manager::SyncFromFirebaseToLocal())) << name;
        EXPECT_FALSE(Await(Manager::CompareLocalAndFirebaseData()).Success) << name;
        // Three attempts fail, but the log gets one line at most, and it is the upload's.
        EXPECT_EQ(Actions(), actions) << name;
        // The sync time and the level in one text: it is "7" only if the time is still empty and
        // the level unchanged.
        EXPECT_EQ(Store().GetSyncDataTime() + std::to_string(Store().GetKingLev()), "7") << name;
        EXPECT_EQ(Copy()["SettingKingLev"], 9) << name;
        // Undoes every kind of trouble, whichever it was, so that the next one comes alone.
        engine::Reachability::Set(true);
        m_Services.failure.clear();
        m_Services.seconds = 0;
    }
}

TEST_F(SyncTest, APlayerWithoutCopyKeepsWhatHeHas)
{
    // First there is no copy at all, then one that is a bare number. Both fail, but together they
    // leave one logged failure and one warning.
    m_Services.users.clear();
    EXPECT_FALSE(Await(Manager::SyncFromFirebaseToLocal()));
    Copy() = 7; // no copy at all
    EXPECT_FALSE(Await(Manager::SyncFromFirebaseToLocal()));
    EXPECT_EQ(Actions(), Lines({"DownAccountDataFail"}));
    EXPECT_EQ(Warnings().size(), 1u);
    EXPECT_EQ(Store().GetFirebaseLoginUserId(), "ada");
}

TEST_F(SyncTest, TwoCopiesAreComparedByWhatAPlayerKnows)
{
    Store().RestoreKingLev(12);
    Store().RestoreEnemyBuild(5);
    Store().RestoreCoins(1e12); // more than the other values are compared as
    Wait(1);
    EXPECT_TRUE(Await(Manager::CompareLocalAndFirebaseData()).IsOwn);
    // Differs from this device in the coins, 5e12 against 1e12, and in the line it belongs to. It
    // still counts as having no differences, so coins are shown to the player but do not decide.
    const Json same = {{"SettingKingLev", 12},      {"SettingDiamonds", 1000}, {"SettingEnemyChapter", 1},
                       {"SettingEnemyBuilding", 5}, {"SettingCoins", 5e12},    {"copyLineKey", "another device's"}};
    // Changes one member in a fresh copy of same, so that each case below has a single reason for
    // its result.
    const auto with = [&same](const char* member, const Json& value) {
        Json copy = same;
        copy[member] = value;
        return copy;
    };
    // A readable value that differs, such as 1200 diamonds, is a difference; so is "12" as text. A
    // value that cannot be right, such as -1, "many" or 3'000'000'000, fails the whole comparison,
    // and then no cloud data is reported either.
    const struct
    {
        Json copy;
        bool success, hasData, differs;
    } cases[] = {
        {Json::object(), true, false, false}, // nothing to choose from
        {same, true, true, false},
        {with("SettingDiamonds", 1200), true, true, true},
        {with("SettingKingLev", "12"), true, true, true}, // somebody else has written it
        {with("SettingKingLev", -1), false, false, false},
        {with("SettingKingLev", "many"), false, false, false},
        {with("SettingDiamonds", 3'000'000'000), false, false, false},
    };
    for (const auto& [copy, success, hasData, differs] : cases) {
        Copy() = copy;
        const Manager::DataComparisonResult result = Await(Manager::CompareLocalAndFirebaseData());
        EXPECT_EQ(result.Success, success) << copy;
        EXPECT_EQ(result.HasCloudData, hasData) << copy;
        EXPECT_EQ(result.HasDifferences, differs) << copy;
        EXPECT_FALSE(result.IsOwn) << copy;
        // A message is there exactly when the comparison failed.
        EXPECT_EQ(result.ErrorMessage.empty(), success) << copy;
        if (hasData) {
            EXPECT_EQ(result.Pairs.at("Setting.EnemyBuilding").Local, "5");
            // Both sides joined in one text: 1e12 is shown as 1t and 5e12 as 5t.
            EXPECT_EQ(result.Pairs.at("Setting.Coins").Local + result.Pairs.at("Setting.Coins").Cloud, "1t5t");
        }
    }
}

} // namespace
} // namespace Corvane
