/*
 * Checks the two screens that cover a wait: the curtain, whose events are counted while it is up
 * and after it has gone, and the title, whose progress is set by hand.
 */
#include "battle/GameManager.h"
#include "core/screens/UIExtension.h"
#include "driver/Driver.h"
#include "shell/StartForm.h"
#include "state/BattleState.h"
#include "state/CurrencyManager.h"

#include <gtest/gtest.h>

namespace Corvane
{

// The curtain leads home, unless it leads into an activity: then its battlefield stays, and so does the main screen.
TEST(Loading, AnnouncesTheWayHomeOnly)
{
    Driver game;
    game.Until("StartBtn", 30);
    // Never reset: both stay 0 through the first round, which enters an activity, and reach 1 in
    // the second.
    int hidden = 0, ended = 0;
    const engine::Subscription hides = BattleState::OnHideActivityMap.Subscribe([&] { ++hidden; });
    const engine::Subscription ends = GameManager::OnLoadingEnd.Subscribe([&] { ++ended; });
    for (const bool entersActivity : {true, false}) {
        UIExtension::OpenUIForm(UIFormId::LoadingForm, entersActivity);
        game.Wait(1.5);
        EXPECT_TRUE(game.Find("LoadingForm"));
        // The map is hidden while the curtain still covers it; the end is announced only by the
        // time it has gone.
        EXPECT_EQ(hidden, !entersActivity);
        EXPECT_EQ(ended, 0);
        game.Wait(0.2);
        EXPECT_FALSE(game.Find("LoadingForm"));
        EXPECT_EQ(ended, !entersActivity);
    }
}

TEST(Loading, IsCompleteAtAHundredPercentAndNotBefore)
{
    Driver game;
    game.Until("StartBtn", 30);
    UIExtension::OpenUIForm(UIFormId::StartForm);
    game.Until([&] { return game.Find("StartForm"); }, 1, "the title does not open");
    auto& title = *game.Find("StartForm")->Get<StartForm>();
    // 99.9 percent must be cut to 99, since rounding would show 100 too early.
    title.SetProcess(0.999f);
    game.Wait(1);
    game.Expect("m_ProText", "Loading...(99%)");
    EXPECT_FALSE(StartForm::IsProgressComplete);
    title.SetProcess(1);
    EXPECT_TRUE(StartForm::IsProgressComplete);
}

} // namespace Corvane
