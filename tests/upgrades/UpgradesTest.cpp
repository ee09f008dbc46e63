// Between battles: the tab bar, what coins buy, and the way to the next building.

#include "core/screens/MapTabs.h"
#include "driver/Driver.h"
#include "driver/Given.h"
#include "engine/platform/Store.h"
#include "engine/scene/World.h"
#include "engine/ui/Touch.h"
#include "state/CivilizationManager.h"
#include "state/CurrencyManager.h"
#include "upgrades/UpgradePanel.h"

#include <filesystem>
#include <gtest/gtest.h>

namespace Corvane
{
namespace
{

// A player who has fought a few battles, on the main screen.
class UpgradesTest : public testing::Test
{
public:
    // Static and public, so that tests outside the fixture can call it on a Driver they have set
    // up themselves. The battles go straight into the store, so the tabs' event is raised by hand
    // after them.
    static CurrencyManager& ReachMainScreen(Driver& driver)
    {
        driver.Until("StartBtn", 30);
        CurrencyManager& store = CurrencyManager::Instance();
        store.AddBattleIn(3);
        MapTabs::OnFeaturesChanged.Raise();
        return store;
    }

protected:
    // The driver is declared before the store reference, so it is already built when this
    // initializer uses it. Swapping the two members would pass on an unbuilt driver.
    UpgradesTest() : store(ReachMainScreen(driver)) {}

    // Adds the difference, which is negative when the purse must shrink: from 100 coins to 8 it
    // adds -92.
    void SetCoins(double coins) { store.AddCoins(coins - store.GetCoins(), true); }
    void OpenUpgrades()
    {
        driver.Tap("_upgradesButton");
        driver.Wait(1.2);
    }
    void Hold(std::string_view name, double seconds)
    {
        // Goes through the touch layer so that the caller decides how long the finger stays down.
        // The object must exist, as the result of Find is dereferenced.
        engine::Touch::Press(1, engine::Touch::MiddleOf(*driver.Find(name)));
        driver.Wait(seconds);
        engine::Touch::Release(1);
        driver.Wait(0.5);
    }
    float PlaceOf(std::string_view panel) const
    {
        const engine::SceneObject* object = driver.Find(panel);
        // NAN fails each of the comparisons used here, so a missing panel fails the test instead
        // of passing for one that rests at 0.
        return object ? object->Rect()->AnchoredPosition().x : NAN;
    }

