#include "driver/Given.h"
#include "driver/MainScreen.h"
#include "engine/ui/Image.h"
#include "state/CurrencyManager.h"
#include "state/SystemOpenId.h"

#include <gtest/gtest.h>

namespace Corvane
{
namespace
{

class TopBar : public MainScreen
{
protected:
    TopBar()
    {
        Store().AddBattleIn(4);                         // from then on the king looks out
        CurrencyManager::OnUpgradeCivilization.Raise(); // the bar looks again at what is open
        game.Frames(2);
    }
};

TEST_F(TopBar, CountsCoinsUpInTwentyFrames)
{
    Store().AddCoins(500 - Store().GetCoins(), true);
    game.Wait(1);
    game.Expect("coinText", "500");
    Store().AddCoins(1000, true);
    game.Frames(1);
    game.Expect("coinText", "550");
    game.Frames(9);
    game.Expect("coinText", "1k");
    game.Frames(10);
    game.Expect("coinText", "1.5k");

    Store().AddCoins(-600, true); // what is paid is gone at once
    game.Expect("coinText", "900");
}

// 40, 60 and 80 lead to the first three levels.
TEST_F(TopBar, LeadsTheKingThroughHisLevels)
{
    game.Expect("kingLevText", "0");
    Store().SetExpUpgradeEvent(110); // announced first and credited later, as after a battle
    Store().AddExp(110, false);
    game.Wait(1.3);
    game.Expect("kingLevText", "1");
    game.Wait(1);
    game.Expect("kingLevText", "2");
    game.Expect("expText", "10/80");
    EXPECT_NEAR(game.Find("expBar")->Get<engine::Image>()->FillAmount(), 10.0 / 80, 1e-3);

    Store().AddExp(30, true); // credited first: it must not count twice
    EXPECT_FALSE(game.Find("kingLevAwardRedObj"));
    game.Wait(3);
    game.Expect("expText", "40/80");
    EXPECT_TRUE(game.Find("kingLevAwardRedObj")) << "two levels still have something to give";
}

TEST(TopBarInBattle, DoesNotLeadToTheShop)
{
    Driver game({.open = {static_cast<int>(SystemOpenId::Coin), static_cast<int>(SystemOpenId::Shop)}});
    const Given given(game);
    given.Camp(1, 3);
    game.Until("StartBtn", 30);
    EXPECT_TRUE(game.Find("coinPlusBtn"));
    game.Tap("StartBtn");
    game.Wait(2);
    EXPECT_TRUE(game.Find("CurrencyUIForm/coinObj"));
    EXPECT_FALSE(game.Find("coinPlusBtn"));
}

} // namespace
} // namespace Corvane
