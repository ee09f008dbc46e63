// Half an hour of somebody who fights, buys what he can, and evolves when he is stuck.

#include "battle_flow/GameManager.h"
#include "driver/Driver.h"
#include "engine/base/Clock.h"
#include "state/CurrencyManager.h"

#include <fmt/format.h>
#include <gtest/gtest.h>
#include <iostream>

namespace Corvane
{
namespace
{

// Plays the real screens with a simple strategy and checks how far it leads. SimplePlayer turns
// taps into Fight, Buy, Spend and Evolve, and each of these judges its success by what changed in
// CurrencyManager, not by what the screen shows. The long test repeats fights and purchases until
// its goal or this time is reached; the short one fixes the order of the first wins and losses.
constexpr double HalfAnHour = 1800;

class SimplePlayer
{
public:
    SimplePlayer() { m_Game.Until("StartBtn", 30); }

    // Won means that the count of wins has risen since before the tap. The award form is tapped
    // only if it can be, and the start button's return marks the end either way.
    bool Fight()
    {
        Open("_missionButton");
        const int won = Store().GetBattleWin();
        m_Game.Tap("StartBtn");
        m_Game.Fight(300);
        m_Game.TapIfPossible("LevelCompleteForm/ConfirmButton");
        m_Game.Until("StartBtn", 10);
        m_Game.Wait(3); // the coins fly home
        return Store().GetBattleWin() > won;
    }

    // Buys each offer until its purchase fails, then turns to the next, so the earlier offers get
    // the coins first.
    void Spend()
    {
        for (const char* offer :
             {"_buy2Button", "_buy3Button", "FoodUpgrade/upgradeButton", "HealthUpgrade/upgradeButton"})
            while (Buy(offer)) {
            }
    }

    // A purchase shows in falling coins. An offer that cannot be tapped or paid leaves them as
    // they were, which gives false and ends the loop in Spend.
    bool Buy(const char* offer)
    {
        Open("_upgradesButton");
        m_Game.TapIfPossible("_upgradeTog"); // whoever has lost is shown the other page first
        const double before = Store().GetCoins();
        m_Game.TapIfPossible(offer);
        return Store().GetCoins() < before;
    }

    bool Evolve()
    {
        const int building = Store().GetPlayerBuild();
        Open("_upgradesButton");
        m_Game.TapIfPossible("_evolutionTog");
        m_Game.TapIfPossible("_upgradeButton");
        // Gives the form time to appear; without an evolution there is none, and the building
        // stays the same.
        m_Game.Wait(0.2);
        if (m_Game.Find("CivilizationForm")) {
            m_Game.Until("CivilizationForm/_btn", 5);
            m_Game.Tap("CivilizationForm/_btn");
            m_Game.Gone("CivilizationForm", 1);
        }
        return Store().GetPlayerBuild() > building;
    }

    static CurrencyManager& Store() { return CurrencyManager::Instance(); }

private:
    // A tab. The bar ignores whoever taps it while its panels slide.
    void Open(const char* tab)
    {
        // Waits only after a real tap, long enough for the panels to come to rest before the next
        // one.
        if (m_Game.TapIfPossible(tab))
            m_Game.Wait(1.1);
    }

    Driver m_Game;
};

// The first three stages fall, and the third building stands.
TEST(SimplePlayer, GetsFarInHalfAnHour)
{
    SimplePlayer player;
    CurrencyManager& store = SimplePlayer::Store();
    std::string diary;
    int furthest = 0, lostInARow = 0;
    while (engine::Clock::RealTime() < HalfAnHour && (store.GetPlayerBuild() < 3 || furthest < 3)) {
        // Read before the fight, since a win may move him on to another stage.
        const int stage = store.GetEnemyBuildCur();
        const bool won = player.Fight();
        furthest = std::max(furthest, won ? stage : 0);
        lostInARow = won ? 0 : lostInARow + 1;
        diary += fmt::format("{:.0f} s: building {}, 1-{} {}, {} coins\n", engine::Clock::RealTime(),
                             store.GetPlayerBuild(), stage, won ? "won" : "lost", store.GetCoins());
        // Evolving is tried from the second loss in a row. If it fails, he spends his coins
        // instead, so no round passes without an attempt to grow stronger.
        if (lostInARow > 1 && player.Evolve())
            diary += "evolved\n";
        else
            player.Spend();
    }
    std::cout << diary;
    EXPECT_EQ(store.GetPlayerBuild(), 3) << diary;
    EXPECT_GE(furthest, 3) << diary;
}

TEST(SimplePlayer, WinsTheSecondStageOnlyAfterAPurchase)
{
    SimplePlayer player;
    EXPECT_TRUE(player.Fight());
    // He loses twice with nothing bought in between, so the win at the end is owed to the
    // purchases.
    EXPECT_FALSE(player.Fight());
    EXPECT_FALSE(player.Fight());
    EXPECT_TRUE(player.Buy("_buy2Button"));
    player.Spend();
    EXPECT_TRUE(player.Fight());
}

} // namespace
} // namespace Corvane
