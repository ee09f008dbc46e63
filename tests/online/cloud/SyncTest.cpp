// What happens on the way to the player's copy in the cloud and back.

#include "engine/platform/Reachability.h"
#include "online/cloud/CloudTest.h"
#include "state/KeptRecord.h"

namespace Corvane
{
namespace
{

// A player who has chosen a copy, so that his changes go there.
class SyncTest : public CloudTest
{
protected:
    SyncTest()
    {
        SignIn("ada");
        Store().SaveSyncDataTime();
    }
};

TEST_F(SyncTest, EachChangeGoesByItself)
{
    m_Services.users["ada"] = {{"SettingCoins", 5.0}};
    SetTime("2027-01-05T09:30:00Z");
    Store().RestoreKingLev(7);
    Store().SaveCardBuyCount(12, 3);
    Store().AddHeroInfo({.id = 3});
    Store().SaveLoginRewardClaimed();
    Wait(2);
    EXPECT_EQ(Writes(), Lines({R"({"SettingKingLev":7})", R"({"cardBuyCount12":3})",
                               R"({"heroInfoKey3":"{\"Id\":3,\"Bought\":false,\"Equipped\":false,\"EquipSlotIndex\":0,)"
                               R"(\"BuyCount\":0,\"RemainBuyCount\":0}"})",
                               R"({"SettingLoginRewardClaimed":true})"}));
    EXPECT_EQ(Copy()["SettingCoins"], 5.0);
    EXPECT_EQ(Actions(), Lines(4, "UpAccountDataKey"));
    EXPECT_EQ(Store().GetSyncDataTime(), "2027-01-05 09:30");

    // The largest ones are compressed, and newer than the change that sends them.
    Store().SaveWheelSpinTodayRecord({.spinTotalNum = 1}, true);
    Store().SaveWheelSpinTodayRecord({.spinTotalNum = 2}, false);
    Wait(1);
    EXPECT_EQ(Copy()["wheelSpinTodayRecord"].get<std::string>().find('{'), std::string::npos);
    EXPECT_TRUE(Await(Manager::SyncFromFirebaseToLocal()));
    GoOnInNextRun();
    EXPECT_EQ(Store().GetHeroInfo(3)->id, 3);
}

TEST_F(SyncTest, NothingGoesBeforeTheFirstWholeCopy)
{
    Store().ResetSyncDataTime();
    Store().RestoreKingLev(7);
    Wait(1);
    Store().SaveFirebaseLoginUserId("");
    Store().SaveSyncDataTime();
    Store().RestoreKingLev(8);
    Wait(1);
    EXPECT_EQ(Writes(), Lines());
    EXPECT_EQ(Actions(), Lines());
}

TEST_F(SyncTest, ChangesGoOneAfterTheOther)
{
    EXPECT_TRUE(Await(Manager::PreCheck()));
    m_Services.seconds = 5;
    Store().RestoreKingLev(7);
    Store().RestoreExp(1);
    Store().RestoreExp(2);
    Wait(6);
    EXPECT_EQ(Writes().size(), 1u);
    Wait(11);
    EXPECT_EQ(Writes(), Lines({R"({"SettingExp":1})", R"({"SettingExp":2})"}));
    EXPECT_EQ(Actions(), Lines(3, "UpAccountDataKey"));

    // One that gets no answer makes room after 12 s; who waits too long gives up.
    m_Services.seconds = HostedServices::Never;
    for (int i = 0; i < 12; ++i)
        Store().RestoreExp(i);
    Wait(13);
    EXPECT_EQ(Actions(), Lines({"UpAccountDataKeyOvertime"}));
    Wait(130);
    Lines ends = Actions();
    EXPECT_EQ(std::ranges::count(ends, "UpAccountDataLockFail"), 2);
    EXPECT_EQ(ends.size(), 11u);
    m_Services.seconds = 0;
    Store().RestoreExp(99);
    Wait(1);
    EXPECT_EQ(Copy()["SettingExp"], 99);
}

TEST_F(SyncTest, ALateChangeReachesNoOtherCopy)
{
    EXPECT_TRUE(Await(Manager::PreCheck()));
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
        SignIn("ada");
        Store().SaveSyncDataTime();
        m_Services.seconds = 3;
        Store().RestoreKingLev(7);
        Store().RestoreExp(5); // waits behind it
        Wait(1);
        part();
        Wait(3); // what was on its way arrives where it was sent, and does not speak for the new copy
        EXPECT_EQ(Store().GetSyncDataTime(), "") << name;
        Store().SaveSyncDataTime();
        Wait(10);
        EXPECT_EQ(Writes(), Lines({R"({"SettingKingLev":7})"})) << name;
        EXPECT_FALSE(m_Services.users.contains("bo")) << name;
    }
}

