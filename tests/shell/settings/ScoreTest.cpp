/*
 * Gives stars in the form that asks for them and checks where they lead: one star just closes it,
 * four also open the build's RateUrl. OwnBuild catches the address in place of a browser. The
 * fixture's constructor waits for the form, so each test starts with it open.
 */
#include "driver/Driver.h"
#include "engine/ui/Button.h"
#include "shell/settings/OwnBuild.h"
#include "state/CurrencyManager.h"
#include "state/SystemOpenId.h"

#include <gtest/gtest.h>

namespace Corvane
{
namespace
{

class Score : public testing::Test
{
protected:
    Score() { game.Until("ScoreForm/closeButton", 30); } // once, as soon as its feature is open

    void Give(int stars)
    {
        game.Wait(0.3);
        game.Tap("Star" + std::to_string(stars) + "/StarButton");
    }
    int Lit() const
    {
        // A star counts as lit when its child Star can be found.
        int lit = 0;
        for (int star = 1; star <= 5; ++star)
            lit += game.Find("Star" + std::to_string(star) + "/StarButton/Star") != nullptr;
        return lit;
    }

    // Stands before the game, since members are made in this order and the driver must start with
    // the changed environment.
    OwnBuild build{R"({"RateUrl": "https://ours/rate"})"};
    Driver game{{.open = {static_cast<int>(SystemOpenId::Coin), static_cast<int>(SystemOpenId::ScoreForm)}}};
};

TEST_F(Score, FewStarsStayAmongUs)
{
    EXPECT_FALSE(game.Find("scoreButton")->Get<engine::Button>()->IsInteractable());
    Give(3);
    EXPECT_EQ(Lit(), 3);
    // Fewer stars after more put the others out.
    Give(1);
    EXPECT_EQ(Lit(), 1);
    game.Tap("scoreButton");
    game.Gone("ScoreForm", 1);
    EXPECT_EQ(build.TakeOpened(), "");
}

TEST_F(Score, ManyStarsLeadOn)
{
    Give(4);
    game.Tap("scoreButton");
    game.Gone("ScoreForm", 1);
    EXPECT_EQ(build.TakeOpened(), "https://ours/rate");

    CurrencyManager::OnUpgradeCivilization.Raise(); // the main screen looks again at what is due
    game.Wait(0.5);
    EXPECT_FALSE(game.Find("ScoreForm"));
    game.Tap("settingObj");
    game.Until("RateUs", 1);
    game.Wait(0.3);
    game.Tap("RateUs");
    game.Until("ScoreForm/closeButton", 1);
    // Opened by hand, the form does not remember the four stars given before.
    EXPECT_EQ(Lit(), 0);
}

} // namespace
} // namespace Corvane
