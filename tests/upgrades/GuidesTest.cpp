// How a new player is led on, step by step. Whatever is lit can be tapped, and a tap on it ends the step.

#include "core/GameEntry.h"
#include "core/screens/MapTabs.h"
#include "core/screens/UIExtension.h"
#include "driver/Given.h"
#include "driver/MainScreen.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "guides/CommonItemComponent.h"
#include "guides/GuideTargetUtility.h"
#include "state/CurrencyManager.h"
#include "state/SavedEntries.h"
#include "state/SystemOpenId.h"

#include <gtest/gtest.h>

namespace Corvane
{
namespace
{

// An arrow can be active and still unseen because its canvas group has faded out, so its alpha
// counts too. The control itself must exist, as the result of Find is used unchecked.
bool HasHand(const Driver& game, const char* control)
{
    const auto* hand = game.Find(control)->GetBelow<GuideArrow>();
    return hand && hand->Object().IsActive() && engine::CanvasGroup::AlphaOf(hand->Object()) > 0;
}

// Most tests here take the same path: forget that a guide was seen, bring the store into the state
// that calls for it, raise OnFeaturesChanged, and follow what lights up.
class GuidesTest : public MainScreen
{
protected:
    GuidesTest() : store(Store()) {}

    static void Forget(const SavedEntry<int>& guide) { GameEntry::Setting->RemoveSetting(guide.key); }

    // The name of the lit control, or nothing while the light still moves towards it. Waiting for
    // a name therefore also waits for the end of that movement.
    static std::string Lit()
    {
        const GuideMaskController* guide = GameEntry::CommonItem->ActiveGuide();
        return guide && !guide->IsAnimatingFocus() ? guide->Params().Target->Name() : "";
    }
    // The control that the player is led to next, and taps.
    void Follow(const std::string& name)
    {
        game.Until([&] { return Lit() == name; }, 5, "a guide to '" + name + "'");
        // Lit gives the bare name, but other rows have an upgradeButton as well, so the tap needs
        // the path.
        game.Tap(name == "upgradeButton" ? "FoodUpgrade/upgradeButton" : name);
        game.Frames(2);
        // Compared with the old name and not with "", since the next step may be lit already.
        EXPECT_NE(Lit(), name);
    }
    // Raises the event once more, so that a guide which is still due gets its chance to appear,
    // and allows it time to finish its movement.
    void ExpectNoMore()
    {
        MapTabs::OnFeaturesChanged.Raise();
        game.Wait(3);
        EXPECT_EQ(Lit(), "");
    }

