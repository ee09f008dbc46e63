// The arrows beside the Start button.

#include "driver/Driver.h"
#include "driver/Given.h"
#include "state/CurrencyManager.h"

#include <gtest/gtest.h>

namespace Corvane
{
namespace
{

TEST(StageArrows, LeadNowhereAfterAnEvolution)
{
    Driver game;
    const Given given(game);
    given.Stage(1, 5);
    game.Until("StartBtn", 30);
    game.Until("LeftBtn", 5);
    CurrencyManager::Instance().UpgradeCivilizationData(); // the enemy begins anew
    game.Wait(1);
    EXPECT_FALSE(game.Find("LeftBtn"));
}

} // namespace
} // namespace Corvane
