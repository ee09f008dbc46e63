// Whoever tunes the numbers trusts the model of tools/balance, so it must fight like the game.

#include "balance/Campaign.h"
#include "battle/buffs/BattleBuffRuntimeManager.h"
#include "boosts/AttributeChange.h"
#include "cards/CardBuyManager.h"
#include "collection/PlayerAttributeManager.h"
#include "driver/MainScreen.h"
#include "engine/base/Clock.h"
#include "heroes/HeroManager.h"
#include "state/CurrencyManager.h"

#include <algorithm>
#include <gtest/gtest.h>

namespace Corvane
{
namespace
{

// Fights a stage once in the game and many times in the model. Each test first brings the store
// into some state and then describes the same state in the Setup. Compare does not check that the
// two agree, so a change to one must be made to the other.
class ModelTest : public MainScreen
{
protected:
    // Plays the viewed stage, and compares the end with that of the same battles in the model.
    void Compare(const balance::Setup& setup)
    {
        SCOPED_TRACE("stage " + std::to_string(setup.stage));
        // Only the difference counts, since a test may play several stages in a row.
        const int winsBefore = Store().GetBattleWin();
        game.Tap("StartBtn");
        const double start = engine::Clock::GameTime();
        // The hero is sent by a tap in the middle of the battle. The clock already runs, so the
        // time before the tap belongs to the battle's length.
        if (setup.hero) {
            game.Fight(300, "Hero1");
            game.Tap("Hero1");
        }
        game.Fight(300);
        // The end of the battle is shown for a while before Fight returns, and that is taken off:
        // 64 seconds on the clock are 60 of battle.
        const double settlement = 4, seconds = engine::Clock::GameTime() - start - settlement;
        game.Tap("LevelCompleteForm/ConfirmButton");
        game.Until("StartBtn", 10);
        game.Wait(3); // the coins fly home

        // Both start beyond any real length, so the first result replaces them.
        double shortest = 1e9, longest = 0;
        int wins = 0;
        // The seeds are the same in every run, so a failure can be repeated.
        for (uint32_t seed = 1; seed <= Battles; ++seed) {
            const balance::Result result = balance::Fight(tables, setup, seed);
            shortest = std::min(shortest, result.seconds);
            longest = std::max(longest, result.seconds);
            wins += result.won;
        }
        const bool won = Store().GetBattleWin() > winsBefore;
        // After a victory in the game the model must win at least 23 of its 24 battles, after a
        // defeat at most 1. Stages that could go either way are therefore no use here.
        EXPECT_NEAR(wins, won ? Battles : 0, 1);
        if (won) {
            // If the model's battles last from 50 to 60 seconds, the game's must last more than 35
            // and less than 72. Lost battles are not timed.
            EXPECT_GT(seconds, shortest * 0.7);
            EXPECT_LT(seconds, longest * 1.2);
        }
    }

    static constexpr int Battles = 24;

    const balance::Tables tables{CONTENT_SOURCES "/tables"};
};

// Cards may turn a battle, which the model does not know.
TEST_F(ModelTest, FightsLikeTheGame)
{
    BattleBuffRuntimeManager::IsBattleBuffFeatureEnabled = false;
    Compare({.stage = 1});
    Store().SetPlayerEnabled(2, true);
    Store().SaveFoodAmount(7);
    Compare({.stage = 2, .units = 2, .foodUpgrades = 7});
    // This adds to the building, from 1 to 3, while SaveFoodAmount sets the whole amount: 30, not
    // 7 and 30.
    Store().AddPlayerBuild(2);
    Store().SaveFoodAmount(30);
    Compare({.stage = 3, .building = 3, .units = 2, .foodUpgrades = 30});
}

// Without them the battle is lost.
TEST_F(ModelTest, KnowsWhatCollectionsAreWorth)
{
    BattleBuffRuntimeManager::IsBattleBuffFeatureEnabled = false;
    for (const int card : {101, 151, 251})
        CardBuyManager::GetFreeCardById(card, 1);
    // Read after the cards are given. The model gets only these totals, not the cards.
    const Boosts totals = PlayerAttributeManager::GetBoosts();
    Store().SetPlayerEnabled(2, true);
    Store().SetPlayerEnabled(3, true);
    Store().SaveFoodAmount(14);
    Store().AddPlayerBuild(1);
    // Puts the enemy at the third stage directly, without the first two being played.
    Store().RestoreEnemyBuild(3);
    Store().AddEnemyBuildCur(3);
    Compare({.stage = 3,
             .building = 2,
             .units = 3,
             .foodUpgrades = 14,
             .damage = totals.at(CardAttribute::damage),
             .health = totals.at(CardAttribute::health),
             .food = totals.at(CardAttribute::food)});
}

// He costs no food and walks ahead.
TEST_F(ModelTest, SendsAHero)
{
    BattleBuffRuntimeManager::IsBattleBuffFeatureEnabled = false;
    HeroManager::BuyHeroFree(2);
    Store().SetPlayerEnabled(2, true);
    Store().SetPlayerEnabled(3, true);
    Store().AddPlayerBuild(4);
    Store().RestoreEnemyBuild(4);
    Store().AddEnemyBuildCur(4);
    // The hero's number must be the one bought above. Any number but 0 also makes Compare tap his
    // button.
    Compare({.stage = 4, .building = 5, .units = 3, .hero = 2});
}

// Crowds differ by what beats them, or ten ages are one.
TEST(Answers, WinMostInTheirAge)
{
    constexpr int Battles = 12;
    const balance::Tables tables{CONTENT_SOURCES "/tables"};
    struct Place
    {
        int chapter, stage;
        double strength; // of the stage's: whoever has all of it wins some by any rule
        const char* answer;
    };
    for (const auto& [chapter, stage, strength, answer] : {Place{3, 3, 0.95, "line"},
                                                           {4, 6, 1, "charge"},
                                                           {5, 6, 1, "each"},
                                                           {6, 6, 0.85, "storm"},
                                                           {7, 4, 1, "counter"},
                                                           {8, 3, 0.8, "turns"},
                                                           {9, 4, 0.7, "tides"}})
    {
        SCOPED_TRACE(answer);
        // The collections are scaled to the stage: an Addition of 2 with a strength of 0.85 gives
        // 1.7.
        balance::Setup setup = balance::WithCollections(
            {.chapter = chapter, .stage = stage, .building = stage, .units = 3, .foodUpgrades = 30},
            tables.Stage(chapter, stage).Addition * strength);
        // Every rule meets the same seeds and the same setup, with only the rule exchanged, so the
        // counts can be compared.
        const auto countWins = [&](const balance::Rule& rule) {
            setup.rule = &rule;
            int wins = 0;
            for (uint32_t seed = 1; seed <= Battles; ++seed)
                wins += balance::Fight(tables, setup, seed).won;
            return wins;
        };
        const int wins = countWins(balance::FindRule(answer));
        for (const balance::Rule& rule : balance::Rules())
            if (rule.name != answer) {
                // A tie fails as well. If the answer won all 12 battles and another rule did too,
                // the stage would tell nothing, so strength must leave room for defeats.
                EXPECT_GT(wins, countWins(rule)) << rule.name;
            }
    }
}

} // namespace
} // namespace Corvane
