// The rules of cards with fixed rolls: no game, no saves.

#include "boosts/CardDraw.h"
#include "boosts/Chance.h"
#include "cards/CardBO.h"
#include "cards/CardBuyLevelManager.h"
#include "cards/CardUpgradeManager.h"

#include <gtest/gtest.h>

namespace Corvane
{
namespace
{

// Tests the card rules as plain functions: levels from spent copies, draw levels from paid draws,
// the choice of a card and the growth of its boosts. Chance is handed in, so each expected card
// follows from its row. The lists of the catalogue stand in the order of CardColor, orange,
// purple, blue and gray, and their different last cards show which list a draw took.
const CardsByColor Catalogue = {{{101, 151}, {201, 202}, {301, 302}, {401, 402, 403, 404, 405, 451, 452, 453}}};
// The shares go from gray to orange and add up to 100. A roll up to 80 is gray, up to 98 blue, up
// to 99.8 purple and above that orange, as long as no other rule steps in.
const CardBuyLevel Odds{1, 80, 18, 1.8f, 0.2f};

// Picks the last one that it may, after a colour roll of `percent`.
Chance Last(float percent)
{
    // The first function picks the place in a list of `count` cards, the second gives the colour
    // roll. An expected id is therefore the end of the list that DrawCard offered, which also
    // shows how far that list was cut.
    return {[](int count) { return count - 1; }, [percent] { return percent; }};
}

TEST(CardRules, LevelsFollowFromSpentCopies)
{
    // Level 2 takes two copies, level 3 three more, and each level after it four: 5 spent are
    // level 3, 9 are level 4, and 53 are ten levels above the 13 of level 5. Negative counts stay
    // at level 1.
    for (const auto& [spent, level] :
         {std::pair{-5, 1}, {0, 1}, {1, 1}, {2, 2}, {4, 2}, {5, 3}, {9, 4}, {13, 5}, {53, 15}})
        EXPECT_EQ(CardUpgradeManager::GetCurrentLevel(spent), level) << spent;
}

TEST(CardRules, DrawLevelFollowsFromPaidDraws)
{
    struct Case
    {
        int draws, level, within;
    };
    // Level n lasts 5n draws: level 2 begins at 5, level 3 at 15 and level 19 at 855, so 949 draws
    // are 94 into it. Level 20 is the last, and the draws within it just go on counting: 5000 -
    // 950 = 4050.
    for (const Case& c : {Case{0, 1, 0},
                          {4, 1, 4},
                          {5, 2, 0},
                          {7, 2, 2},
                          {10, 2, 5},
                          {15, 3, 0},
                          {50, 5, 0},
                          {949, 19, 94},
                          {950, 20, 0},
                          {5000, 20, 4050}})
    {
        EXPECT_EQ(CardBuyLevelManager::GetBuyLevel(c.draws), c.level) << c.draws;
        EXPECT_EQ(CardBuyLevelManager::DrawsWithinLevel(c.draws), c.within) << c.draws;
    }
}

TEST(CardRules, DrawsLeadANewPlayerAndRepeatWhatHeHas)
{
    struct Case
    {
        const char* what;
        CardsBefore before;
        int buyLevel;
        float roll;
        int card;
    };
    const CardsByColor few = {{{101}, {}, {301}, {401, 402}}}, great = {{{101}, {201}, {}, {}}};
    // A roll of 99.9 would be orange, so a gray result shows a rule at work. The first ten draws
    // choose among three gray cards, the next twenty among five. Then 30 draws over six different
    // cards are 5 for each, and an owned card is repeated; over four cards they are 7.5, and the
    // roll decides. Great cards are not repeated: the roll of 50 gives the last gray one.
    for (const Case& c : {
             Case{"the first ten", {0, {}}, 1, 99.9f, 403},
             {"nine copies are still fewer than ten", {9, few}, 2, 99.9f, 403},
             {"the next twenty", {29, few}, 3, 99.9f, 405},
             {"fewer than six copies of each", {30, {{{101}, {201, 202}, {301, 302}, {401}}}}, 4, 99.9f, 401},
             {"enough copies of each", {30, few}, 4, 99.9f, 151},
             {"high draw levels never repeat", {30, {{{101}, {201, 202}, {301, 302}, {401}}}}, 11, 99.9f, 151},
             {"only great cards to repeat", {10 + 20, great}, 4, 50, 453},
         })
    {
        CardBuyLevel odds = Odds;
        odds.BuyLevel = c.buyLevel;
        EXPECT_EQ(DrawCard(Catalogue, c.before, odds, Last(c.roll)), c.card) << c.what;
    }
}

TEST(CardRules, LuckIsALittleRarerForAWhile)
{
    struct Case
    {
        int buyLevel;
        size_t purples, oranges;
        float roll;
        CardColor color;
    };
    using enum CardColor;
    // By the odds alone 98.1 is purple and 99.85 orange. At levels 6 and 7 one great card already
    // owned turns that purple into blue; at level 8 it takes two purple ones, which also turn
    // orange into purple. Levels 5 and 11 lie outside this and keep the plain odds. The last two
    // rows show that 80 itself is still gray.
    for (const Case& c : {
             Case{7, 0, 0, 98.1f, Purple},
             {7, 1, 0, 98.1f, Blue},
             {6, 0, 1, 98.1f, Blue},
             {5, 1, 1, 98.1f, Purple},
             {8, 1, 0, 98.1f, Purple},
             {8, 2, 0, 98.1f, Blue},
             {8, 2, 0, 99.85f, Purple},
             {8, 1, 0, 99.85f, Orange},
             {10, 0, 1, 99.85f, Purple},
             {11, 2, 2, 99.85f, Orange},
             {7, 1, 1, 80, Gray},
             {7, 1, 1, 80.01f, Blue},
         })
    {
        CardBuyLevel odds = Odds;
        odds.BuyLevel = c.buyLevel;
        // With 1000 draws behind him the player is past the first thirty, and has far more than
        // six draws for each card, so neither of those rules hides the colour.
        CardsBefore before{1000, {}};
        before.Owned[static_cast<size_t>(Purple)].assign(c.purples, 201);
        before.Owned[static_cast<size_t>(Orange)].assign(c.oranges, 101);
        const int card = DrawCard(Catalogue, before, odds, Last(c.roll));
        EXPECT_EQ(card, Catalogue[static_cast<size_t>(c.color)].back())
            << "level " << c.buyLevel << ", " << c.purples << " purple, " << c.oranges << " orange, roll " << c.roll;
    }
}

TEST(CardRules, AColourWithoutCardsGivesAnyCard)
{
    // Rolls of 10 and 99.9 mean gray and orange, which are both empty here, so the only cards
    // there are have to serve.
    const CardsByColor onlyBlue = {{{}, {}, {301, 302}, {}}};
    EXPECT_EQ(DrawCard(onlyBlue, {0, {}}, Odds, Last(10)), 302); // the first cards are missing too
    EXPECT_EQ(DrawCard(onlyBlue, {1000, {}}, Odds, Last(99.9f)), 302);
}

TEST(CardRules, BoostsGrowWithTheLevel)
{
    CardDO card;
    card.Damage = 1.1f;
    card.DamageBonus = 1.05f;
    card.Coin = 1.05f;
    card.CoinBonus = 0.05f;
    using enum CardAttribute;
    struct Case
    {
        CardAttribute attribute;
        int level;
        float boost;
    };
    // The damage bonus multiplies for each level above the first: 1.1 × 1.05 × 1.05 = 1.21275,
    // rounded to 1.21. The coin bonus is added: 1.05 + 2 × 0.05 = 1.15. Level 0 counts as level 1,
    // and an attribute that the card doesn't have gives 0.
    for (const Case& c : {Case{damage, 1, 1.1f},
                          {damage, 3, 1.21f},
                          {damage, 0, 1.1f},
                          {coin, 1, 1.05f},
                          {coin, 3, 1.15f},
                          {health, 9, 0},
                          {adBoost, 2, 0}})
        EXPECT_EQ(card.BoostAt(c.attribute, c.level), c.boost) << static_cast<int>(c.attribute) << " at " << c.level;
}

} // namespace
} // namespace Corvane
