// Beyond the last age there is nothing yet: no offer leads there, and whoever stands there all the same comes back.

#include "badges/RedPointManager.h"
#include "battle/bases/BaseManager.h"
#include "battle/combat/IDamageable.h"
#include "driver/Driver.h"
#include "driver/Given.h"
#include "engine/platform/Store.h"
#include "state/CurrencyManager.h"
#include "state/SystemOpenId.h"

#include <filesystem>
#include <fmt/format.h>
#include <gtest/gtest.h>

namespace Corvane
{
namespace
{

constexpr int TimelineRune = 33; // leads out of an age at once

// Goes from the main screen through a won battle and back to it. The enemy base falls to one
// enormous hit, so the outcome depends neither on soldiers nor on luck.
void WinBattle(Driver& game)
{
    game.Tap("StartBtn");
    game.Until("spawnButton", 5);
    BaseManager::Instance()->EnemyBase->Object().Get<IDamageable>()->TakeDamage({.BaseDamage = 1e30});
    game.Until("LevelCompleteForm/ConfirmButton", 10);
    game.Tap("LevelCompleteForm/ConfirmButton");
    // The button can be found while the loading screen still lies above it, so both are asked for.
    game.Until([&] { return game.Find("StartBtn") && !game.Find("LoadingForm"); }, 10, "no way back");
    game.Wait(4); // the coins fly home
}

struct EndOfStory : testing::TestWithParam<int> // how many ages before the last one
{
    EndOfStory()
    {
        const Given given(game);
        // 0 begins in the last age and 1 in the one before: if the last were 9, that would be 9
        // and 8.
        chapter = Given::LastChapter() - GetParam();
        given.Rune(TimelineRune, 1);
        given.Hero(1, 3, 0); // or he would be offered one before the battle
        given.Camp(chapter, 3);
        given.Stage(chapter, 3);
        game.Until("StartBtn", 30);
    }

    Driver game;
    int chapter = 0;
};

TEST_P(EndOfStory, OnlyAnAgeThatExistsIsOffered)
{
    WinBattle(game);
    const bool isOffered = game.Find("SkipTimelineForm");
    // The same battle is won in both cases, and the offer may appear only where another age
    // follows.
    EXPECT_EQ(isOffered, chapter < Given::LastChapter());
    if (!isOffered)
        return;
    // Set by hand, so that the check below proves that the journey clears it.
    Store().SetLastPassed(1);
    game.Tap("SkipTimelineForm/ConfirmButton");
    game.Until("StartBtn", 10);
    // An id is made of side, age and building: a journey from age 4 must end at PlayersSide + 501,
    // the first building of age 5.
    EXPECT_EQ(Store().GetPlayerBuildingDRID(), CurrencyManager::PlayersSide + (chapter + 1) * 100 + 1);
    EXPECT_FALSE(Store().IsLastPassed()) << "nobody has beaten the last stage of the new age";
}

INSTANTIATE_TEST_SUITE_P(AgesLeft, EndOfStory, testing::Values(0, 1));

// Two games run one after the other on the same folder. The first ends while the story is still
// open, and the second must open it again by itself.
TEST(LastBattle, EndsTheStoryOnceAndPromisesNothingMore)
{
    const std::string folder = testing::TempDir() + "last-battle";
    // A save left by an earlier run would be loaded otherwise.
    std::filesystem::remove_all(folder);
    {
        Driver game({.data = folder});
        const Given given(game);
        given.Hero(1, 3, 0);
        given.Camp(Given::LastChapter(), 6);
        given.Stage(Given::LastChapter(), 6);
        game.Until("StartBtn", 30);
        WinBattle(game);
        game.Until("StoryDialogForm/m_ContinueButton", 5);
    } // the last scene waits for whoever has left it
    Driver game({.data = folder});
    game.Until("StoryDialogForm/m_ContinueButton", 30);
    // The finish button is tried first in each round, and the loop ends only when it has taken a
    // tap.
    while (!game.TapIfPossible("m_FinishButton")) {
        game.TapIfPossible("m_ContinueButton");
        game.Wait(0.3);
    }
    game.Until("StartBtn", 5);
    game.Expect("chapterBuildingText", fmt::format("Battle {}-6", Given::LastChapter()));
    EXPECT_FALSE(RedPointManager::GetRedPointVisible(RedPointId::Evolution_Evolution));

    // The last stage can be won again, but its story must not come a second time.
    WinBattle(game);
    EXPECT_FALSE(game.Find("StoryDialogForm"));
}

TEST(LastHome, IsWhereASaveFromBeyondReturns)
{
    const std::string folder = testing::TempDir() + "beyond";
    std::filesystem::remove_all(folder);
    int chapter = 0;
    {
        Driver game({.data = folder});
        const Given given(game);
        chapter = Given::LastChapter();
        given.Hero(1, 3, 0);
        given.Camp(chapter + 1, 1);
        given.Stage(chapter + 1, 1);
        // The game runs once with this impossible place before it closes, and the next Driver
        // starts from the folder it leaves behind.
        game.Frames(1);
    }
    Driver game({.data = folder, .open = {static_cast<int>(SystemOpenId::UpgradleChapter)}});
    game.Until("StartBtn", 30);
    // Age and building are compared as one number: building 6 of age 9 gives 906.
    EXPECT_EQ(Store().GetPlayerChapter() * 100 + Store().GetPlayerBuild(), chapter * 100 + 6);
    EXPECT_EQ(Store().GetEnemyChapter() * 100 + Store().GetEnemyBuild(), chapter * 100 + 6);
    EXPECT_EQ(Store().GetEnemyBuildCur(), 6);

    // The stage is passed and coins are plentiful, so only the missing next age can keep the red
    // point away.
    Store().SetLastPassed(1);
    Store().AddCoins(1e9, true);
    EXPECT_FALSE(RedPointManager::GetRedPointVisible(RedPointId::Evolution_Evolution))
        << "there is nothing to evolve into";
    game.Expect("chapterBuildingText", "Battle " + std::to_string(chapter) + "-6");
}

} // namespace
} // namespace Corvane
