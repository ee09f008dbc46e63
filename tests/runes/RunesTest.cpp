// The tree of runes: what opens, what it costs, and what it is worth.

#include "driver/MainScreen.h"
#include "runes/RuneAttributeManager.h"
#include "runes/RuneShop.h"
#include "runes/RuneUpgradeManager.h"

namespace Corvane
{
namespace
{

using enum CardAttribute;

// Tests the rules of the rune tree without its screens. Levels come from real upgrades or from
// Given, and the tests then compare bottles, diamonds, open runes and the total worth of an
// attribute. Runes that raise the same attribute work together in one total, which has to follow
// each change of level.
class Runes : public MainScreen
{
protected:
    Runes() { game.Allow("AttributeChangingForm"); }

    static bool IsOpen(int id) { return RuneShop::GetRuneBO(id)->IsOpen; }
    static float Worth(CardAttribute attribute) { return RuneAttributeManager::GetBoostsByRune().at(attribute); }
    // Behind the game's back
    void Given(std::initializer_list<std::pair<int, int>> levels)
    {
        // Saving alone does not pass through the upgrade rules. Init afterwards lets the game take
        // up the new levels.
        for (const auto& [id, level] : levels)
            Store().SaveRuneLevel(id, level);
        Store().Init(true);
    }
};

TEST_F(Runes, AFullRuneOpensOthers)
{
    for (const auto& [id, rune] : RuneShop::GetAllRuneBOs())
        EXPECT_EQ(rune.IsOpen, id == 1) << id;
    EXPECT_FALSE(RuneUpgradeManager::UpgradeRuneById(1)); // no bottles
    Store().AddRedBottles(6, false);
    for (int level = 1; level <= 5; ++level)
        EXPECT_TRUE(RuneUpgradeManager::UpgradeRuneById(1));
    EXPECT_FALSE(RuneUpgradeManager::UpgradeRuneById(1)); // it is full
    EXPECT_FALSE(RuneUpgradeManager::UpgradeRuneById(99));
    EXPECT_EQ(Store().GetRedBottles(), 1);
    // Five levels of 5 percent each.
    EXPECT_EQ(Worth(damage), 1.25f);
    EXPECT_TRUE(IsOpen(2) && IsOpen(3));
    EXPECT_FALSE(IsOpen(4));
}

TEST_F(Runes, FactorsChancesAndSwitchesAddUpInTheirWays)
{
    // Without runes a factor is 1, so three of them add up to 3, while chances and switches begin
    // at 0.
    EXPECT_EQ(Worth(damage) + Worth(criticalDamage) + Worth(adBoost), 3);
    EXPECT_EQ(Worth(criticalChance) + Worth(timelineSkip), 0);
    Given({{1, 2}, {11, 3}, {8, 2}, {33, 1}}); // nobody looks at the tree before the totals
    // Two runes raise the damage, and their factors multiply: 1.1 * 1.15 = 1.265, where adding
    // would give 1.25.
    EXPECT_FLOAT_EQ(Worth(damage), 1.1f * 1.15f);
    EXPECT_NEAR(Worth(blockChance), 0.02f, 1e-6);
    EXPECT_EQ(Worth(timelineSkip), 1);
}

TEST_F(Runes, AResetGivesBackTheBottles)
{
    Given({{1, 3}, {2, 1}});
    int resets = 0;
    const auto listen = RuneUpgradeManager::OnRuneResetSuccess.Subscribe([&resets](int) { ++resets; });
    RuneUpgradeManager::ResetSetting();
    // Each level gives back one bottle, 3 + 1 = 4.
    EXPECT_EQ(Store().GetRedBottles(), 4);
    EXPECT_EQ(Store().GetDiamonds(), 970);
    EXPECT_EQ(Worth(damage) * Worth(health), 1);
    RuneUpgradeManager::ResetSetting(); // for nothing
    EXPECT_EQ(Store().GetRedBottles(), 4);
    // A reset costs 30 diamonds even if no rune has a level.
    EXPECT_EQ(Store().GetDiamonds(), 940);
    EXPECT_TRUE(IsOpen(1));
    EXPECT_FALSE(IsOpen(2));

    // Leaves 940 - 911 = 29, one too few. The reset is refused, takes nothing, and raises no
    // event.
    Store().AddDiamonds(-911, false);
    RuneUpgradeManager::ResetSetting();
    EXPECT_EQ(Store().GetDiamonds(), 29);
    EXPECT_EQ(resets, 2);
}

TEST_F(Runes, DamagedLevelsAreBroughtBackIntoTheTree)
{
    game.Allow("of rune");
    // Level 99 counts as the full 5 and -2 as 0, and rune 77 does not exist. Rune 1 is therefore
    // full and has opened rune 3.
    Given({{1, 99}, {3, -2}, {77, 4}});
    EXPECT_EQ(Worth(damage), 1.25f);
    Store().AddRedBottles(1, false);
    EXPECT_TRUE(RuneUpgradeManager::UpgradeRuneById(3));
    EXPECT_EQ(Store().GetRuneLevel(3), 1);
    RuneUpgradeManager::ResetSetting();
    // 5 from rune 1 and 1 from rune 3; the levels of the unknown rune bring nothing.
    EXPECT_EQ(Store().GetRedBottles(), 6);

    Store().CleanData();
    EXPECT_EQ(Worth(food), 1);
}

} // namespace
} // namespace Corvane
