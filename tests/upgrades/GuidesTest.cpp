// How a player is led to what is new between battles, on a game whose steps only this test sees.

#include "core/GameEntry.h"
#include "driver/MainScreen.h"
#include "engine/scene/World.h"
#include "shell/MissionPanelBottomButtons.h"
#include "shell/guides/CommonItemComponent.h"
#include "shell/guides/StoryComponent.h"
#include "state/CurrencyManager.h"

#include <gtest/gtest.h>

namespace Corvane
{
namespace
{

// Shows one step at a time, and only what can be tapped.
class Steps : public CommonItemComponent
{
public:
    GuideMaskController* ShowGuideWithMask(const GuideWithMaskParams& params) override
    {
        if (!params.Target || !engine::Touch::CanTap(*params.Target))
            return nullptr;
        if (m_Shown)
            HideGuideWithMask(*m_Shown);
        step = params;
        m_Shown = &engine::SceneObject::Create("Mask", &Object()).Add<GuideMaskController>();
        return m_Shown.Get();
    }
    void HideGuideWithMask(GuideMaskController& mask) override
    {
        mask.Object().Destroy();
        step = {};
    }

    std::string Target() const { return step.Target ? step.Target->Name() : ""; }

    GuideWithMaskParams step;

private:
    engine::Ref<GuideMaskController> m_Shown;
};

class Stories : public StoryComponent
{
public:
    bool OpenStoryDialog(int, int, std::function<void()>) override { return false; }
    bool IsStoryDialogOpen() const override { return isOpen; }

    bool isOpen = false;
};

class GuidesTest : public MainScreen
{
protected:
    GuidesTest()
        : store(Store()),
          steps(engine::SceneObject::Create("Steps", &engine::World::Root()).Add<Steps>())
    {
        GameEntry::CommonItem = &steps;
    }

    // The control that the player is led to next, and taps.
    void Follow(const std::string& name)
    {
        game.Until([&] { return steps.Target() == name; }, 3, "a guide to '" + name + "'");
        game.Tap(name == "upgradeButton" ? "FoodUpgrade/upgradeButton" : name);
    }
    void ExpectNoMore()
    {
        MissionPanelBottomButtons::RequestGuideRefresh();
        game.Wait(3);
        EXPECT_EQ(steps.Target(), "");
    }

    CurrencyManager& store;
    Steps& steps;
};

TEST_F(GuidesTest, NewPlayersLearnWhatCoinsAreFor)
{
    store.AddBattleIn(1);
    store.AddCoins(100, true);
    MissionPanelBottomButtons::RequestGuideRefresh();
    Follow("_upgradesButton");
    Follow("upgradeButton");
    EXPECT_EQ(store.GetFoodAmount(), 1);
    Follow("_missionButton");
    ExpectNoMore();
}

TEST_F(GuidesTest, TheWayToTheEvolutionIsShownOnce)
{
    store.AddBattleIn(3);
    store.IsUpgradleGuide(true);
    store.IsUpgradleFoodGuide(true);
    game.Wait(0.1);
    MissionPanelBottomButtons::RequestGuideRefresh();
    Follow("_upgradesButton");
    Follow("upgradeButton");
    Follow("_evolutionTog");
    ExpectNoMore();
}

TEST_F(GuidesTest, WhoeverIsLeftBehindIsLedOn)
{
    store.AddBattleIn(3);
    store.IsUpgradleGuide(true);
    store.IsUpgradleFoodGuide(true);
    store.IsEvolutionGuide(true);
    store.AddEnemyBuild(1, true);
    ExpectNoMore();

    store.AddBattleFail(1);
    MissionPanelBottomButtons::RequestGuideRefresh();
    Follow("_upgradesButton");
    Follow("_upgradeButton");
    game.Until("CivilizationForm/_btn", 5);
    game.Tap("CivilizationForm/_btn");
    EXPECT_EQ(store.GetPlayerBuild(), 2);
    ExpectNoMore();
}

TEST_F(GuidesTest, StoriesComeFirstAndATapBesideTheTargetIsEnough)
{
    Stories& stories = steps.Object().Add<Stories>();
    GameEntry::Story = &stories;
    stories.isOpen = true;
    store.AddBattleIn(1);
    ExpectNoMore();

    stories.isOpen = false;
    game.Until([&] { return steps.Target() == "_upgradesButton"; }, 1, "a guide");
    const auto dismiss = steps.step.OnDismissed;
    dismiss();
    steps.HideGuideWithMask(*steps.Object().GetBelow<GuideMaskController>());
    ExpectNoMore();
}

} // namespace
} // namespace Corvane
