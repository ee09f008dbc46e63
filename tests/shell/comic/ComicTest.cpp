/*
 * Lets a newcomer's game run into the intro comic and checks when it comes, how long it stays and
 * what keeps it open. Each test has a game of its own, waits for the comic's form and then steps
 * on in game time. The answers come from the forms on show and from the comic component itself.
 */
#include "core/GameEntry.h"
#include "core/screens/UIExtension.h"
#include "driver/Driver.h"
#include "engine/anim/Skeleton.h"
#include "engine/sound/Sounds.h"
#include "guides/IntroComicComponent.h"

#include <algorithm>
#include <gtest/gtest.h>

namespace Corvane
{
namespace
{

bool IsPlaying(const std::string& tune)
{
    return std::ranges::any_of(engine::Sounds::NowPlaying(),
                               [&](const auto& sound) { return sound.asset.find(tune) != std::string::npos; });
}

struct ComicTest : testing::Test
{
    // How long the open comic goes on.
    double SecondsToItsEnd()
    {
        // Stops at 60 seconds, so that a comic that stays open gives a number outside the callers'
        // bounds instead of an endless loop.
        double seconds = 0;
        for (; game.Find("IntroComicForm") && seconds < 60; seconds += 0.1)
            game.Wait(0.1);
        return seconds;
    }

    Driver game{{.newcomer = true}};
};

TEST_F(ComicTest, ComesBetweenTheTitleAndTheMainScreenAndOnlyOnce)
{
    game.Until([&] { return game.Find("StartForm"); }, 30, "the title does not open");
    while (!game.Find("IntroComicForm")) {
        game.Frames(1);
        ASSERT_TRUE(game.Find("StartForm") || game.Find("IntroComicForm")) << "the main screen shows through";
        ASSERT_FALSE(IsPlaying("Valley"));
    }
    EXPECT_TRUE(GameEntry::IntroComic->ShouldBlockGuide());
    const double seconds = SecondsToItsEnd();
    EXPECT_GT(seconds, 24);
    EXPECT_LT(seconds, 30);
    EXPECT_FALSE(GameEntry::IntroComic->ShouldBlockGuide());
    game.Until("StartBtn", 1);
}

TEST_F(ComicTest, PicturesWithoutMovementsStayForTheirTime)
{
    game.Until([&] { return game.Find("IntroComicForm"); }, 30, "the comic does not open");
    while (const auto* scene = game.Find("IntroComicForm")->GetBelow<engine::Skeleton>())
        scene->Object().Destroy();
    // 22 seconds, and so less than the 24 that the first test demands with the movements in place.
    EXPECT_NEAR(SecondsToItsEnd(), 8 * 2.5 + 2, 0.3);
}

// The question must not outlive the comic: its answer would skip something else.
TEST_F(ComicTest, ItsEndWaitsForTheQuestionWhetherToSkip)
{
    game.Until("m_SkipButton", 30);
    game.Tap("m_SkipButton");
    // Longer than the 30 seconds within which the comic ends in the first test, so what keeps it
    // open here is the question.
    game.Wait(35);
    EXPECT_TRUE(game.Find("IntroComicForm"));
    game.Tap("ConfirmCancel/CancelButton");
    game.Gone("IntroComicForm", 1);
    EXPECT_FALSE(GameEntry::IntroComic->ShouldPlayIntroComic());
}

} // namespace
} // namespace Corvane
