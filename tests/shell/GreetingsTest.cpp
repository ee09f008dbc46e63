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

} // namespace
} // namespace Corvane
