// The pages of the card tab that are entities: how they come and go.

#include "battle/cleanup/BattleEntityCleanup.h"
#include "collection/CardsPanel.h"
#include "core/GameEntry.h"
#include "core/screens/MapTabs.h"
#include "core/screens/UIExtension.h"
#include "driver/MainScreen.h"
#include "state/SavedEntries.h"
#include "upgrades/CivilizationForm.h"

namespace Corvane
{
namespace
{

// Notes when the page that it sits on is switched.
class Witness : public engine::Component
{
public:
    void OnEnabled() override { steps += "on "; }
    void OnDisabled() override { steps += "off "; }

    std::string steps;
};

class CardPages : public testing::Test
{
protected:
    CardPages() : game({.open = {9, 27, 36}})
    {
        game.Until("StartBtn", 30);
        for (const auto& guide : {Saved::CardTenGuide, Saved::RuneInCardGuide, Saved::HeroEquipmentGuide})
            GameEntry::Setting->SetInt(guide.key, 1);
        MapTabs::OnFeaturesChanged.Raise();
        Open();
    }

    void Open()
    {
        game.Tap("_cardButton");
        game.Wait(1.1);
    }

    Driver game;
};

// The pages rely on it: what they listen to and the hero's figure hang on being switched on and off.
TEST_F(CardPages, AreSwitchedInsideTheTap)
{
    game.Tap("heroToggle");
    game.Frames(3);
    const engine::SceneObject* place = game.Find("HeroObj");
    ASSERT_TRUE(place);
    ASSERT_EQ(place->ChildCount(), 1u);
    engine::SceneObject& page = place->Child(0);
    EXPECT_EQ(page.Rect()->Size(), place->Rect()->Size());

    const Witness& witness = page.Add<Witness>();
    game.Tap("runeToggle");
    EXPECT_EQ(witness.steps, "on off ");
    game.Tap("heroToggle");
    EXPECT_EQ(witness.steps, "on off on ");
    game.Tap("_missionButton");
    game.Wait(1.5);
    EXPECT_EQ(witness.steps, "on off on off ") << "with the whole tab";
    Open();
    EXPECT_EQ(witness.steps, "on off on off on ") << "and once again with it";
}

// A page that were shown anew would lie there twice, and one that were hidden would hear of nothing any more.
TEST_F(CardPages, AreShownOnceWhateverTheFingersDo)
{
    game.Tap("runeToggle");
    game.Wait(0.5);
    const auto* runes = game.Find("redBottleNum");
    for (int i = 0; i < 30; ++i) {
        game.Tap(i % 3 == 0 ? "heroToggle" : i % 3 == 1 ? "cardPanelToggle" : "runeToggle");
        game.Frames(6);
    }
    EXPECT_EQ(game.Find("redBottleNum"), runes);
    EXPECT_EQ(game.Find("RuneObj")->ChildCount(), 1u);

    game.Tap("_missionButton");
    game.Wait(1.5);
    BattleEntityCleanup::HideBattleEntitiesOnly();
    Open();
    EXPECT_EQ(game.Find("redBottleNum"), runes);
    CurrencyManager::Instance().AddRedBottles(3, false);
    game.Expect("redBottleNum", "3");
}

TEST_F(CardPages, AnEvolutionThatOpensTheHeroesLeadsToTheirPage)
{
    GameEntry::Setting->RemoveSetting(Saved::HeroEquipmentGuide.key);
    UIExtension::OpenUIForm(UIFormId::CivilizationForm, CivilizationForm::LevelUp);
    game.Until("CivilizationForm/_btn", 5);
    game.Tap("CivilizationForm/_btn");
    game.Follow("heroToggle", 5);
    EXPECT_FALSE(CardsPanel::NeedHeroTabGuideOnOpen);
    EXPECT_FALSE(CurrencyManager::Instance().IsHeroEquipmentGuide());
}

} // namespace
} // namespace Corvane
