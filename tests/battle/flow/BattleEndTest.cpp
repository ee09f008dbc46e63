// The ways out of a battle, and what a player may do while it is being decided.

#include "battle/GameManager.h"
#include "battle/bases/BaseManager.h"
#include "battle/bases/EnemyBaseHealth.h"
#include "battle/bases/PlayerBaseHealth.h"
#include "battle/units/EnemyHealth.h"
#include "battle/units/GFEnemy.h"
#include "core/GameEntry.h"
#include "driver/MainScreen.h"
#include "engine/FrameLoop.h"
#include "engine/base/Clock.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Touch.h"
#include "state/CurrencyManager.h"

#include <gtest/gtest.h>

namespace Corvane
{
namespace
{

// Every test here begins inside a running battle, because the constructor already starts one. The
// helpers decide the battle and walk through the settlement back to the main screen.
class BattleEnd : public MainScreen
{
protected:
    BattleEnd()
    {
        Store().AddBattleIn(1); // battles can be left from the second one on
        Start();
    }

    // Needs the main screen, so a test may call it again only after it has come home. It returns
    // once the exit button is there, when the battle can be left.
    void Start()
    {
        game.Tap("StartBtn");
        game.Until("exitButton", 2);
    }

    // Strikes one blow worth exactly the health that is left, so the fall goes through TakeDamage
    // like a real hit instead of being set from outside. Health can be any component with
    // currentHealth and TakeDamage; bases and enemies both use it.
    template <class Health>
    static void Fell(const engine::Component& base)
    {
        auto& health = *base.Object().Get<Health>();
        DamageData blow;
        blow.AttackerName = "[Entity 1]";
        blow.BaseDamage = health.currentHealth;
        health.TakeDamage(blow);
    }
    static void Win() { Fell<EnemyBaseHealth>(*BaseManager::Instance()->EnemyBase); }
    static void Lose() { Fell<PlayerBaseHealth>(*BaseManager::Instance()->PlayerBase); }