    CurrencyManager& store;
};

TEST_F(GuidesTest, NewPlayersLearnWhatCoinsAreFor)
{
    Forget(Saved::UpgradleGuide);
    Forget(Saved::UpgradleFoodGuide);
    store.AddBattleIn(1);
    store.AddCoins(400, true);
    MapTabs::OnFeaturesChanged.Raise();
    Follow("_upgradesButton");
    Follow("upgradeButton");
    EXPECT_EQ(store.GetFoodAmount(), 1);
    game.Wait(3);
    EXPECT_EQ(Lit(), "") << "a soldier can still be paid";
    // The way back to the battle is lit only after this purchase. Until then nothing is lit, as
    // there are coins left to spend.
    game.Tap("_buy2Button");
    Follow("_missionButton");
    ExpectNoMore();
}

TEST_F(GuidesTest, TheWayToTheEvolutionIsShownOnce)
{
    Forget(Saved::EvolutionGuide);
    store.AddBattleIn(3);
    game.Wait(0.1);
    MapTabs::OnFeaturesChanged.Raise();
    Follow("_upgradesButton");
    Follow("upgradeButton");
    Follow("_evolutionTog");
    ExpectNoMore();
}

TEST_F(GuidesTest, WhoeverIsLeftBehindIsLedOn)
{
    Forget(Saved::EvolutionGuide);
    store.AddBattleIn(3);
    // The enemy is now a building ahead, and the lost battle below makes this a case for a guide.
    store.AddEnemyBuild(1, true);
    store.AddBattleFail(1);
    MapTabs::OnFeaturesChanged.Raise();
    Follow("_upgradesButton");
    game.Wait(1.2);
    // The guide is cut off between two steps. It has to go on at the evolution and not be lost
    // with the menu.
    game.Find("MainMenu")->SetActive(false); // something comes between
    game.Find("MainScreen")->Find("MainMenu")->SetActive(true);
    Follow("_upgradeButton");
    game.Until("CivilizationForm/_btn", 5);
    game.Tap("CivilizationForm/_btn");
    EXPECT_EQ(store.GetPlayerBuild(), 2);
    ExpectNoMore(); // who has evolved knows the way
}

// The move has taken his coins, so there is nothing to do where he stands.
TEST_F(GuidesTest, TheFirstStoryLeadsBackToTheBattle)
{
    Forget(Saved::StoryDialog1Guide);
    store.AddBattleIn(3);
    store.AddEnemyBuild(1, true);
    MapTabs::OnFeaturesChanged.Raise();
    // Plain taps and not Follow, since only the guide of the story has been forgotten here.
    game.Tap("_upgradesButton");
    game.Wait(1.2);
    game.Tap("_evolutionTog");
    game.Wait(0.5);
    game.Tap("_upgradeButton");
    game.Until("CivilizationForm/_btn", 5);
    game.Tap("CivilizationForm/_btn");
    game.Until("StoryDialogForm/m_SkipButton", 10);
    game.Tap("StoryDialogForm/m_SkipButton");
    game.Until("ConfirmCancel/ConfirmButton", 2);
    game.Tap("ConfirmCancel/ConfirmButton");
    Follow("_missionButton");
    ExpectNoMore();
}

// Being a building behind brings only a hand, which moves on from the tab to the toggle and to the
// button. A defeat on top of that brings the mask.
TEST_F(GuidesTest, AHandPointsToTheHomeThatAVictoryHasPaidFor)
{
    store.AddBattleIn(3);
    store.AddEnemyBuild(1, true);
    MapTabs::OnFeaturesChanged.Raise();
    game.Wait(2);
    EXPECT_TRUE(HasHand(game, "_upgradesButton"));
    EXPECT_EQ(Lit(), "") << "he may fight on";
    game.Tap("_upgradesButton");
    game.Wait(1.5);
    EXPECT_TRUE(HasHand(game, "_evolutionTog"));
    game.Tap("_evolutionTog");
    game.Wait(0.5);
    EXPECT_TRUE(HasHand(game, "_upgradeButton"));

    // Whoever has lost is led there in the dark, by one arrow and not by two.
    game.Tap("_missionButton");
    game.Wait(1.5);
    store.AddBattleFail(1);
    MapTabs::OnFeaturesChanged.Raise();
    Follow("_upgradesButton");
    // Follow would tap the button and end the step, but the hand has to be looked for while it is
    // lit.
    game.Until([&] { return Lit() == "_upgradeButton"; }, 5, "a guide");
    EXPECT_FALSE(HasHand(game, "_upgradeButton"));
}

TEST_F(GuidesTest, ATapBesideATabIsEnough)
{
    Forget(Saved::UpgradleGuide);
    store.AddBattleIn(1);
    MapTabs::OnFeaturesChanged.Raise();
    game.Until([&] { return Lit() == "_upgradesButton"; }, 5, "a guide");
    // This point is not on the tab, and yet the tap must end the step for good.
    game.TapAt({540, 600});
    EXPECT_EQ(Lit(), "");
    ExpectNoMore();
}

TEST_F(GuidesTest, ATabStandsHigherOnlyWhileItIsPointedAt)
{
    const auto height = [this] { return game.Find("_upgradesButton")->Rect()->AnchoredPosition().y; };
    const auto point = [&] {
        MapTabs::OnFeaturesChanged.Raise();
        game.Until([&] { return Lit() == "_upgradesButton"; }, 5, "a guide");
    };
    Forget(Saved::UpgradleGuide);
    store.AddBattleIn(1);
    game.Frames(1);
    MapTabs::OnFeaturesChanged.Raise();
    // Read before another frame has run, so the tab still stands at its usual height.
    const float usual = height();
    point();
    EXPECT_GT(height(), usual + 60) << "its name can't be read";
    game.Find("MainMenu")->SetActive(false); // as for a battle
    game.Find("MainScreen")->Find("MainMenu")->SetActive(true);
    // No time passes between hiding the menu and this check, so the tab must be put back at once
    // and not by an animation.
    EXPECT_EQ(height(), usual);
    point();
    game.TapAt({540, 600});
    game.Wait(1.5);
    EXPECT_EQ(height(), usual);
}

// Or it would lock the player in.
TEST_F(GuidesTest, AStepGoesWithATargetThatCannotAnswer)
{
    engine::SceneObject& target = engine::SceneObject::Create("Target", game.Find("MainMenu"));
    target.AddRect();
    engine::Button& button = target.Add<engine::Button>();
    // Two frames give the guide time to notice what has happened to its target.
    const auto isLit = [&] {
        game.Frames(2);
        return Lit() == "Target";
    };
    const auto show = [&] {
        // Without the animation the guide counts as lit at once. Lit would return "" during the
        // movement, and two frames might not outlast it.
        GameEntry::CommonItem->ShowGuideWithMask({.Target = &target, .EnableFocusAnimation = false});
        EXPECT_TRUE(isLit());
    };
    show();
    button.SetInteractable(false);
    EXPECT_FALSE(isLit());
    button.SetInteractable(true);
    show();
    UIExtension::OpenUIForm(UIFormId::SettingForm);
    game.Wait(0.5);
    // The guide was up when the form opened, so this tap also shows that it does not hold the
    // player back.
    game.Tap("SettingForm/CloseButton");
    game.Gone("SettingForm", 2);
    show();
    // Lit reads the name of the target, so the guide must have let go of it by the time isLit
    // asks.
    target.Destroy();
    EXPECT_FALSE(isLit());
}

TEST_F(GuidesTest, AnArrowBelongsToItsLatestUser)
{
    engine::SceneObject &first = *game.Find("StartBtn"), &second = *game.Find("_missionButton");
    GuideArrowLoan mine = GameEntry::CommonItem->ShowGuideArrow(first, 0, 100, -1);
    EXPECT_TRUE(mine.IsShown());
    // A copy stands for the same loan. Once the arrow has gone to another user, resetting the copy
    // must return false and leave that user's arrow shown.
    GuideArrowLoan copy = mine;
    EXPECT_TRUE(mine.Reset());
    GuideArrowLoan others = GameEntry::CommonItem->ShowGuideArrow(second, 0, 100, -1);
    EXPECT_FALSE(copy.Reset());
    EXPECT_TRUE(others.IsShown());
}

TEST(LastHomeOfAnAge, LeadsAHandToTheJourneyOnceItIsPaidFor)
{
    Driver game({.open = {static_cast<int>(SystemOpenId::Upgradle), static_cast<int>(SystemOpenId::UpgradleChapter)}});
    const Given given(game);
    given.Hero(1, 3, 0);
    given.Camp(1, 6);
    given.Stage(1, 6);
    game.Until("StartBtn", 30);
    // Takes away exactly what he has. The stage is passed, so the missing coins alone keep the
    // hand away until they are added below.
    CurrencyManager::Instance().AddCoins(-CurrencyManager::Instance().GetCoins(), true);
    CurrencyManager::Instance().SetLastPassed(1);
    game.Wait(2);
    EXPECT_FALSE(HasHand(game, "_upgradesButton"));
    CurrencyManager::Instance().AddCoins(1e9, true);
    game.Wait(1);
    EXPECT_TRUE(HasHand(game, "_upgradesButton"));
    UIExtension::OpenUIForm(UIFormId::SettingForm);
    game.Wait(1);
    EXPECT_FALSE(HasHand(game, "_upgradesButton")) << "it shines through the screen above it";
    game.Tap("SettingForm/CloseButton");
    game.Wait(1);
    game.Tap("_upgradesButton");
    game.Wait(1.5);
    // The hand moves on with the player: it leaves the tab once its page is open and points to the
    // toggle there.
    EXPECT_FALSE(HasHand(game, "_upgradesButton"));
    EXPECT_TRUE(HasHand(game, "_evolutionTog"));
    game.Tap("_evolutionTog");
    game.Wait(0.5);
    EXPECT_TRUE(HasHand(game, "_upgradeChapterButton"));
}

TEST(GuideHoleTest, FingersMayMissByTheMarginsOnceMore)
{
    const GuideWithMaskParams params{.HighlightExpandLeft = 0.1f, .HighlightExpandBottom = 0.05f};
    // The left edge moves from 0.3 to 0.2. The bottom would move from 0 to -0.05 but stops at the
    // edge of the screen.
    const engine::Rect hole = GuideTargetUtility::AddMargins({{0.3f, 0}, {0.5f, 0.1f}}, params);
    EXPECT_EQ(hole, (engine::Rect{{0.3f - 0.1f, 0}, {0.5f, 0.1f}}));
    // This target lies beyond the right edge and has no height. The hole is held at 1 and still
    // gets 0.01 in each direction, so it never becomes empty.
    const engine::Rect nothing = GuideTargetUtility::AddMargins({{1.2f, 0.5f}, {1.4f, 0.5f}}, {});
    EXPECT_EQ(nothing, (engine::Rect{{1, 0.5f}, {1.01f, 0.51f}}));
}

} // namespace
} // namespace Corvane
