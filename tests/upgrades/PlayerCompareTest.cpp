/*
 * Compares what the form about a soldier and his enemy shows with the upgrades page and the tables
 * behind it. The test reads the soldier's texts from the page, opens the form, and expects the
 * same name and attack there, with the factor in brackets. Then it leafs through to the third
 * soldier.
 */
#include "collection/PlayerAttributeManager.h"
#include "core/NumberUtility.h"
#include "datatables/BattleTables.h"
#include "driver/Driver.h"
#include "driver/Given.h"
#include "state/CurrencyManager.h"

#include <gtest/gtest.h>

namespace Corvane
{
namespace
{

// The enemies of stage 1-2 are stronger than their rows.
std::string WithFactor(const std::string& value, double factor)
{
    return value + " <color=#c2a988>(×" + NumberUtility::SimplifyAndRoundNumber(factor) + ")</color>";
}

TEST(PlayerCompare, ShowsASoldierBesideTheEnemyOfHisPlace)
{
    Driver game({.open = {2, 3}});
    const Given given(game);
    given.Stage(2, 1);
    given.Camp(2, 1);
    given.Hero(1, 1, 1); // else he would have to choose one first
    given.Card(401, 1);
    game.Until("StartBtn", 30);
    game.Tap("_upgradesButton");
    game.Wait(1.2);
    EXPECT_FALSE(game.TapIfPossible("_player2Button")); // not bought yet

    // Read before the form opens, as these are the values it is measured against.
    const std::string name = game.TextOf("_player1Text"), attack = game.TextOf("_player1AtkText");
    game.Tap("_player1Button");
    game.Wait(0.6);
    const float boost = PlayerAttributeManager::GetBuffValue(CardAttribute::damage);
    // A factor of 1 would make the next checks say little about the boost.
    EXPECT_GT(boost, 1);
    game.Expect("playerName", name);
    game.Expect("playAttak", WithFactor(attack, boost));

    const CurrencyManager& store = CurrencyManager::Instance();
    const double health = store.GetEnemyIndex(1)->MaxHealth, difficulty = store.GetEnemyDiff();
    // The enemy's figure already contains the factor: 50 health at difficulty 2 would be shown as
    // 100 (×2).
    game.Expect("enemyHealth", WithFactor(NumberUtility::SimplifyAndRoundNumber(health * difficulty), difficulty));

    // Arrows lead to all three, bought or not.
    EXPECT_FALSE(game.Find("leftButton"));
    game.Tap("PlayerCompareForm/rightButton");
    EXPECT_TRUE(game.Find("leftButton"));
    game.Tap("PlayerCompareForm/rightButton");
    EXPECT_FALSE(game.Find("PlayerCompareForm/rightButton"));
    game.Expect("playerName", game.TextOf("_player3Text"));
}

} // namespace
} // namespace Corvane
