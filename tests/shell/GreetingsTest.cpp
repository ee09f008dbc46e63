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

// The golden hour comes each time until somebody takes it. It is new only once.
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

    constexpr const char *fund = "FoudForm/closeButton", *hour = "DoubleCoinsForm/CloseButton";
    const std::vector<const char*> visits[] = {{fund},
                                               {hour},
                                               {hour, "StarterPackForm/closeButton"},
                                               {hour, "SeasonDescForm/Go"},
                                               {hour, "BuyCoinForm/CloseButton"},
                                               {hour, "BuyCardForm/Great"},
                                               {hour, "StarterPackForm/closeButton"}, // once a day from now on
                                               {hour}};
    game.Until("StartBtn", 30);
    for (const auto& screens : visits) {
        for (const char* closes : screens) {
            game.Until(closes, 5);
            EXPECT_EQ(store.GetBattleCoins(), 0);
            EXPECT_EQ(GameEntry::Entity->EntityCount("Effect"), 0) << "coins still fly";
            game.Tap(closes);
        }
        game.Wait(2);
        EXPECT_TRUE(GameEntry::UI->GetAllLoadedUIForms().empty()) << "after " << screens.back();
        GameManager::OnLoadingEnd.Raise(); // back from a battle
    }
}

} // namespace
} // namespace Corvane
