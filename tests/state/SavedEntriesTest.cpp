// The save format: under which key each value stands, and how it is written. A state that was saved once must stay
// readable for ever.

#include "state/EveryEntry.h"
#include "state/StateTest.h"

#include <functional>

namespace Corvane
{
namespace
{

using namespace EveryEntry;

// The same table is gone through twice. The first pass saves an entry and compares it at once; the
// second begins after the last entry was written and a new run has started. An entry that writes
// something else over the key of an earlier one therefore passes the first time and fails the
// second.
TEST_F(StateTest, EveryEntryKeepsItsKeyAndItsForm)
{
    for (const Entry& entry : Entries) {
        entry.save(Store());
        EXPECT_EQ(Stored(entry.key), entry.stored) << entry.key;
    }
    // StartAgain clears the world and opens the database anew, so values that still wait have to
    // be written before it.
    engine::Store::Save(); // some wait for the next one

    StartAgain();
    for (const Entry& entry : Entries) {
        EXPECT_EQ(Stored(entry.key), entry.stored) << entry.key << " in the next run";
        // An entry may come without isKept. The check for that has to stand first, as there would
        // be nothing to call.
        EXPECT_TRUE(!entry.isKept || entry.isKept(Store())) << entry.key;
    }
}

TEST_F(StateTest, StepsOfTheTutorialAreDueOnce)
{
    const struct
    {
        std::function<bool(S&, bool)> isDue;
        const char* key;
    } steps[] = {
        {&S::IsUpgradleGuide, "Setting.Upgradle"},
        {&S::IsUpgradleFoodGuide, "Setting.UpgradleFood"},
        {&S::IsEvolutionGuide, "Setting.UpgradleChapter"},
        {&S::IsDailyTaskAwardGuide, "Setting.DailyTaskAward"},
        {&S::IsCardGuide, "Setting.Card"},
        {&S::IsCardTenGuide, "Setting.CardTen"},
        {&S::IsFundGuide, "Setting.Fund"},
        {&S::IsSeasonGuide, "Setting.Season"},
        {&S::IsDoubleCoinGuide, "Setting.DoubleCoin"},
        {&S::IsRuneGuide, "Setting.Rune"},
        {&S::IsRuneInCardGuide, "Setting.RuneInCard"},
        {&S::IsRuneSlotGuide, "Setting.RuneSlot"},
        {&S::IsHeroGuide, "Setting.Hero"},
        {&S::IsHeroEquipmentGuide, "Setting.HeroEquipment"},
        {&S::IsHeroEquipmentSlotGuide, "Setting.HeroEquipmentSlot"},
        {&S::IsHeroEquipmentListGuide, "Setting.HeroEquipmentList"},
        {&S::IsHeroEquipmentEquipGuide, "Setting.HeroEquipmentEquip"},
        {&S::IsHeroBuyOneGuide, "Setting.HeroBuyOne"},
        {&S::IsHeroOpenListGuide, "Setting.HeroOpenList"},
        {&S::IsHeroOpenEquipGuide, "Setting.HeroOpenEquip"},
        {&S::IsHeroEquipGuide, "Setting.HeroEquip"},
        {&S::IsHeroUpgradeGuide, "Setting.HeroUpgrade"},
        {&S::IsFirstBattleGuide, "Setting.FirstBattle"},
        {&S::IsSkillGuide, "Setting.Skill"},
        {&S::IsSkillTenGuide, "Setting.SkillTen"},
        {&S::IsActivityGuide, "Setting.ActivityTab"},
        {&S::IsBattleHeroGuide, "Setting.BattleHero"},
        {&S::IsBuyCoinGuide, "Setting.BuyCoin"},
        {&S::IsBuyCardGuide, "Setting.BuyCard"},
        {&S::IsChristmasActGuide, "Setting.ChristmasAct"},
        {&S::IsSunGuide, "Setting.Sun"},
        {&S::IsStoryDialog1Guide, "Setting.StoryDialog1"},
        {&S::IsStoryDialog2Guide, "Setting.StoryDialog2"},
        {&S::IsStoryDialog3Guide, "Setting.StoryDialog3"},
        {&S::IsStoryDialog4Guide, "Setting.StoryDialog4"},
        {&S::IsStoryDialog5Guide, "Setting.StoryDialog5"},
        {&S::IsStoryDialog6Guide, "Setting.StoryDialog6"},
        {&S::IsSkipTimelineGuide, "Setting.SkipTimeline"},
        {&S::IsBattleFoodFirstFreeGuide, "Setting.BattleFoodFirstFreeGuide"},
    };
    for (const auto& [isDue, key] : steps) {
        EXPECT_TRUE(isDue(Store(), false)) << key;
        // The answer is false already in the call that passes true, and it stays so when false is
        // passed again. The key then holds "1".
        EXPECT_FALSE(isDue(Store(), true)) << key;
        EXPECT_FALSE(isDue(Store(), false)) << key;
        EXPECT_EQ(Stored(key), "1") << key;
    }
    // The next chapter may offer once more to skip levels.
    Store().RestSkipTimeline();
    // The loop has used this step up, so a true answer here comes from the reset above.
    EXPECT_TRUE(Store().IsSkipTimelineGuide(false));
}

// A record from another version may lack a member or hold an odd one; the rest of it counts.
TEST_F(StateTest, AnOddMemberCostsNobodyAHero)
{
    // BuyCount holds a text where a number is due. It is read as 0 with one warning, while
    // RemainBuyCount behind it still arrives as 4.
    GameEntry::Setting->SetString("heroInfoKey2", R"({"Id":2,"BuyCount":"many","RemainBuyCount":4,"New":1})");
    const auto hero = Store().GetHeroInfo(2);
    ASSERT_TRUE(hero);
    EXPECT_EQ(hero->buyCount, 0);
    EXPECT_EQ(hero->remainBuyCount, 4);
    // Asking empties the list. TearDown expects it empty, so a warning that a test provokes has to
    // be fetched.
    EXPECT_EQ(Warnings().size(), 1u);

    // What is read can be multiplied and added up.
    GameEntry::Setting->SetInt("Setting.PlayerChapter", 2'000'000'000);
    GameEntry::Setting->SetInt("cardBuyCount101", -2'000'000'000);
    GameEntry::Setting->SetString("heroInfoKey2", R"({"Id":2,"BuyCount":2000000000,"RemainBuyCount":4})");
    Store().Init(true);
    EXPECT_LT(Store().GetPlayerBuildingDRID(), 2'147'000'000);
    // Under 100'000'000, twenty such counts still add up within an int, which ends at
    // 2'147'483'647; two of the stored 2'000'000'000 would not.
    EXPECT_GT(Store().GetCardBuyCount(101), -100'000'000);
    EXPECT_LT(Store().GetHeroInfo(2)->buyCount, 100'000'000);

    GameEntry::Setting->SetString("MailListKey", "[{");
    EXPECT_TRUE(Store().GetMailList().empty());
    // The list was last emptied before the huge values were stored, so a count of one also shows
    // that limiting them gives no warning.
    EXPECT_EQ(Warnings().size(), 1u);
}

} // namespace
} // namespace Corvane
