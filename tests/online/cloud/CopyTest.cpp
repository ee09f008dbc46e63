// What the player's copy in the cloud holds, and what another device makes of it.

#include "driver/Damage.h"
#include "driver/LongRun.h"
#include "online/cloud/CloudTest.h"
#include "online/cloud/ServerDataManager.h"
#include "state/EveryEntry.h"
#include "state/ValidateManager.h"

#include <fstream>
#include <regex>
#include <sstream>

namespace Corvane
{
namespace
{

using EveryEntry::Entries;
using EveryEntry::Stored;

// All keys of the state, as they stand in its description.
std::vector<std::string> KeysLike(const char* pattern)
{
    // Both the text and the regex need names here, since the iterator below only refers to them
    // and they must live as long as it does.
    std::stringstream text;
    text << std::ifstream(SAVED_ENTRIES).rdbuf();
    const std::string entries = text.str();
    const std::regex form(pattern);
    std::vector<std::string> keys;
    // What is collected is the first group, so a pattern must have one: the part in brackets is
    // the key, the rest only finds the place.
    for (std::sregex_iterator match(entries.begin(), entries.end(), form), end; match != end; ++match)
        keys.push_back((*match)[1]);
    return keys;
}

TEST_F(CloudTest, EveryKeyFindsItsWayBack)
{
    // Takes whatever stands between an opening brace with a quote and the next quote:
    // {"Setting.Coins" gives Setting.Coins.
    std::vector<std::string> keys = KeysLike(R"re(\{"([A-Za-z0-9_.]+)")re");
    std::ranges::transform(SavedValues::All(), std::back_inserter(keys), EveryEntry::KeyOf);
    // Guards against a test of nothing, should the description be missing or its form no longer
    // fit the pattern.
    ASSERT_GT(keys.size(), 150u);
    for (const std::string& key : keys) {
        // A name in the copy has no dot, so the way back has to find out where the dot was. A new
        // key whose prefix RestorePrefixDot does not restore fails here.
        const std::string name = ServerDataManager::RemovePrefixDot(key);
        EXPECT_EQ(name.find('.'), name.npos) << key;
        EXPECT_EQ(ServerDataManager::RestorePrefixDot(name), key);
    }
    // Two fixed pairs, one for each direction. The loop above would also pass if both functions
    // left a key without a dot as it is; these show that a dot really goes and comes back.
    EXPECT_EQ(ServerDataManager::RemovePrefixDot("Setting.EnemyBattleIn10200"), "SettingEnemyBattleIn10200");
    EXPECT_EQ(ServerDataManager::RestorePrefixDot("BossRushKyes"), "BossRush.Kyes");
}

TEST_F(CloudTest, AnotherDeviceGetsTheWholePlayer)
{
    SetTime("2027-01-04T08:00:00Z");
    ValidateManager::SetServerTime("2027-01-04T08:00:00Z"); // the week's trophies count by a trusted clock
    Store().RestoreEnemyBattleIn(20100, 20101);             // who is in this chapter has fought at its first stage
    Store().RestoreEnemyBattleFail(20100, 20101);
    for (const EveryEntry::Entry& entry : Entries)
        entry.save(Store());
    // A narrower pattern than in the test above: only int entries whose declared name ends in
    // Guide. They are set by key, as they need no entry of their own in the table.
    const std::vector<std::string> steps = KeysLike(R"re(<int> \w+Guide\{"([A-Za-z0-9_.]+)")re");
    for (const std::string& step : steps)
        GameEntry::Setting->SetInt(step, 1);
    SignIn("u");
    ASSERT_TRUE(Await(Manager::SyncFromLocalToFirebase()));
    // Taken by value, because it is compared at the end with a copy that has been overwritten by
    // then.
    const Json copy = Copy();
    EXPECT_EQ(engine::JsonText(copy["SettingCoins"]), "12.5");
    EXPECT_EQ(copy["heroInfoKey2"]["Id"], 2);

    // From here the old values exist only in the cloud, so whatever is found later came from the
    // copy.
    BeginOnAnotherDevice();
    Store().Init(true);
    SignIn("u");
    ASSERT_TRUE(Await(Manager::SyncFromFirebaseToLocal()));
    Store().AddDiamonds(77777, true); // a screen that is still open knows the former player
    engine::Store::Save();

    GoOnInNextRun();
    SetTime("2027-01-04T08:00:00Z");
    const auto stays = [](const std::string& key) {
        return std::ranges::find(Saved::Staying, key) != std::end(Saved::Staying);
    };
    // An entry that came back with its stored text must also pass its own isKept check, if it has
    // one. One that did not come back is accepted only if its key is listed in Saved::Staying, so
    // a new entry must either travel with the copy or be put on that list.
    for (const EveryEntry::Entry& entry : Entries)
        if (Stored(entry.key) == entry.stored)
            EXPECT_TRUE(!entry.isKept || entry.isKept(Store())) << entry.key;
        else
            EXPECT_TRUE(stays(entry.key)) << entry.key << " is lost: " << Stored(entry.key);
    for (const std::string& step : steps)
        EXPECT_EQ(Stored(step), "1") << step;
    // The round trip closes here: the second device uploads what it restored, and that must equal
    // what the first one sent.
    ASSERT_TRUE(Await(Manager::SyncFromLocalToFirebase()));
    Copy()["copyLineKey"] = copy["copyLineKey"]; // it is another device's by now
    // The diff is a list of the changes that lead from one to the other, so an empty array means
    // that nothing was lost, added or altered.
    EXPECT_EQ(Json::diff(copy, Copy()), Json::array());
}

// Copies come from many versions of the game.
TEST_F(CloudTest, ACopyIsReadAsFarAsItCanBe)
{
    // Used twice below, once as an object and once as text inside the copy. Both must end as this
    // same text in the store, so the order of its members matters.
    const std::string hero =
        R"({"Id":3,"Bought":true,"Equipped":false,"EquipSlotIndex":-1,"BuyCount":4,"RemainBuyCount":1})";
    // Each case is a copy with one member, the key to look at afterwards and the text expected
    // there; a null stored stands for the hero above. For example 2.5 becomes 2 and "31" becomes
    // 31 for Setting.Exp, while 3'000'000'000, more than a 32-bit int holds, leaves nothing and
    // warns.
    const struct
    {
        Json copy;
        const char *key, *stored;
        bool warns = false;
    } cases[] = {
        {{{"SettingCoins", 1234.5}}, "Setting.Coins", "'1234.5'"},
        {{{"SettingCoins", 7}}, "Setting.Coins", "'7'"},
        {{{"SettingExp", 2.5}}, "Setting.Exp", "2"},
        {{{"SettingExp", "31"}}, "Setting.Exp", "31"},
        {{{"SettingExp", "many"}}, "Setting.Exp", "nothing", true},
        {{{"SettingExp", 3'000'000'000}}, "Setting.Exp", "nothing", true},
        {{{"heroInfoKey3", engine::ParseJson(hero)}}, "heroInfoKey3", nullptr},
        {{{"heroInfoKey3", hero}}, "heroInfoKey3", nullptr},
        {{{"dailyTask", "no such text"}}, "dailyTask", "'[]'"},
        {{{"questDailyKey", "[{"}}, "questDailyKey", "'[]'", true},
        {{{"cardBuyCount12", 3.5}}, "cardBuyCount12", "nothing", true},
        {{{"cardBuyCountMany", 3}}, "cardBuyCountMany", "nothing", true},
        {{{"SettingEnemyBattleFail10200", 10203}}, "Setting.EnemyBattleFail10200", "10203"},
        {{{"SettingRankingTrophy202701", 5}}, "Setting.RankingTrophy202701", "nothing"}, // last week's
        {{{"mailFirstLoginSendKey", true}}, "mailFirstLoginSendKey", "1"},
        {{{"fundActivateKey", false}}, "fundActivateKey", "nothing"},
        {{{"rUuidKey", ""}}, "rUuidKey", "nothing"},
        {{{"ShopBattleCoinMultiply2", 1}}, "Shop.BattleCoinMultiply2", "1"},
        {{{"ShopBattleCoinMultiply2", 0}}, "Shop.BattleCoinMultiply2", "1"}, // what this device has is not taken away
        {{{"PlayerNameKey", "Ada"}}, "PlayerNameModifiedTimeKey", "'01/04/2027 08:00:01'"},
        {{{"whatANewerGameSaves", 1}}, "whatANewerGameSaves", "1"},
        {{{"giftAttemptsKey", R"({"GIFT42":"id"})"}}, "giftAttemptsKey", R"('{"GIFT42":"id"}')"}, // still unanswered
        {{{"firebaseUserIdKey", "somebody"}}, "firebaseUserIdKey", "nothing"},
    };
    // The cases run on one store, so their order counts. The 31 of one case is gone when the next
    // brings "many", but Shop.BattleCoinMultiply2 keeps the 1 of the case before it when a 0
    // comes.
    for (const auto& [copy, key, stored, warns] : cases) {
        const framework::HoldSaves together;
        ASSERT_TRUE(ServerDataManager::RestoreAllDataFromFirebase(engine::JsonText(copy)));
        EXPECT_EQ(Stored(key), stored ? stored : "'" + hero + "'") << copy;
        // Compared in both directions: a value that is bent into shape must stay quiet, and one
        // that is dropped as unreadable must be reported. Calling it for each case also keeps a
        // warning from counting for the next one.
        EXPECT_EQ(!Warnings().empty(), warns) << copy;
    }
}

TEST_F(CloudTest, WhatIsNoCopyChangesNothing)
{
    Store().RestoreExp(5);
    // Here null, [] and 7 are proper JSON but not objects, and { breaks off. Each must be refused
    // before the first value is touched, which the experience of 5 shows.
    for (const char* copy : {"", "null", "[]", "7", "{"}) {
        EXPECT_FALSE(ServerDataManager::RestoreAllDataFromFirebase(copy)) << copy;
        EXPECT_EQ(Warnings().size(), 1u) << copy;
        EXPECT_EQ(Stored("Setting.Exp"), "5") << copy;
    }
}

// Some hundred; for a long run DAMAGED_ANSWERS tells how many, and DAMAGED_SEED which.
TEST_F(CloudTest, ADamagedCopyIsTakenAsFarAsItIsOneOrNotAtAll)
{
    for (const EveryEntry::Entry& entry : Entries)
        entry.save(Store());
    const std::optional<std::string> whole = ServerDataManager::GetAllDataAsJson();
    ASSERT_TRUE(whole);
    // The same seed gives the same sequence of numbers, so a failure can be repeated with the same
    // seed and count.
    std::mt19937 chance(static_cast<unsigned>(LongRun("DAMAGED_SEED", 3)));
    int taken = 0;
    const int count = LongRun("DAMAGED_ANSWERS", 400);
    for (int i = 0; i < count; ++i) {
        // Damage starts from the whole copy each time and does not pile up. The store is not
        // reset, though, so each round restores over what the former ones left.
        std::string copy = *whole;
        Damage(copy, chance);
        taken += ServerDataManager::RestoreAllDataFromFirebase(copy);
        // Whatever was taken over must still make a copy that can be sent; a record restored in a
        // broken state would show here.
        EXPECT_TRUE(ServerDataManager::GetAllDataAsJson()) << copy;
        Warnings();
    }
    // With the usual 400, more than 40 and fewer than 400 have to be accepted. Otherwise the
    // damage would be so heavy that hardly any restoring is tried, or so light that refusing is
    // not.
    EXPECT_GT(taken, count / 10);
    EXPECT_LT(taken, count);
}

} // namespace
} // namespace Corvane
