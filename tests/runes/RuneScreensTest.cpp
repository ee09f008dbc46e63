// The runes' page and its screens, as the player taps through them.

#include "collection/PlayerAttributeManager.h"
#include "core/GameEntry.h"
#include "core/screens/MapTabs.h"
#include "driver/MainScreen.h"
#include "engine/ui/Touch.h"
#include "runes/RuneShop.h"
#include "state/SavedEntries.h"

namespace Corvane
{
namespace
{

// Taps through the runes' page and checks what the player sees against what the store holds. The
// fixture brings up the main screen and marks the guides as done; Open then leads to the page.
// Tests give bottles or levels through the store and use the screens for the rest. The short waits
// between steps let panels and forms come to rest, since a tap during their movement may be lost.
class RunePage : public testing::Test
{
protected:
    RunePage() : game({.open = {9, 27, 36}})
    {
        game.Until("StartBtn", 30);
        // Marked as seen before the features are announced, so that no guide steps between the
        // test and its taps.
        for (const auto& guide : {Saved::CardTenGuide, Saved::RuneInCardGuide, Saved::HeroEquipmentGuide})
            GameEntry::Setting->SetInt(guide.key, 1);
        MapTabs::OnFeaturesChanged.Raise();
    }

    static CurrencyManager& Store() { return CurrencyManager::Instance(); }
    void Open()
    {
        game.Tap("_cardButton");
        game.Wait(1.1);
        game.Tap("runeToggle");
        game.Wait(0.5);
    }
    std::string LevelOf(int id) const { return game.TextOf("Rune" + std::to_string(id) + "/levelBarText"); }
    // Lit means that no cover is found, so the page has to be open: where there is no rune at all,
    // there is no cover either.
    bool IsLit(int id) const { return !game.Find("Rune" + std::to_string(id) + "/unopen"); }

    Driver game;
};

TEST_F(RunePage, AFullRuneOpensOthersAndAResetClosesThem)
{
    game.Allow("AttributeChangingForm");
    Store().AddRedBottles(6, false);
    Open();
    // Nothing has been spent yet, so there is nothing to reset.
    EXPECT_FALSE(game.Find("RunesPage/resetButton"));
    EXPECT_TRUE(IsLit(1));
    EXPECT_FALSE(IsLit(2));
    game.Tap("Rune1");
    game.Until("RuneUpgradeForm/upgradeButton", 2);
    game.Wait(0.4);
    for (int level = 1; level <= 5; ++level) {
        game.Tap("RuneUpgradeForm/upgradeButton");
        game.Wait(4); // the notice
    }
    // The fifth level is the last. Of six bottles one is left, so it is not for want of bottles
    // that the button refuses.
    EXPECT_FALSE(game.TapIfPossible("RuneUpgradeForm/upgradeButton"));
    game.Expect("redBottleNum", "1");
    game.Tap("RuneUpgradeForm/closeButton");
    game.Gone("RuneUpgradeForm", 1);
    game.Wait(1.2); // the lines light up
    EXPECT_EQ(LevelOf(1), "5/5");
    EXPECT_NEAR(PlayerAttributeManager::GetRealValue(CardAttribute::damage, 100), 125, 1e-4) << "in the next battle";
    EXPECT_TRUE(IsLit(2) && IsLit(3));
    EXPECT_FALSE(IsLit(4));

    // A locked rune can still be looked at, but its form offers no upgrade.
    game.Tap("Rune4");
    game.Until("RuneUpgradeForm/closeButton", 2);
    game.Wait(0.4);
    EXPECT_FALSE(game.Find("RuneUpgradeForm/upgradeButton"));
    game.Tap("RuneUpgradeForm/closeButton");
    game.Gone("RuneUpgradeForm", 1);

    game.Tap("resetButton");
    game.Until("RuneResetForm/resetButton", 2);
    game.Wait(0.4);
    game.Tap("RuneResetForm/resetButton");
    // A second tap while the form closes must not pay for another reset; the diamonds below would
    // then be fewer than 970.
    EXPECT_FALSE(game.TapIfPossible("RuneResetForm/resetButton"));
    game.Gone("RuneResetForm", 1);
    game.Expect("redBottleNum", "6");
    EXPECT_EQ(Store().GetDiamonds(), 970);
    EXPECT_EQ(LevelOf(1), "0/5");
    EXPECT_FALSE(IsLit(2));
}

TEST_F(RunePage, NoDotPromisesALevelThatNobodyCanBuy)
{
    EXPECT_FALSE(RuneShop::GetRedPointStatus4Runes());
    Store().AddRedBottles(1, false);
    EXPECT_TRUE(RuneShop::GetRedPointStatus4Runes());
    for (const auto& [id, rune] : RuneShop::GetAllRuneBOs())
        Store().SaveRuneLevel(id, rune.MaxLevel);
    // The levels were written straight into the store, and Init makes the game take them up. The
    // bottle is still there, but no rune can use it.
    Store().Init(true);
    EXPECT_FALSE(RuneShop::GetRedPointStatus4Runes());
}

TEST_F(RunePage, ABottleLeadsToTheRuneThatTakesIt)
{
    const int last = std::prev(RuneShop::GetAllRuneBOs().end())->first;
    for (const auto& [id, rune] : RuneShop::GetAllRuneBOs())
        if (id != last)
            Store().SaveRuneLevel(id, rune.MaxLevel);
    Store().Init(true);
    const std::string highest = "Rune" + std::to_string(last);
    Open();
    game.Wait(1);
    // Without a bottle the page has no reason to go to the last rune, which lies out of reach of a
    // finger.
    EXPECT_FALSE(game.TapIfPossible(highest));
    Store().AddRedBottles(1, false);
    // Leaving for the cards and coming back shows the page anew, and now it has to bring the one
    // rune that takes a bottle into view.
    game.Tap("cardPanelToggle");
    game.Wait(0.5);
    game.Tap("runeToggle");
    game.Wait(1);
    EXPECT_TRUE(engine::Touch::CanTap(*game.Find(highest)));

    game.Tap("resetButton");
    game.Until("RuneResetForm/resetButton", 2);
    game.Wait(0.4);
    game.Tap("RuneResetForm/resetButton");
    game.Gone("RuneResetForm", 1);
    game.Wait(1);
    EXPECT_TRUE(engine::Touch::CanTap(*game.Find("Rune1"))) << "all others are locked";
}

} // namespace
} // namespace Corvane
