// The arrows beside the Start button.

#include "battle/GameManager.h"
#include "driver/Driver.h"
#include "driver/Given.h"
#include "guides/GuideArrow.h"
#include "state/CurrencyManager.h"

#include <gtest/gtest.h>

namespace Corvane
{
namespace
{

// The enemy begins anew with it.
void ExpectNoArrowAfter(void (*change)(CurrencyManager&))
{
    // The arrow button must be there first, or its absence afterwards would prove nothing. The
    // four seconds give a late one time to show.
    Driver game;
    const Given given(game);
    given.Stage(1, 5);
    game.Until("LeftBtn", 30);
    change(CurrencyManager::Instance());
    game.Wait(4);
    EXPECT_FALSE(game.Find("LeftBtn"));
}

TEST(StageArrows, LeadNowhereAfterAnEvolution)
{
    ExpectNoArrowAfter([](CurrencyManager& store) { store.UpgradeCivilizationData(); });
}

TEST(StageArrows, LeadNowhereAfterASkippedAge)
{
    ExpectNoArrowAfter([](CurrencyManager& store) {
        store.AddEnemyBuild(CurrencyManager::BuildingsInChapter, true);
        GameManager::Instance()->SkipTimeline();
    });
}

TEST(StageArrows, BearAChestThatLeadsToItsStageOnceThereAreBoxes)
{
    Driver game;
    const Given given(game);
    given.Stage(1, 3);
    CurrencyManager& store = CurrencyManager::Instance();
    // The reward waits from the start, but the chest may appear only after the camp has grown and
    // the main screen is entered again.
    store.SaveBuildingPackBox(2, 1, {.canGetReward = true});
    game.Until("LeftBtn", 30);
    EXPECT_FALSE(game.Find("LeftBoxIconObj"));
    given.Camp(1, 2);
    GameManager::OnReturnMain.Raise();
    game.Tap("LeftBoxIconObj");
    game.Until([&store] { return store.GetEnemyBuildCur() == 2; }, 3, "the second stage does not come");
    EXPECT_TRUE(game.Find("StartBtn")) << "it began a battle";
}

// The hand can be there but switched off, so being found is not enough. The control itself must be
// on the screen.
bool IsLed(Driver& game, const char* control = "LeftBtn")
{
    const auto* hand = game.Find(control)->GetBelow<GuideArrow>();
    return hand && hand->Object().IsActive();
}

// Nobody is sent, so the house falls.
bool IsLedBackAfterDefeat(int chapter, bool hasAllSoldiers, int defeats = 1, double coins = 0)
{
    // Loses the given number of battles and tells whether an arrow then leads to the earlier
    // stage. On the way it checks that advice and arrow come together, and that both go once the
    // button is tapped.
    Driver game;
    const Given given(game);
    given.Stage(chapter, 4);
    given.Camp(chapter, 4);
    given.Hero(1, 3, 0); // or he would have to choose one first
    for (const int slot : {2, 3})
        CurrencyManager::Instance().SetPlayerEnabled(slot, hasAllSoldiers);
    CurrencyManager::Instance().AddCoins(coins, true);
    game.Until("StartBtn", 30);
    // Also acts: each look confirms the result if it is shown. The curtain must be gone too, as
    // the button can be there beneath it.
    const auto isBack = [&] {
        game.TapIfPossible("LevelCompleteForm/ConfirmButton");
        return game.Find("StartBtn") && !game.Find("LoadingForm");
    };
    for (; defeats > 0; --defeats) {
        // Checked before each battle, so with two defeats it also proves that the first alone
        // brings no arrow.
        EXPECT_FALSE(IsLed(game));
        game.Tap("StartBtn");
        // Without this pause isBack could still see the button just tapped and take the battle for
        // over.
        game.Wait(3);
        game.Until(isBack, 120, "the battle is not lost");
    }
    const bool wasLed = IsLed(game);
    EXPECT_EQ(wasLed, game.Find("Advice") != nullptr) << "it doesn't say why";
    if (wasLed) {
        // The advice speaks of upgrades only when soldiers are missing; otherwise it gives another
        // reason.
        EXPECT_EQ(game.TextOf("Advice/Text").ends_with("pays for upgrades!"), !hasAllSoldiers);
    }
    game.Wait(2);
    EXPECT_EQ(IsLed(game, "_upgradesButton"), coins > 0) << "there the soldiers are";
    game.Tap("LeftBtn");
    EXPECT_FALSE(game.Find("Advice"));
    EXPECT_FALSE(IsLed(game));
    return wasLed;
}

TEST(StageArrows, LeadANewHouseToTheCoinsForItsSoldiers)
{
    EXPECT_TRUE(IsLedBackAfterDefeat(2, false));
    EXPECT_FALSE(IsLedBackAfterDefeat(2, true));
    EXPECT_FALSE(IsLedBackAfterDefeat(2, false, 1, 1e6)) << "he can pay them";
    EXPECT_FALSE(IsLedBackAfterDefeat(1, false)) << "there the enemy begins anew with each house";
}

// With all soldiers one defeat is not enough, as the test above shows.
TEST(StageArrows, LeadToAVictoryAfterTwoDefeats)
{
    EXPECT_TRUE(IsLedBackAfterDefeat(2, true, 2));
}

TEST(StageArrows, LeadToTheFirstCoinsOnceTheNextHomeIsThere)
{
    Driver game;
    const Given given(game);
    given.Stage(2, 3);
    given.Camp(2, 2);
    CurrencyManager& store = CurrencyManager::Instance();
    store.AddBattleIn(9);
    // Takes away exactly what is there, which leaves 0.
    store.AddCoins(-store.GetCoins(), true);
    game.Until("LeftBtn", 30);
    game.Wait(4);
    EXPECT_EQ(game.TextOf("Advice/Text"), "They have home 3, you have home 2. Evolve first!");
    EXPECT_TRUE(IsLed(game, "_upgradesButton"));
    EXPECT_FALSE(IsLed(game));

    // Now the camp has caught up with the stage, so the advice changes and the arrow moves from
    // the upgrades to the earlier battle.
    store.UpgradeCivilizationData();
    game.Wait(0.1);
    EXPECT_EQ(game.TextOf("Advice/Text"), "An earlier battle is quickly won, and pays for upgrades!");
    EXPECT_TRUE(IsLed(game));
}

} // namespace
} // namespace Corvane
