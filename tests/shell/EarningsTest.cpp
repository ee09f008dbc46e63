// The way of a battle's earnings into the wallet.

#include "battle/GameManager.h"
#include "core/GameEntry.h"
#include "driver/Driver.h"
#include "rewards/DropCoin.h"
#include "state/CurrencyManager.h"

#include <filesystem>
#include <gtest/gtest.h>
#include <unistd.h>

namespace Corvane
{
namespace
{

// As after a battle, without the battle.
void ComeHomeWith(Driver& game, double coins, int others)
{
    // All earnings are added while the button is off, so they are complete when it comes back.
    engine::SceneObject& button = *game.Find("StartBtn");
    button.SetActive(false);
    Store().AddBattleCoins(coins);
    Store().AddBattleExp(others);
    Store().AddBattleDovelBottles(others);
    Store().AddBattleTrophy(others);
    button.SetActive(true);
}

// All rounds share one game and the expected sums keep growing: after the second round the wallet
// must hold 2468 coins more than at the start, and 6 of each other kind. A loss or a double credit
// in one round therefore shows in the later ones too.
TEST(Earnings, CountOnceWheneverTheNextBattleStarts)
{
    Driver game;
    game.Until("StartBtn", 30);
    Store().AddBattleIn(1);
    double coins = Store().GetCoins();
    int others = 0;
    // Before the first icon, between the icons, while the first kinds are credited and the last are not, after all.
    for (const int frames : {0, 1, 10, 62, 64, 66, 70, 79, 81, 120}) {
        ComeHomeWith(game, 1234, 3);
        coins += 1234;
        others += 3;
        game.Frames(frames);
        game.Tap("StartBtn");
        // The tap may come halfway through the crediting, so only the sum of wallet and battle
        // earnings is certain here.
        EXPECT_EQ(Store().GetCoins() + Store().GetBattleCoins(), coins) << frames;
        EXPECT_EQ(Store().GetExp() + Store().GetBattleExp(), others) << frames;

        // Ends the battle at once. Three seconds after the return everything must be in the
        // wallet.
        GameManager::Instance()->LevelFail(500, true);
        game.Until("StartBtn", 5);
        game.Wait(3);
        EXPECT_EQ(Store().GetCoins(), coins) << frames;
        EXPECT_EQ(Store().GetExp(), others) << frames;
        EXPECT_EQ(Store().GetDovelBottles(), others) << frames;
        EXPECT_EQ(Store().GetTrophy(), others) << frames;
        EXPECT_EQ(Store().GetBattleCoins(), 0) << frames;
    }
}

// Each round ends the game at another moment of the flight, and the next one starts from the same
// data. In the end 10 + 4 * 1234 = 4946 coins must be there, none lost and none paid twice.
TEST(Earnings, SurviveTheEndOfTheGame)
{
    Driver::Options options;
    options.data = testing::TempDir() + "earnings-" + std::to_string(getpid());
    double coins = 10; // what everybody begins with
    for (const int frames : {0, 30, 70, 85}) {
        Driver game(options);
        game.Until("StartBtn", 30);
        ComeHomeWith(game, 1234, 0);
        coins += 1234;
        game.Frames(frames);
    }
    {
        // The braces end this game before its folder is removed.
        Driver game(options);
        game.Until("StartBtn", 30);
        game.Wait(3);
        EXPECT_EQ(Store().GetCoins(), coins);
    }
    std::filesystem::remove_all(options.data);
}

TEST(Earnings, FlyAsAHandfulOfIcons)
{
    Driver game;
    game.Until("StartBtn", 30);
    Store().AddBattleIn(1);
    const struct
    {
        // Half a coin still gets an icon, three coins get one each, and 1234 get no more than 20.
        double coins;
        int icons;
    } cases[] = {{0.5, 1}, {3, 3}, {1234, 20}};
    for (const auto& [coins, icons] : cases) {
        const double before = Store().GetCoins();
        ComeHomeWith(game, coins, 0);
        game.Frames(25);
        int flying = 0;
        for (const auto& entity : GameEntry::Entity->GetAllLoadedEntities())
            flying += dynamic_cast<DropCoin*>(entity.Get()) != nullptr;
        EXPECT_EQ(flying, icons);
        game.Wait(3);
        EXPECT_EQ(Store().GetCoins(), before + coins);
    }
}

} // namespace
} // namespace Corvane
