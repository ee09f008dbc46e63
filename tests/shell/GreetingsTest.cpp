// What opens by itself on the main screen, when all of it is new at once.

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

TEST(Greetings, ComeOneAfterTheOtherOnceTheCoinsAreHome)
{
    Driver game;
    Given(game).Camp(2, 6);
    Given(game).Hero(1, 3, 1);
    for (const std::string key : {"fundFirstOpenKey", "seasonFirstOpenKey", "Setting.StarterPackBuy",
                                  Saved::BuyCoinGuide.key, Saved::BuyCardGuide.key, Saved::DoubleCoins})
        GameEntry::Setting->RemoveSetting(key);
    CurrencyManager& store = CurrencyManager::Instance();
    store.AddBattleCoins(1000);

    std::string order;
    game.OnFrame = [&] { ASSERT_LE(GameEntry::UI->GetAllLoadedUIForms().size(), 1u) << "after " << order; };
    for (const char* closes : {"FoudForm/closeButton", "DoubleCoinsForm/CloseButton", "StarterPackForm/closeButton",
                               "SeasonDescForm/Go", "BuyCoinForm/CloseButton", "BuyCardForm/Great"})
    {
        game.Until(closes, order.empty() ? 30 : 4);
        EXPECT_EQ(store.GetBattleCoins(), 0);
        EXPECT_EQ(GameEntry::Entity->EntityCount("Effect"), 0) << "coins still fly";
        order += closes + std::string(" ");
        game.Tap(closes);
    }
    game.Until("StartBtn", 4);
}

} // namespace
} // namespace Corvane
