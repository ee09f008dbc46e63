// Somebody who fights, buys what he can, and evolves when he is stuck: half an hour of him, and his way to the end.

#include "battle/GameManager.h"
#include "driver/Driver.h"
#include "engine/base/Clock.h"
#include "state/CurrencyManager.h"
#include "upgrades/Civilization.h"

#include <fmt/format.h>
#include <gtest/gtest.h>
#include <iostream>

namespace Corvane
{
namespace
{

constexpr double HalfAnHour = 1800;

class SimplePlayer
{
public:
    SimplePlayer() { m_Game.Until("StartBtn", 30); }

    bool Fight()
    {
        Open("_missionButton");
        const int won = Store().GetBattleWin();
        diary += fmt::format("{:.0f} s: building {} against {}-{} ", engine::Clock::RealTime(),
                             Store().GetPlayerBuild(), Store().enemyChapter, Store().enemyBuildingCur);
        m_Game.Tap("StartBtn");
        m_Game.Fight(300);
        m_Game.TapIfPossible("LevelCompleteForm/ConfirmButton");
        m_Game.Until("StartBtn", 10);
        m_Game.Wait(3); // the coins fly home
        const bool hasWon = Store().GetBattleWin() > won;
        diary += fmt::format("{}, {} coins\n", hasWon ? "won" : "lost", Store().GetCoins());
        FollowGuides();
        return hasWon;
    }

    void Spend()
    {
        for (const char* offer :
             {"_buy2Button", "_buy3Button", "FoodUpgrade/upgradeButton", "HealthUpgrade/upgradeButton"})
            while (Buy(offer)) {
            }
    }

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
        Open("_upgradesButton");
        m_Game.TapIfPossible("_evolutionTog");
        m_Game.TapIfPossible("_upgradeButton");
        m_Game.TapIfPossible("_upgradeChapterButton");
        return HasEvolved();
    }

    static CurrencyManager& Store() { return CurrencyManager::Instance(); }

    std::string diary;

private:
    bool HasEvolved()
    {
        m_Game.Wait(0.2);
        if (!m_Game.Find("CivilizationForm"))
            return false;
        m_Game.Until("CivilizationForm/_btn", 5);
        m_Game.Tap("CivilizationForm/_btn");
        m_Game.Gone("CivilizationForm", 1);
        diary += "evolved\n";
        return true;
    }

    // Whoever has lost against a better house is led to his own next one, and nothing else takes a tap.
    void FollowGuides()
    {
        for (std::string lit; !(lit = m_Game.Lit()).empty(); m_Game.Wait(3)) {
            m_Game.Tap(lit);
            HasEvolved();
        }
    }

    // A tab. The bar ignores whoever taps it while its panels slide.
    void Open(const char* tab)
    {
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
    int furthest = 0, lostInARow = 0;
    while (engine::Clock::RealTime() < HalfAnHour && (store.GetPlayerBuild() < 3 || furthest < 3)) {
        const int stage = store.GetEnemyBuildCur();
        const bool won = player.Fight();
        furthest = std::max(furthest, won ? stage : 0);
        lostInARow = won ? 0 : lostInARow + 1;
        if (lostInARow < 2 || !player.Evolve())
            player.Spend();
    }
    EXPECT_EQ(store.GetPlayerBuild(), 3) << player.diary;
    EXPECT_GE(furthest, 3) << player.diary;
}

// He loses here and there, but never for long: coins or the next building lead on, until there is no further chapter.
TEST(SimplePlayer, IsNowhereStuckBeforeTheLastChaptersEnd)
{
    constexpr int MostDefeats = 5;
    SimplePlayer player;
    const CurrencyManager& store = SimplePlayer::Store();
    for (int lostInARow = 0; lostInARow <= MostDefeats;) {
        lostInARow = player.Fight() ? 0 : lostInARow + 1;
        if ((lostInARow || store.IsLastPassed()) && player.Evolve())
            lostInARow = 0;
        else if (store.IsLastPassed())
            break;
        else
            player.Spend();
    }
    std::cout << player.diary;
    EXPECT_TRUE(store.IsLastPassed()) << "stuck:\n" << player.diary;
    EXPECT_EQ(Civilization::Find(store.GetPlayerChapter() + 1, 1), nullptr);
}

TEST(SimplePlayer, WinsTheSecondStageOnlyAfterAPurchase)
{
    SimplePlayer player;
    EXPECT_TRUE(player.Fight());
    EXPECT_FALSE(player.Fight());
    EXPECT_TRUE(player.Buy("_buy2Button"));
    player.Spend();
    EXPECT_TRUE(player.Fight());
}

} // namespace
} // namespace Corvane