TEST_F(SyncTest, AWholeCopyHoldsTheNewestValues)
{
    KeptRecord<std::vector<QuestDO>> quests(
        [] { return Store().GetQuestDailys(false); },
        [](const auto& all, bool push) { Store().SaveQuestDailys(all, false, push); });
    Copy() = {{"SettingCoins", 5.0}, {"gone", 1}};
    const framework::HoldSaves frame;
    quests.Change([](auto& all) { all.push_back({.id = 9}); }, false);
    EXPECT_TRUE(Await(Manager::SyncFromLocalToFirebase()));
    EXPECT_NE(Copy()["questDailyKey"].get<std::string>().find("\"Id\":9"), std::string::npos);
    EXPECT_FALSE(Copy().contains("gone"));
    EXPECT_EQ(Actions(), Lines({"UpAccountData"}));
}

// Here they read as empty lists, but the good ones in the cloud stay.
TEST_F(SyncTest, DamagedRecordsStayHere)
{
    Copy() = {{"giftRedemptionKey", "[\"CODE\"]"}};
    GameEntry::Setting->SetString("giftRedemptionKey", "[\"CO");
    EXPECT_FALSE(Await(Manager::SyncFromLocalToFirebase()));
    EXPECT_EQ(Warnings().size(), 1u);
    EXPECT_FALSE(Await(Manager::SyncFromLocalToFirebaseByKeys("giftRedemptionKey", "")));
    EXPECT_EQ(Actions(), Lines({"UpAccountDataKeyFail"}));
    EXPECT_EQ(Writes(), Lines());
}

TEST_F(SyncTest, ABadNetworkChangesNothing)
{
    Store().RestoreKingLev(7);
    Wait(1);
    Copy() = {{"SettingKingLev", 9}};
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
        EXPECT_EQ(Actions(), actions) << name;
        EXPECT_EQ(Store().GetSyncDataTime() + std::to_string(Store().GetKingLev()), "7") << name;
        EXPECT_EQ(Copy()["SettingKingLev"], 9) << name;
        engine::Reachability::Set(true);
        m_Services.failure.clear();
        m_Services.seconds = 0;
    }
}

TEST_F(SyncTest, APlayerWithoutCopyKeepsWhatHeHas)
{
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
    Wait(1);
    const Json same = {
        {"SettingKingLev", 12}, {"SettingDiamonds", 1000}, {"SettingEnemyChapter", 1}, {"SettingEnemyBuilding", 5}};
    const auto with = [&same](const char* member, const Json& value) {
        Json copy = same;
        copy[member] = value;
        return copy;
    };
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
        EXPECT_EQ(result.HasDifferences(), differs) << copy;
        EXPECT_EQ(result.ErrorMessage.empty(), success) << copy;
        if (differs) {
            EXPECT_EQ(result.Differences.at("Setting.EnemyBuilding").Local, "5");
            EXPECT_EQ(result.Differences.size(), 4u);
        }
    }
}

} // namespace
} // namespace Corvane