    Driver driver;
    CurrencyManager& store;
};

TEST_F(UpgradesTest, PanelsSlideFromTheSideOfTheirTab)
{
    driver.Tap("_upgradesButton");
    driver.Wait(0.2);
    // After 0.2 s both panels are still under way: the new one has yet to arrive from the left,
    // the old one is leaving to the right.
    EXPECT_LT(PlaceOf("_upgradesPanel"), 0);
    EXPECT_GT(PlaceOf("_missionPanel"), 0);

    // Nothing that is tapped meanwhile changes the way, and what leaves answers nobody.
    EXPECT_FALSE(driver.TapIfPossible("StartBtn"));
    // If these taps counted, the last would leave the mission panel on show. The checks below
    // expect the upgrades panel, which was chosen first.
    driver.Tap("_missionButton");
    driver.Tap("_upgradesButton");
    driver.Tap("_missionButton");
    driver.Wait(1);
    EXPECT_EQ(PlaceOf("_upgradesPanel"), 0);
    EXPECT_EQ(driver.Find("_missionPanel"), nullptr);

    driver.Tap("_missionButton");
    driver.Wait(0.2);
    // The way back is the mirror image: each panel leaves by the side it came from.
    EXPECT_LT(PlaceOf("_upgradesPanel"), 0);
    EXPECT_GT(PlaceOf("_missionPanel"), 0);
    driver.Wait(1);
    EXPECT_EQ(PlaceOf("_missionPanel"), 0);
    EXPECT_EQ(driver.Find("_upgradesPanel"), nullptr);
}

TEST_F(UpgradesTest, ABattleMayBeginInTheMiddleOfASlide)
{
    driver.Tap("_upgradesButton");
    driver.Wait(0.2);
    engine::SceneObject& menu = *driver.Find("MainMenu");
    menu.SetActive(false);
    driver.Wait(2);
    // The menu was hidden for 2 s, longer than a slide takes. No frame passes before the checks,
    // so the panels must be at rest as soon as it is back.
    menu.SetActive(true);
    EXPECT_EQ(PlaceOf("_upgradesPanel"), 0);
    EXPECT_EQ(driver.Find("_missionPanel"), nullptr);

    driver.Tap("_missionButton");
    driver.Wait(1.2);
    EXPECT_EQ(PlaceOf("_missionPanel"), 0);
}

TEST_F(UpgradesTest, HoldingBuysStepAfterStepAndNeverOverspends)
{
    OpenUpgrades();
    // The steps cost 8, 12, 17, 24, 35 and 51. In the last case 0.45 s remain after the first half
    // second, which is 5.4 twelfths: five steps follow the first, and 853 coins are left.
    const struct
    {
        double coins, seconds;
        int bought;
        double left;
    } cases[] = {
        {8, 0.1, 1, 0},                                     // a tap
        {7, 0.1, 0, 7},                                     //
        {100, 0.45, 1, 92},                                 // not long enough for more
        {8 + 12 + 17, 2, 3, 0},                             // all it can pay
        {1000, 0.95, 6, 1000 - 8 - 12 - 17 - 24 - 35 - 51}, // half a second, and then every twelfth of one
    };
    for (const auto& [coins, seconds, bought, left] : cases) {
        // Back to no upgrades, so that each case starts again at the price of 8.
        store.SaveFoodAmount(0);
        SetCoins(coins);
        Hold("FoodUpgrade/upgradeButton", seconds);
        EXPECT_EQ(store.GetFoodAmount(), bought) << coins << " coins, " << seconds << " s";
        EXPECT_EQ(store.GetCoins(), left) << coins << " coins, " << seconds << " s";
    }

    // Food ends at 50 upgrades. Even with a billion coins, a second of holding must change neither
    // the purse nor the count.
    store.SaveFoodAmount(50);
    SetCoins(1e9);
    driver.Expect("FoodUpgrade/upgradeButton/priceText", "Max");
    Hold("FoodUpgrade/upgradeButton", 1);
    EXPECT_EQ(store.GetCoins(), 1e9);
    EXPECT_EQ(store.GetFoodAmount(), 50);

    store.AddPlayerBuild(1);
    store.SaveHealthAmount(99);
    CurrencyManager::OnUpgradeCivilization.Raise();
    driver.Expect("HealthUpgrade/upgradeButton/priceText", "Max");
    EXPECT_FALSE(driver.TapIfPossible("HealthUpgrade/upgradeButton"));
}

TEST_F(UpgradesTest, EachBuildingEndsWithItsOwnLastStep)
{
    // The first building gains 50 blood a step: 500 + 19 * 50 = 1450 and 500 + 20 * 50 = 1500. A
    // count of 21 lies past the end and must give the last step again.
    for (const auto& [building, count, blood, isMax] :
         {std::tuple(1, 0, 500, false), std::tuple(1, 19, 1450, false), std::tuple(1, 20, 1500, true),
          std::tuple(1, 21, 1500, true), std::tuple(6, 21, 1536000, true)})
    {
        const BuildingPrice step = CivilizationManager::GetBuildingPrice(building, count);
        EXPECT_EQ(step.BuildingBlood, blood) << building << ", " << count;
        EXPECT_EQ(step.IsMax, isMax) << building << ", " << count;
    }
}

TEST(UpgradeValues, AreWorkedOutWithWhatCardsAdd)
{
    constexpr int BerryBasket = 403;
    Driver driver;
    // The card is given before the main screen is reached. The fixture goes there in its
    // constructor, so this test needs a Driver of its own.
    Given(driver).Card(BerryBasket, 1);
    UpgradesTest::ReachMainScreen(driver);
    driver.Tap("_upgradesButton");
    driver.Wait(0.2);
    driver.Expect("FoodUpgrade/timeReduceAmountText", "0.50/s");
    driver.Expect("FoodUpgrade/Boost", "×1.1 = 0.55/s");
}

TEST_F(UpgradesTest, SoldiersCostTheirPriceOnce)
{
    OpenUpgrades();
    // One coin short of the price must leave the soldier locked; the exact price must empty the
    // purse.
    SetCoins(249);
    driver.Tap("_buy2Button");
    EXPECT_FALSE(store.GetPlayerEnabled(2));
    SetCoins(250);
    driver.Tap("_buy2Button");
    EXPECT_TRUE(store.GetPlayerEnabled(2));
    EXPECT_EQ(store.GetCoins(), 0);
    EXPECT_FALSE(driver.TapIfPossible("_buy2Button"));
    EXPECT_FALSE(store.GetPlayerEnabled(3));
}

TEST_F(UpgradesTest, TheNextBuildingBeginsAnew)
{
    store.AddPlayerBuild(1); // the second building gives four bottles
    store.AddEnemyBuild(2, true);
    store.SaveFoodAmount(7);
    store.SetPlayerEnabled(2, true);
    SetCoins(5000);
    OpenUpgrades();
    driver.Expect("_player1Text", "Flint Axeman");
    driver.Tap("_evolutionTog");

    // The enemy's second building has fallen, so the third costs nothing; and a second tap brings nothing.
    auto& panel = *engine::World::FindActive<UpgradePanel>();
    // Called directly, so the second call arrives whatever state the button is in. Evolving twice
    // would show as a building past 3 or more than four bottles.
    panel.UpgradeButtonCallBack();
    panel.UpgradeButtonCallBack();
    driver.Until("CivilizationForm/_btn", 3);
    EXPECT_EQ(store.GetPlayerBuild(), 3);
    EXPECT_EQ(store.GetBottles(), 4);
    // The step was free, yet the 5000 coins do not come along. Below, food is back at its first
    // price and the second soldier is for sale again.
    EXPECT_EQ(store.GetCoins(), 0);

    driver.Tap("CivilizationForm/_btn");
    driver.Gone("CivilizationForm", 1);
    driver.Expect("_player1Text", "Tusk Fighter");
    driver.Expect("FoodUpgrade/upgradeButton/priceText", "8");
    driver.Until("_buy2Button", 1);
}

TEST_F(UpgradesTest, TheLastChapterCanNotBeLeft)
{
    // Puts the player in the sixth building of a chapter and tells whether the button took the
    // tap. A true result has already set off the journey, so the last chapter is tried first.
    const auto travels = [&](int chapter) {
        store.RestorePlayerChapter(chapter);
        store.RestorePlayerBuild(6);
        store.SetLastPassed(1);
        SetCoins(1e9);
        CurrencyManager::OnUpgradeCivilization.Raise();
        driver.Tap("_evolutionTog");
        driver.Wait(0.5);
        return driver.TapIfPossible("_upgradeChapterButton");
    };
    OpenUpgrades();
    EXPECT_FALSE(travels(Given::LastChapter()));
    EXPECT_TRUE(travels(1));
    driver.Until("CivilizationForm/_btn", 6);
    EXPECT_EQ(store.GetPlayerChapter(), 2);
    EXPECT_EQ(store.GetPlayerBuild(), 1);
    driver.Expect("_timeLine", "Age 2");
}

// What a process that is killed at any moment leaves behind: the bottles and the new building, or neither.
TEST(Evolution, IsSavedAsAWhole)
{
    namespace fs = std::filesystem;
    // The process id keeps test runs that overlap out of each other's folders.
    const fs::path folder = fs::temp_directory_path() / ("evolution-" + std::to_string(getpid()));
    constexpr int Moments = 6;
    {
        Driver driver({.data = folder / "game"});
        CurrencyManager& store = UpgradesTest::ReachMainScreen(driver);
        store.AddPlayerBuild(1);
        store.AddEnemyBuild(2, true);
        driver.Tap("_upgradesButton");
        driver.Wait(1.2);
        engine::World::FindActive<UpgradePanel>()->UpgradeButtonCallBack();
        for (int moment = 0; moment < Moments; ++moment) {
            // Copied before the frame runs, so moment 0 is the state right after the call and
            // moment 5 the state five frames later.
            fs::copy(folder / "game", folder / std::to_string(moment));
            driver.Frames(1);
        }
    }

    int evolved = 0;
    for (int moment = 0; moment < Moments; ++moment) {
        engine::Store::Open(folder / std::to_string(moment) / "state.db");
        const auto* building = engine::Store::Settings().Get<int64_t>("Setting.PlayerBuilding");
        const auto* bottles = engine::Store::Settings().Get<std::string>("Setting.Bottls");
        // Asserted because it is dereferenced next. Bottles may be missing from a copy, which
        // counts as not having them.
        ASSERT_TRUE(building);
        EXPECT_EQ(*building, bottles && *bottles == "4" ? 3 : 2) << "moment " << moment;
        evolved += *building == 3;
        engine::Store::Close();
    }
    // At least one copy must come from before the save and one from after it, or the loop would
    // have seen one side alone.
    EXPECT_GT(evolved, 0);
    EXPECT_LT(evolved, Moments);
    fs::remove_all(folder);
}

} // namespace
} // namespace Corvane
