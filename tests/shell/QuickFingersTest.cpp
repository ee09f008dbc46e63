// Players who need no arrow: they are where it leads before it appears.

#include "core/GameEntry.h"
#include "core/screens/MapTabs.h"
#include "driver/Driver.h"
#include "driver/Given.h"
#include "engine/ui/Touch.h"
#include "state/CurrencyManager.h"
#include "state/SavedEntries.h"

#include <algorithm>
#include <gtest/gtest.h>

namespace Corvane
{
namespace
{

// One player's way through the screens. The taps are made in this order, and the last one also
// decides the stage he starts from.
struct Route
{
    const char* name;
    int chapter, building;               // of his camp
    std::vector<SavedEntry<int>> guides; // still to come
    std::vector<std::string> taps;
};

class QuickFingers : public testing::TestWithParam<Route>
{
};

// Gets the route's guides ready to appear, then walks the route faster than they can. No arrow may
// be lit before a tap, and none that comes later may point at a place already tapped.
TEST_P(QuickFingers, AreNeverSentWhereTheyHaveBeen)
{
    const Route& route = GetParam();
    Driver game({.server = 1799049600}); // or the daily entries stay shut
    const Given given(game);
    given.Camp(route.chapter, route.building);
    // The comparison adds 1 for the route that ends with the next home: its camp is at 1, 1 and
    // its stage at 1, 2. Elsewhere both are the same.
    given.Stage(route.chapter, route.building + (route.taps.back() == "CivilizationForm/_btn"));
    given.Hero(1, 3, 1); // or he would have to be chosen first
    given.Bottles(24);
    CurrencyManager::Instance().AddBattleIn(19);
    game.Until("StartBtn", 30);
    // Marks these guides as seen. The route's own are removed after that, as some are in both
    // lists: the other way round, CardTenGuide would never come on the Cards route.
    for (const SavedEntry<int>& guide : {Saved::CardTenGuide, Saved::SkillTenGuide, Saved::HeroEquipmentGuide,
                                         Saved::RuneInCardGuide, Saved::BuyCardGuide})
        GameEntry::Setting->SetInt(guide.key, 1);
    for (const SavedEntry<int>& guide : route.guides)
        GameEntry::Setting->RemoveSetting(guide.key);
    CurrencyManager::Instance().AddBattleFail(1);
    // The main screen is already open, so it has to be told to look again.
    MapTabs::OnFeaturesChanged.Raise();

    for (const std::string& tap : route.taps) {
        game.Until(tap, 5);
        EXPECT_EQ(game.Lit(), "") << "before " << tap;
        game.Tap(tap);
    }
    // Ends once no arrow has come for a while: eight looks, half a second apart, or seven after an
    // arrow was followed, because the step adds 0.5 to the fresh 0. The forms are closed first, as
    // they may have opened on the way.
    for (double quiet = 0; quiet < 4; quiet += 0.5, game.Wait(0.5)) {
        for (const char* form :
             {"CardAwardForm", "SkillAwardForm", "SkillUpgradeForm", "DailyBouns", "QuestSystemForm", "WheelSpinForm"})
            game.TapIfPossible(std::string(form) + "/closeButton");
        const std::string lit = game.Lit();
        if (lit.empty())
            continue;
        // Compares endings, because a tap may name just the last part of the lit path. An arrow to
        // a new place is welcome and is followed.
        EXPECT_TRUE(std::ranges::none_of(route.taps, [&](const auto& tap) { return lit.ends_with(tap); })) << lit;
        game.Tap(lit);
        quiet = 0;
    }
    game.TapIfPossible("_missionButton");
    game.Until("StartBtn", 3);
}

// The names become part of the test names, so they must be unique and without spaces.
INSTANTIATE_TEST_SUITE_P(
    Routes, QuickFingers,
    testing::Values(
        Route{"Upgrades",
              1,
              1,
              {Saved::UpgradleGuide, Saved::UpgradleFoodGuide},
              {"_upgradesButton", "FoodUpgrade/upgradeButton"}},
        Route{"Evolution",
              1,
              1,
              {Saved::EvolutionGuide},
              {"_upgradesButton", "FoodUpgrade/upgradeButton", "_evolutionTog"}},
        Route{"EvolutionAtOnce", 1, 1, {Saved::EvolutionGuide}, {"_upgradesButton", "_evolutionTog"}},
        Route{
            "NextHome", 1, 1, {Saved::EvolutionGuide}, {"_upgradesButton", "_upgradeButton", "CivilizationForm/_btn"}},
        Route{"DailyBonus", 1, 2, {Saved::SignGuide}, {"siginIn"}},
        Route{"Quests", 1, 4, {Saved::QuestGuide}, {"questButton"}},
        Route{"Wheel", 1, 5, {Saved::WheelSpinGuide}, {"wheelSpin"}},
        Route{"Dungeons", 1, 4, {Saved::ActivityGuide}, {"_dungeonsButton"}},
        Route{"Cards", 1, 3, {Saved::CardGuide, Saved::CardTenGuide}, {"_cardButton", "_buyTenButton"}},
        Route{"Heroes", 1, 5, {Saved::HeroGuide, Saved::HeroEquipmentGuide}, {"_cardButton", "heroToggle"}},
        Route{
            "Skills", 2, 1, {Saved::SkillGuide, Saved::SkillTenGuide}, {"_cardButton", "skillToggle", "buyOneButton"}},
        Route{"Runes", 2, 3, {Saved::RuneGuide, Saved::RuneInCardGuide}, {"_cardButton", "runeToggle"}}),
    [](const auto& info) { return std::string(info.param.name); });

class TwoThumbs : public testing::Test
{
protected:
    TwoThumbs()
    {
        Given(game).Camp(1, 2);
        game.Until("siginIn", 30);
    }

    // Both fingers are down before either is lifted, and no frame is run in between. 7 and 8 only
    // tell the fingers apart. The first control is also the first to be released.
    void TapBoth(const char* one, const char* other)
    {
        engine::Touch::Press(7, engine::Touch::MiddleOf(*game.Find(one)));
        engine::Touch::Press(8, engine::Touch::MiddleOf(*game.Find(other)));
        for (const int thumb : {7, 8})
            engine::Touch::Release(thumb);
        game.Wait(1);
    }

    Driver game{{.server = 1799049600, .open = {19}}};
};

// Some screens begin a battle of their own: it would have been one in the middle of the other.
TEST_F(TwoThumbs, OpenAScreenOrBeginABattle)
{
    TapBoth("siginIn", "StartBtn");
    EXPECT_TRUE(game.Find("DailyBouns"));
    EXPECT_TRUE(game.Find("StartBtn")) << "the battle has begun below it";
}

// The first one released wins, here between two screens.
TEST_F(TwoThumbs, OpenOneScreen)
{
    TapBoth("siginIn", "wheelSpin");
    EXPECT_TRUE(game.Find("DailyBouns"));
    EXPECT_FALSE(game.Find("WheelSpinForm"));
}

} // namespace
} // namespace Corvane
