// A new player who taps what the tutorial lights, takes the first card of each choice, and buys soldiers while nothing
// is lit. He must not lose his first two battles, or he leaves.

#include "driver/Driver.h"
#include "engine/base/Clock.h"
#include "state/CurrencyManager.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

namespace Corvane
{
namespace
{

constexpr double HalfAnHour = 1800;

class Newcomer
{
public:
    explicit Newcomer(uint64_t seed) : m_Game({.seed = seed, .newcomer = true})
    {
        m_Game.Until("m_SkipButton", 20);
        m_Game.Tap("m_SkipButton");
        m_Game.Until("ConfirmCancel/ConfirmButton", 2);
        m_Game.Tap("ConfirmCancel/ConfirmButton");
    }

    // Whatever there is to do between two battles, and the next one.
    bool PlayOn()
    {
        const int won = Store().GetBattleWin();
        const int fought = Store().battleIn;
        for (double quiet = 0; Store().battleIn == fought; quiet += 0.5) {
            if (const std::string lit = m_Game.Lit(); !lit.empty()) {
                m_Game.Tap(lit);
                diary += "follows to " + lit.substr(lit.rfind('/') + 1) + "\n";
                quiet = 0;
            } else if (TapsAny({"m_FinishButton", "m_ContinueButton", "CivilizationForm/_btn",
                                "CardAwardForm/closeButton", "DailyBouns/closeButton", "QuestSystemForm/closeButton",
                                "_buy2Button", "_buy3Button"}))
                quiet = 0;
            else if (quiet > 4 && TapsAny({"StartBtn", "_missionButton"}))
                quiet = 0;
            if (quiet > 60)
                throw std::runtime_error("he does not know what to do any more\n" + diary);
            m_Game.Wait(0.5);
        }
        m_Game.Fight(300);
        m_Game.TapIfPossible("LevelCompleteForm/ConfirmButton");
        m_Game.Until([this] { return m_Game.Find("StartBtn"); }, 10, "the main screen");
        const bool hasWon = Store().GetBattleWin() > won;
        diary += fmt::format("{:.0f} s: {} with building {}\n", engine::Clock::RealTime(), hasWon ? "won" : "lost",
                             Store().GetPlayerBuild());
        return hasWon;
    }

    static CurrencyManager& Store() { return CurrencyManager::Instance(); }

    std::string diary;

private:
    // A soldier is bought when that costs something, and not when his button is tapped in vain.
    bool TapsAny(std::initializer_list<const char*> names)
    {
        for (const char* name : names) {
            const double before = Store().GetCoins();
            if (m_Game.TapIfPossible(name) &&
                (!std::string_view(name).starts_with("_buy") || Store().GetCoins() < before))
                return true;
        }
        return false;
    }

    Driver m_Game;
};

class NewcomerTest : public testing::TestWithParam<uint64_t>
{
};

TEST_P(NewcomerTest, WinsByFollowingTheGuides)
{
    Newcomer player(GetParam());
    EXPECT_TRUE(player.PlayOn()) << player.diary;
    EXPECT_TRUE(player.PlayOn()) << player.diary;
    player.PlayOn();
    player.PlayOn();
    EXPECT_GE(Newcomer::Store().GetPlayerBuild(), 2) << "evolves after the third\n" << player.diary;
    while (engine::Clock::RealTime() < HalfAnHour && Newcomer::Store().GetPlayerBuild() < 3)
        player.PlayOn();
    EXPECT_EQ(Newcomer::Store().GetPlayerBuild(), 3) << player.diary;
}

INSTANTIATE_TEST_SUITE_P(Seeds, NewcomerTest, testing::Range<uint64_t>(1, 4));

} // namespace
} // namespace Corvane
