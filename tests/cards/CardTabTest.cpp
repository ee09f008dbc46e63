// The card tab and its screens, as the player taps through them.

#include "boosts/BoostText.h"
#include "cards/CardAward.h"
#include "cards/CardBuyManager.h"
#include "collection/CardsAttributeForm.h"
#include "core/GameEntry.h"
#include "core/screens/MapTabs.h"
#include "core/screens/UIExtension.h"
#include "driver/MainScreen.h"
#include "engine/sound/Sounds.h"
#include "state/SavedEntries.h"

namespace Corvane
{
namespace
{

// Plays the card tab through its buttons and texts: drawing, the award screen with its turning
// cards, the notice of risen attributes, the upgrade screen, the guide for new players and the
// lists of odds and boosts. Where the cards matter, a test gives them by id or opens the award
// screen with a list of its own, since a real draw is random. Much hangs on time: cards turn one
// after another and the notice waits for them, so the waits between taps are part of what is
// tested.
class CardTab : public MainScreen
{
protected:
    CardTab() { Store().RestorePlayerBuild(3); }

    void Open()
    {
        MapTabs::OnFeaturesChanged.Raise();
        game.Tap("_cardButton");
        game.Wait(1.1);
    }
    void CloseAward()
    {
        // Closes only when all cards are turned. Before that the same tap just turns the rest, and
        // the wait for the form to go would fail.
        game.Tap("CardAwardForm/closeButton");
        game.Gone("CardAwardForm", 1);
    }
    // The cards of the grid, from the first place on.
    std::string Grid() const
    {
        std::string names;
        // Inactive cells stay out, so the result is what the player sees. A space follows each
        // name, the last one too.
        for (const auto& cell : game.Find("scrollRectObject/Content")->Children())
            if (cell->IsActive())
                names += cell->Name() + " ";
        return names;
    }
};

TEST_F(CardTab, ATapTurnsTheRestAndTheNextOneCloses)
{
    Open();
    game.Tap("_buyTenButton");
    game.Until("CardAwardForm/closeButton", 2);
    // Long enough for the first card to turn, but not for the tenth: the next tap has to find some
    // that are still covered.
    game.Wait(0.2);
    EXPECT_TRUE(game.Find("Slot1"));
    EXPECT_FALSE(game.Find("Slot10"));
    game.Tap("CardAwardForm/closeButton");
    game.Wait(0.3);
    EXPECT_TRUE(game.Find("Slot10"));
    EXPECT_FALSE(game.Find("Rows/Damage")) << "the notice waits for the cards";
    CloseAward();

    // It tells what the header, the soldier and the battle say too, and goes by itself.
    game.Wait(0.3);
    // The draw is random, so the notice is compared with the text on the tab and not with a fixed
    // number.
    const std::string damage = game.TextOf("damageBoosts");
    EXPECT_EQ(game.TextOf("Rows/Damage/newValue"), damage);
    game.Gone("AttributeChangingForm", 4);
    EXPECT_FALSE(game.TapIfPossible("_buyOneButton")) << "50 diamonds are too few";
    // Ten draws are level 2, which began with the fifth: 5 of the 10 that lead to level 3.
    game.Expect("_levelBarText", "5/10");
}

TEST_F(CardTab, ANewCardTellsWhatItRaisesAndACopyItsNextLevel)
{
    for (const int id : {101, 403})
        CardBuyManager::GetFreeCardById(id, 1);
    // The list fixes what lies in each slot: 403 as a new card, 403 again as a copy, and 101 as a
    // new card.
    UIExtension::OpenUIForm(
        UIFormId::CardAwardForm,
        std::vector<CardBuy>{{403, CardColor::Gray, true}, {403, CardColor::Gray}, {101, CardColor::Orange, true}});
    game.Until([this] { return game.Find("Slot3"); }, 4, "the last card does not turn");
    game.Expect("Slot1/Name", "Berry Basket");
    game.Expect("Slot1/Raised/Effect", "Food");
    game.Expect("Slot2/Raised/Effect", "For level 2");
    EXPECT_FALSE(game.Find("Slot3/Raised/Effect")) << "the pictures of three attributes leave no room";
}

TEST_F(CardTab, WhatRisesNextIsToldInPlaceOfTheLast)
{
    CardBuyManager::GetFreeCardById(401, 1); // 10% more
    CardBuyManager::GetFreeCardById(101, 1); // and 30% more of that
    game.Wait(0.3);
    // Both cards came before the notice was looked at, and they multiply: 1.1 × 1.3 = 1.43. One
    // row tells it for both.
    game.Expect("Rows/Damage/upValue", "+43%");
    CardBuyManager::GetFreeCardById(403, 1);
    CardBuyManager::GetFreeCardById(404, 1);
    game.Wait(0.3);
    // The rows of the last rise go when the next one is told; they don't pile up.
    EXPECT_FALSE(game.Find("Rows/Damage"));
    game.Expect("Rows/Food/upValue", "+10%");
    game.Expect("Rows/Coin/upValue", "+10%");
    game.Gone("AttributeChangingForm", 4);
}

// A copy raises nothing, and below it stands how to go on.
TEST_F(CardTab, WhatHasRisenMakesRoomForTheNextPrizes)
{
    CardBuyManager::GetFreeCardById(401, 1);
    game.Wait(0.3);
    EXPECT_TRUE(game.Find("Rows/Damage"));
    UIExtension::OpenUIForm(UIFormId::CardAwardForm, std::vector<CardBuy>{{401, CardColor::Gray}});
    game.Until("CardAwardForm/closeButton", 1);
    // Much sooner than the notice would have to go by itself, for which the other tests allow 4.
    game.Gone("Rows/Damage", 0.5);
}

TEST_F(CardTab, ALegendaryCardIsHeardWhenItTurns)
{
    const auto isHeard = [] {
        return std::ranges::any_of(engine::Sounds::NowPlaying(), [](const engine::Sounds::Playing& playing) {
            return playing.asset.ends_with("/GoldenCard.wav");
        });
    };
    // The purple card turns first, so the silence after it shows that the sound belongs to the
    // legendary one and not to turning as such.
    UIExtension::OpenUIForm(UIFormId::CardAwardForm,
                            std::vector<CardBuy>{{201, CardColor::Purple}, {101, CardColor::Orange}});
    game.Until([&] { return game.Find("Slot1"); }, 2, "the first card does not turn");
    game.Wait(0.1);
    EXPECT_FALSE(isHeard());
    game.Until([&] { return game.Find("Slot2"); }, 2, "the second card does not turn");
    game.Wait(0.1);
    EXPECT_TRUE(isHeard());
}

TEST_F(CardTab, ASecondTapInTheSameMomentBuysNothing)
{
    Open();
    game.Tap("_buyOneButton");
    // It doesn't matter whether the button can still be tapped, only that one card is paid for:
    // 1000 - 100 = 900.
    game.TapIfPossible("_buyOneButton");
    game.Wait(1);
    EXPECT_EQ(Store().GetDiamonds(), 900);

    for (int tap = 0; tap < 2; ++tap) { // the first closes the card, where the button lies
        // Taps a place and not a name, so it reaches whatever lies on top there. If the button
        // moves, this point has to move with it, or the test no longer tries anything.
        game.TapAt({300, 1550});
        game.Wait(0.3);
    }
    game.Wait(1);
    EXPECT_EQ(Store().GetDiamonds(), 900);
}

TEST_F(CardTab, WhatCanBeRaisedComesFirstAndThenTheRarest)
{
    for (const auto& [id, copies] : {std::pair(401, 1), {301, 1}, {101, 1}, {402, 2}, {302, 2}})
        CardBuyManager::GetFreeCardById(id, copies);
    game.Wait(4); // the notice
    Open();
    // Cards 302 and 402 have the two copies for an upgrade and come first, the blue one before the
    // gray one. The others follow from orange to gray.
    EXPECT_EQ(Grid(), "Card302 Card402 Card101 Card301 Card401 ");

    // A look at a card takes its mark, and an upgrade its place.
    EXPECT_TRUE(game.Find("Card302/firstGet"));
    game.Tap("Card302");
    game.Wait(0.5);
    game.Expect("attrOne/levelNumber", "×1.15");
    game.Expect("attrOne/levelNumberNext", "×1.18");
    EXPECT_FALSE(game.Find("attrTwo"));
    game.Tap("CardUpgradeForm/upgradeButton");
    game.Wait(0.2);
    game.Expect("attrOne/levelNumber", "×1.18");
    // The upgrade took both copies, so there is nothing left for a second one.
    EXPECT_FALSE(game.TapIfPossible("CardUpgradeForm/upgradeButton"));
    game.Tap("CardUpgradeForm/closeButton");
    game.Gone("CardUpgradeForm", 1);
    EXPECT_FALSE(game.Find("Card302/firstGet"));
    // Without copies 302 goes back among the cards that can't be raised, behind 301 of the same
    // colour and before the gray 401.
    EXPECT_EQ(Grid(), "Card402 Card101 Card301 Card302 Card401 ");

    game.Tap("Card101"); // raises more than there are rows
    game.Wait(0.5);
    EXPECT_FALSE(game.Find("levelUpSkeleton")) << "it has not risen";
    game.Expect("attrTwo/levelNumber", "×1.3");
    // The screen has two rows for attributes; what the card raises beyond them is named in this
    // line.
    game.Expect("CardUpgradeForm/Others", "It also improves: Food");
}

TEST_F(CardTab, NewPlayersAreLedToTheirFirstTenCards)
{
    // Without this entry the guide counts as not yet given, and the event that follows sets it
    // going.
    GameEntry::Setting->RemoveSetting(Saved::CardGuide.key);
    MapTabs::OnFeaturesChanged.Raise();
    const auto isTold = [this](const char* words) {
        game.Until([this] { return game.Find("GuideDialogue"); }, 5, "Lumina says nothing");
        game.Expect("m_DialogText", words);
    };
    isTold("Cards make all your soldiers stronger, for good!");
    game.Follow("_cardButton", 5);
    game.Wait(1);
    isTold("Draw ten at once! When a card comes again, its level can rise.");
    game.Follow("_buyTenButton", 5);
    EXPECT_EQ(Store().GetDiamonds(), 50);
    EXPECT_FALSE(Store().IsCardTenGuide());
    // All ten cards have to be turned by then, because CloseAward taps only once.
    game.Wait(7);
    CloseAward();
    game.Wait(2);
    EXPECT_EQ(game.Lit(), "");
}

TEST_F(CardTab, OddsAreShownForEachLevel)
{
    Open();
    game.Expect("Draw/NextStar", "Later, each star brings better cards");
    game.Tap("summoning");
    game.Wait(0.5);
    game.Expect("CardBuyLevelForm/level", "Level 1");
    game.Tap("lowLevelButton");
    game.Expect("CardBuyLevelForm/level", "Level 1");
    // From level 1 twenty taps would lead to 21, so the last one has to stop at the highest level.
    for (int i = 0; i < 20; ++i)
        game.Tap("highLevelButton");
    game.Expect("CardBuyLevelForm/level", "Level 20");
    // The thirty are the first ten and the next twenty draws, which take gray cards whatever the
    // roll.
    EXPECT_TRUE(game.TextOf("Hint").starts_with("Your first 30 cards are common ones"));
}

TEST_F(CardTab, BoostsAreListedByCollectionAndHero)
{
    // Both values are the neutral ones, 1 for a factor and 0 for a chance, so they get no row in
    // the list of a collection.
    CollectionBoosts items{"ItemBoosts", {{CardAttribute::damage, 1}, {CardAttribute::blockChance, 0}}};
    // The slots count from 0, so slot 1 is shown as hero2, and 0.125 as 12.5%. A boost of 0 gets
    // no row.
    items.HeroSlots[1] = {{HeroAttribute::blockChance, 0.125}, {HeroAttribute::heroHealth, 0}};
    UIExtension::OpenUIForm(UIFormId::CardAttributeAllForm, items);
    game.Until("CardAttributeAllForm/Frame/closeButton", 2);
    EXPECT_FALSE(game.Find("cardBoosts")) << "nothing of it raises anything";
    EXPECT_FALSE(game.Find("hero1BoostsForm"));
    game.Expect("hero2BoostsForm/heroBlockChance/heroBlockChanceBoostsValue", "12.5%");
    EXPECT_FALSE(game.Find("heroHealth"));
    game.Expect("damageBoostsValue", "×1"); // in the total it always stands
    EXPECT_FALSE(game.Find("food"));

    // Chances are told as percentages, factors with a × before them.
    EXPECT_EQ(BoostText(CardAttribute::criticalChance, 0.07f), "7%");
    EXPECT_EQ(BoostText(CardAttribute::criticalDamage, 1.25f), "×1.25");
}

} // namespace
} // namespace Corvane