    // The banner also chooses the title to expect: "winObj/Title" must read "Victory!", and
    // whatever else is passed must read "Defeat". It ends on the main screen and checks that no
    // question about leaving has survived the battle.
    void Claim(const std::string& banner)
    {
        game.Until("LevelCompleteForm/ConfirmButton", 5);
        game.Expect(banner, banner == "winObj/Title" ? "Victory!" : "Defeat");
        game.Tap("LevelCompleteForm/ConfirmButton");
        game.Until("StartBtn", 5);
        EXPECT_FALSE(game.Find("LevelExitForm"));
    }
};

// The win is decided before the exit is confirmed, so the confirmation may only close its
// question. Had it counted as leaving, the settlement would show a defeat, and the enemy's
// building would not have moved from 1 to 2.
TEST_F(BattleEnd, LeavingComesTooLateAfterAWin)
{
    Win();
    game.Wait(0.5);
    game.Tap("exitButton");
    game.Until("LevelExitForm/ConfirmButton", 1);
    game.Tap("LevelExitForm/ConfirmButton");
    game.Gone("LevelExitForm", 1);
    Claim("winObj/Title");
    EXPECT_EQ(Store().GetBattleWin(), 1);
    EXPECT_EQ(Store().GetBattleFail(), 0);
    EXPECT_EQ(Store().GetEnemyBuild(), 2);
}

// Two thumbs ask for the double of what they claim, and a card might pay for it.
TEST_F(BattleEnd, TheClaimedIsNotDoubled)
{
    Store().AddAdsCard(1);
    Win();
    game.Until("LevelCompleteForm/videoBtn", 5);
    game.Wait(0.5); // it lets a second tap pass
    const char* const buttons[] = {"LevelCompleteForm/videoBtn", "LevelCompleteForm/ConfirmButton"};
    // The touches get the ids 1 and 2 and are both down before a frame runs, so neither button has
    // a head start. They are released together two frames later.
    for (int thumb : {0, 1})
        engine::Touch::Press(thumb + 1, engine::Touch::MiddleOf(*game.Find(buttons[thumb])));
    game.Frames(2);
    for (int thumb : {0, 1})
        engine::Touch::Release(thumb + 1);
    game.Until("StartBtn", 5);
    EXPECT_FALSE(game.Find("DialogForm"));
    EXPECT_FALSE(engine::Clock::IsPaused());
    // The card is still there, so the doubling was not paid for, and the dialog and pause checks
    // above show that nothing was left open on the way home.
    EXPECT_EQ(Store().GetAdsCard(), 1);
}

// An hour in the background would decide it without the player.
TEST_F(BattleEnd, AMinimisedBattleStandsStill)
{
    game.Wait(5);
    const double now = engine::Clock::GameTime(), real = engine::Clock::RealTime();
    // Each unseen step is worth one second: the real clock must gain all 3600, the game clock
    // none. Both comparisons are exact, so even a single step that leaked into the game would
    // show.
    for (int i = 0; i < 3600; ++i)
        engine::FrameLoop::RunUnseen(1);
    EXPECT_EQ(engine::Clock::GameTime(), now);
    EXPECT_EQ(engine::Clock::RealTime(), real + 3600);
    EXPECT_FALSE(GameManager::IsBattleEnd());
}

// The battle is won while the question is still open. Claim does the decisive check, as it fails
// if the question is still there on the main screen.
TEST_F(BattleEnd, AWinAnswersTheQuestionWhetherToLeave)
{
    game.Tap("exitButton");
    game.Until("LevelExitForm/ConfirmButton", 1);
    Win();
    Claim("winObj/Title");
    EXPECT_EQ(Store().GetBattleWin(), 1);
    EXPECT_EQ(Store().GetEnemyBuild(), 2);
}

TEST_F(BattleEnd, WhatFallsOnTheWayHomeDecidesNothing)
{
    game.Tap("exitButton");
    game.Until("LevelExitForm/ConfirmButton", 1);
    game.Tap("LevelExitForm/ConfirmButton"); // nothing earned: straight home
    game.Wait(0.5);
    // Half a second after the player has left, both bases fall. Only the leaving may count: no
    // win, one defeat rather than two, and the enemy still at building 1.
    Win();
    Lose();
    game.Until("StartBtn", 5);
    game.Wait(5);
    EXPECT_FALSE(game.Find("LevelCompleteForm"));
    EXPECT_EQ(Store().GetBattleWin(), 0);
    EXPECT_EQ(Store().GetBattleFail(), 1);
    EXPECT_EQ(Store().GetEnemyBuild(), 1);
}

// Without coins there is no settlement, which otherwise slows a fast battle down.
TEST_F(BattleEnd, AnEmptyHandedLoserGoesHomeAtNormalSpeedAndMeetsEnemiesAgain)
{
    // The speed has to differ from 1 beforehand, or the check after the defeat would prove
    // nothing.
    GameEntry::Base->SetGameSpeed(1.15f);
    Lose();
    EXPECT_EQ(GameEntry::Base->GameSpeed(), 1);
    game.Until("StartBtn", 5);

    Start();
    const auto enemies = [] { return GameEntry::Entity->EntityCount("GFEnemy"); };
    // Nobody from the lost battle may be left over in the new one. Only after that does the wait
    // for somebody to come mean that new enemies are being sent.
    EXPECT_EQ(enemies(), 0);
    game.Until([&] { return enemies() > 0; }, 10, "nobody comes");
}

// He would try the same again.
TEST_F(BattleEnd, WhoeverIsAStepBehindIsTold)
{
    Store().RestoreBattleIn(5); // evolutions open
    // Sets the furthest and the current home of the enemy alike, while the player stays at home 1.
    // These are the 3 and the 1 that the advice names.
    Store().enemyBuilding = Store().enemyBuildingCur = 3;
    // One coin is enough to bring up the settlement, and the advice is shown there.
    Store().AddBattleCoins(1);
    Lose();
    game.Until("LevelCompleteForm/ConfirmButton", 5);
    EXPECT_TRUE(game.TextOf("Advice/Bubble/m_DialogText").starts_with("They already have home 3, you have home 1."));
    Claim("failObj/Title");
}

// Loses one battle per row and compares only the beginning of the advice, so its remaining words
// are free to change. The rows differ in whether the third kind of soldier is enabled and in the
// enemy's age and stage.
TEST_F(BattleEnd, ADefeatSaysWhatWouldWin)
{
    struct Case
    {
        bool hasAllSoldiers;
        int age, stage;
        const char* words;
    };
    for (const Case& now : {Case{false, 1, 1, "You need all three kinds"}, // how to use the others helps nobody yet
                            {true, 1, 1, "Save food for the big one!"},
                            {true, 10, 2, "They are slow"}, // those of the third age are back
                            {true, 10, 6, "You have met them all"}})
    {
        SCOPED_TRACE(now.words);
        // The first row uses the battle that the constructor has started. Claim ends each row on
        // the main screen, so the later ones need a new battle.
        if (!game.Find("exitButton"))
            Start();
        Store().SetPlayerEnabled(2, true);
        Store().SetPlayerEnabled(3, now.hasAllSoldiers);
        game.Wait(5); // settlements are that far apart
        Store().AddBattleCoins(1);
        // The enemy's age and stage are swapped only for the defeat and its advice. They are put
        // back before Claim goes home, so the next battle starts from the true ones and not from,
        // say, age 10.
        const int age = std::exchange(Store().enemyChapter, now.age);
        const int stage = std::exchange(Store().enemyBuildingCur, now.stage);
        Lose();
        game.Until("LevelCompleteForm/ConfirmButton", 5);
        EXPECT_TRUE(game.TextOf("Advice/Bubble/m_DialogText").starts_with(now.words));
        Store().enemyChapter = age;
        Store().enemyBuildingCur = stage;
        Claim("failObj/Title");
    }
}

TEST_F(BattleEnd, OldBattlesSayThatTheyBringLess)
{
    // The same battle, number 1, is won twice. While it is the furthest it brings 40 experience;
    // once battle 2 has been reached it brings 8, a fifth of that, and the mark for old finds
    // appears.
    for (const int furthest : {1, 2}) {
        SCOPED_TRACE(furthest);
        Store().enemyBuilding = furthest;
        Store().enemyBuildingCur = 1;
        game.Wait(1);
        Win();
        game.Until("LevelCompleteForm/ConfirmButton", 5);
        game.Expect("expObj/expText", furthest == 1 ? "40" : "8");
        EXPECT_EQ(game.Find("Finds/Old") != nullptr, furthest > 1);
        Claim("winObj/Title");
        // Only the second round needs a new battle; starting one after the last round would serve
        // nothing.
        if (furthest == 1)
            Start();
    }
}

TEST_F(BattleEnd, ALossIsHeardToItsEnd)
{
    // Looks for a part of the asset's name among all sounds playing at this moment, so the tests
    // need neither folder nor ending.
    const auto isHeard = [](std::string_view sound) {
        return std::ranges::any_of(engine::Sounds::NowPlaying(), [sound](const engine::Sounds::Playing& playing) {
            return playing.asset.find(sound) != std::string::npos;
        });
    };
    game.Wait(2);
    EXPECT_TRUE(isHeard("StoneDrums"));
    Lose(); // empty-handed: the way home begins at once
    game.Wait(0.6);
    EXPECT_FALSE(isHeard("StoneDrums"));
    EXPECT_TRUE(isHeard("BaseFalls"));
    // This is 1.4 seconds after the defeat, 0.6 and 0.8 together. By now the falling base must
    // have made way for the sounds of defeat and of loading.
    game.Wait(0.8); // the field is cleared
    EXPECT_FALSE(isHeard("BaseFalls"));
    EXPECT_TRUE(isHeard("Defeat"));
    EXPECT_TRUE(isHeard("Loading"));
    game.Until("StartBtn", 5);
    game.Wait(0.2);
    EXPECT_TRUE(isHeard("Valley"));
}

TEST_F(BattleEnd, LeavingPaysWhatWasEarned)
{
    Store().AddBattleCoins(50);
    // Read after the 50 were earned but before they are paid, so that the final comparison shows
    // the payment alone.
    const double coins = Store().GetCoins();
    game.Tap("exitButton");
    game.Until("LevelExitForm/ConfirmButton", 1);
    for (int tap = 0; tap < 2; ++tap) { // where the result is claimed, which he has not read yet
        // Both taps go to a place instead of a named button: one has to confirm the leaving, the
        // other comes while the result appears. Claim then still needs to find the confirm button,
        // so a tap that closed the result early would fail the test.
        game.TapAt({690, 1195});
        game.Wait(0.1);
    }
    Claim("failObj/Title");
    game.Wait(3);
    EXPECT_EQ(Store().GetCoins(), coins + 50);
    EXPECT_EQ(Store().GetBattleFail(), 1);
}

// His first enemy has just fallen when the battle ends.
TEST_F(BattleEnd, CoinsThatStillLieInTheFieldArePaid)
{
    // Gives the first loaded enemy, or null while there is none. Until takes the null as "not
    // yet", so the pointer is valid when the blow falls.
    const auto enemy = [] {
        const auto entities = GameEntry::Entity->GetAllLoadedEntities();
        const auto found = std::ranges::find_if(
            entities, [](const auto& entity) { return dynamic_cast<GFEnemy*>(entity.Get()) != nullptr; });
        return found == entities.end() ? nullptr : found->Get();
    };
    // The first round ends by defeat and the second by leaving; both must show the settlement and
    // pay the same 5 coins.
    for (const bool leaves : {false, true}) {
        SCOPED_TRACE(leaves);
        if (leaves)
            Start();
        const double coins = Store().GetCoins();
        game.Until([&] { return enemy(); }, 10, "nobody comes");
        Fell<EnemyHealth>(*enemy());
        game.Wait(1);
        // The enemy has been down for a second and nothing is on the battle's account yet. Without
        // this check the 5 coins could have been collected in the ordinary way, and the test would
        // say nothing about those still lying there.
        ASSERT_EQ(Store().GetBattleCoins(), 0);
        if (leaves) {
            game.ChooseCard(); // the kill may have brought a choice
            game.Wait(0.5);
            game.Tap("exitButton");
            game.Until("LevelExitForm/ConfirmButton", 1);
            game.Tap("LevelExitForm/ConfirmButton");
        } else
            Lose();
        Claim("failObj/Title");
        game.Wait(3);
        EXPECT_EQ(Store().GetCoins(), coins + 5);
    }
}

} // namespace
} // namespace Corvane
