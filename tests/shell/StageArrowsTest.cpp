// The arrows beside the Start button.

#include "battle/GameManager.h"
#include "driver/Driver.h"
#include "driver/Given.h"
#include "state/CurrencyManager.h"

#include <gtest/gtest.h>

namespace Corvane
{
namespace
{

// The enemy begins anew with it.
void ExpectNoArrowAfter(void (*change)(CurrencyManager&))
{
    Driver game;
    const Given given(game);
    given.Stage(1, 5);
    game.Until("LeftBtn", 30);
    change(CurrencyManager::Instance());
    game.Wait(4);
    EXPECT_FALSE(game.Find("LeftBtn"));
}

TEST(StageArrows, LeadNowhereAfterAnEvolution)
{
    ExpectNoArrowAfter([](CurrencyManager& store) { store.UpgradeCivilizationData(); });
}

TEST(StageArrows, LeadNowhereAfterASkippedAge)
{
    ExpectNoArrowAfter([](CurrencyManager& store) {
        store.AddEnemyBuild(CurrencyManager::BuildingsInChapter, true);
        GameManager::Instance()->SkipTimeline();
    });
}

} // namespace
} // namespace Corvane
