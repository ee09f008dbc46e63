// What opens by itself on the main screen, when all of it is new at once.

#include "battle/GameManager.h"
#include "core/GameEntry.h"
#include "driver/Driver.h"
#include "driver/Given.h"
#include "state/CurrencyManager.h"
#include "state/SavedEntries.h"

#include <gtest/gtest.h>

namespace Corvane
{
namespace
{

// The golden hour is due until somebody takes it, and yet comes only once.
TEST(Greetings, BringOneNewThingAVisitOnceTheCoinsAreHome)
{
    Driver game;
    Given(game).Camp(2, 6);
    Given(game).Hero(1, 3, 1);
    for (const std::string key : {"fundFirstOpenKey", "seasonFirstOpenKey", "Setting.StarterPackBuy",
                                  Saved::BuyCoinGuide.key, Saved::BuyCardGuide.key, Saved::DoubleCoins})
        GameEntry::Setting->RemoveSetting(key);
    CurrencyManager& store = CurrencyManager::Instance();
    store.AddBattleIn(27); // starter pack and season are open
    store.AddBattleCoins(1000);

    const char* const visits[] = {"FoudForm/closeButton",
                                  "DoubleCoinsForm/CloseButton",
                                  "StarterPackForm/closeButton",
                                  "SeasonDescForm/Go",
                                  "BuyCoinForm/CloseButton",
                                  "BuyCardForm/Great",
                                  "StarterPackForm/closeButton"}; // once a day from now on
    game.Until("StartBtn", 30);
    for (const char* closes : visits) {
        game.Until(closes, 5);
        EXPECT_EQ(store.GetBattleCoins(), 0);
        EXPECT_EQ(GameEntry::Entity->EntityCount("Effect"), 0) << "coins still fly";
        game.Tap(closes);
        game.Wait(2);
        EXPECT_TRUE(GameEntry::UI->GetAllLoadedUIForms().empty()) << "after " << closes;
        GameManager::OnLoadingEnd.Raise(); // back from a battle
    }
}

TEST(Greetings, KeepTheGoldenHourForWhoeverNeedsCoins)
{
    Driver game;
    Given(game).Camp(Given::LastChapter(), 6);
    Given(game).Hero(1, 3, 1);
    GameEntry::Setting->RemoveSetting(Saved::DoubleCoins);
    CurrencyManager& store = CurrencyManager::Instance();
    store.SetPlayerEnabled(2, true);
    store.SetPlayerEnabled(3, true);
    store.SaveFoodAmount(1000);
    store.SaveHealthAmount(1000);
    game.Until("StartBtn", 30);
    game.Wait(5);
    EXPECT_FALSE(game.Find("DoubleCoinsForm")) << "all is bought";
    store.SaveFoodAmount(0);
    GameManager::OnLoadingEnd.Raise(); // back from a battle
    game.Until("DoubleCoinsForm/CloseButton", 5);
}

// The story of the fifth home leads to the first hero, and he into a battle.
TEST(Greetings, WaitUntilTheStoryIsTold)
{
    Driver game;
    Given(game).Stage(1, 5);
    Given(game).Camp(1, 5);
    for (const std::string key : {Saved::StoryDialog2Guide.key, Saved::DoubleCoins})
        GameEntry::Setting->RemoveSetting(key);
    game.Until("StoryDialogForm/m_SkipButton", 30);
    game.Tap("StoryDialogForm/m_SkipButton");
    game.Until("ConfirmCancel/ConfirmButton", 2);
    game.Tap("ConfirmCancel/ConfirmButton");
    game.Until("Kaya/Take", 3);
    game.Wait(0.5);
    game.Tap("Kaya/Take");
    game.Until("Hero1", 10);
    EXPECT_FALSE(game.Find("DoubleCoinsForm"));
}

} // namespace
} // namespace Corvane
