// The skill page and its screens, as the player taps through them.

#include "core/GameEntry.h"
#include "core/screens/MapTabs.h"
#include "driver/Driver.h"
#include "driver/Given.h"
#include "engine/scene/World.h"
#include "skills/SkillBuyManager.h"
#include "skills/SkillEffectText.h"
#include "skills/SkillUpgradeManager.h"
#include "state/CurrencyManager.h"
#include "state/SavedEntries.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

namespace Corvane
{
namespace
{

TEST(SkillEffect, SpeaksInTheUnitOfTheSkill)
{
    // There is no driver in this test, so the texts that SkillEffectText needs are set up by hand.
    auto& texts = engine::SceneObject::Create("Texts").Add<framework::LocalizationComponent>();
    GameEntry::Localization = &texts;
    texts.AddRawString("short4s", "s");
    texts.AddRawString("Percent", "%{0}"); // as in Turkish
    struct Case
    {
        int skill;
        float strength, growth;
        const char* text;
    };
    // Skill 1 is measured in seconds, skill 9 in whole numbers, where a growth of 0.4 is shown as
    // 1. Skill 10 holds a fraction, 1.5 for 150 percent, while skill 8 holds percents already. A
    // growth of 0 leaves out the bracket.
    for (const Case& c : {
             Case{1, 3, 0.5f, "3s<color=#00FF00> (+0.5s)</color>"},
             {1, 6.8f, 0, "6.8s"},
             {9, 2, 0.4f, "2<color=#00FF00> (+1)</color>"}, // nobody rises by halves
             {10, 1.5f, 0.05f, "%150<color=#00FF00> (+%5)</color>"},
             {8, 52.5f, 2.5f, "%52.5<color=#00FF00> (+%2.5)</color>"},
         })
        EXPECT_EQ(SkillEffectText(c.skill, c.strength, c.growth), c.text);
    // Removes the object made above, so that the next test starts with an empty world.
    engine::World::Clear();
}

class SkillPage : public testing::Test
{
protected:
    SkillPage()
    {
        const Given given(game);
        given.Camp(2, 1);
        given.Hero(1, 3, 1); // or he would have to be chosen first
        game.Until("StartBtn", 30);
        // Marks the guides as done, since they would otherwise get in the way of the taps.
        Store().IsCardTenGuide(true);
        Store().IsSkillTenGuide(true);
        Store().IsHeroEquipmentGuide(true);
    }

    static CurrencyManager& Store() { return CurrencyManager::Instance(); }

    // The event makes the tabs take in what the test changed after the start. The pauses let the
    // page, and then its part for skills, come to rest before the next tap.
    void Open()
    {
        MapTabs::OnFeaturesChanged.Raise();
        game.Tap("_cardButton");
        game.Wait(1.1);
        game.Tap("skillToggle");
        game.Wait(0.4);
    }

    Driver game;
};

TEST_F(SkillPage, HastyFingersPayOnceAndATapShowsTheRest)
{
    Store().AddBottles(100);
    Open();
    game.Tap("buyTenButton");
    game.TapIfPossible("buyTenButton");
    game.TapIfPossible("buyOneButton");
    game.Until("SkillAwardForm/closeButton", 2);
    // One batch of ten costs 76. The 24 that are left would still pay for a single skill, so it is
    // not poverty that stops the hasty tap on buyOneButton.
    EXPECT_EQ(Store().GetBottles(), 24);
    game.Wait(0.3);
    // The prizes come one after another and the tenth is still to come. The first tap on the close
    // button shows the rest, and the second one closes the form.
    EXPECT_FALSE(game.Find("Prizes/Slot10"));
    game.Tap("SkillAwardForm/closeButton");
    game.Wait(0.3);
    EXPECT_TRUE(game.Find("Prizes/Slot10"));
    EXPECT_LT(SkillShop::GetBuyAllSkills().size(), 10u) << "some came twice";
    // A skill that is new in this batch carries its mark on every copy, so all ten slots have it,
    // although fewer than ten skills came.
    for (int i = 1; i <= 10; ++i)
        EXPECT_TRUE(game.Find(fmt::format("Prizes/Slot{}/firstGet", i))) << i;
    game.Tap("SkillAwardForm/closeButton");
    game.Gone("SkillAwardForm", 1);
    // 24 bottles do not pay for another ten.
    EXPECT_FALSE(game.TapIfPossible("buyTenButton"));

    for (const int id : {1, 2, 3, 4}) // the first draws bring no others
        SkillBuyManager::GetSkillFree(id, 1);
    game.Tap("buyOneButton");
    game.Until("SkillAwardForm/closeButton", 2);
    // The skill is known by now, so the prize says what the copy is good for instead of bearing
    // the mark.
    game.Expect("Prizes/Slot1/Effect", "For level 2");
    EXPECT_FALSE(game.Find("Prizes/Slot1/firstGet"));
}

TEST_F(SkillPage, NewPlayersAreLedToTheirFirstSkill)
{
    // Enough for single skills, but not for a batch.
    Store().AddBottles(24);
    // Takes back the marks of guides that are done, so that these two run again.
    for (const auto& step : {Saved::SkillGuide, Saved::SkillTenGuide})
        GameEntry::Setting->RemoveSetting(step.key);
    MapTabs::OnFeaturesChanged.Raise();
    // Each step waits for the one before it, so the order of the buttons is part of what is
    // tested.
    game.Follow("_cardButton", 5);
    game.Follow("skillToggle", 5);
    game.Follow("buyOneButton", 5);
    game.Wait(1);
    game.Tap("SkillAwardForm/closeButton");
    game.Follow("Content/Skill1", 5);
    game.Until("SkillUpgradeForm/closeButton", 2);
    EXPECT_TRUE(game.Find("GuideArrow")) << "to the place in battle that is free";
    game.Tap("equipButton");
    game.Wait(2);
    // With the skill equipped the guide has to let go of the screen, with nothing lit and no arrow
    // left.
    EXPECT_EQ(game.Lit(), "");
    EXPECT_FALSE(game.Find("GuideArrow"));
    // The one place that was free is taken now.
    EXPECT_FALSE(SkillUpgradeManager::FreeSlot(0));
}

TEST_F(SkillPage, EachGroupKeepsItsSkills)
{
    SkillBuyManager::GetSkillFree(1, 1);
    SkillBuyManager::GetSkillFree(6, 1);
    Open();
    game.Tap("Content/Skill6");
    game.Wait(0.5);
    game.Tap("equipButton");
    game.Gone("SkillUpgradeForm", 1);
    EXPECT_TRUE(game.Find("Skill6/equipped"));
    // The screen counts the groups from 1 and the store from 0, so Combination3 is group 2.
    game.Tap("Combination3");
    game.Frames(2);
    EXPECT_FALSE(game.Find("Skill6/equipped"));
    EXPECT_EQ(Store().GetSelectedSkillGroup(), 2);
    EXPECT_FALSE(game.TapIfPossible("SkillBar3/Slot1")) << "it is empty";
    game.Tap("Combination1");
    // Skill 6 must still be in its slot after the visit to another group. Removing it from here
    // has to clear both the slot and the mark in the list.
    game.Tap("SkillBar1/Slot1");
    game.Wait(0.5);
    game.Tap("removeButton");
    game.Gone("SkillUpgradeForm", 1);
    EXPECT_FALSE(SkillUpgradeManager::IsEquipped(6, 0));
    EXPECT_FALSE(game.Find("Skill6/equipped"));
}

TEST_F(SkillPage, TheBattleDoesWhatTheScreenSays)
{
    // Two copies are enough to raise the skill once.
    SkillBuyManager::GetSkillFree(1, 2);
    Open();
    game.Tap("Content/Skill1");
    game.Wait(0.5);
    game.Tap("SkillUpgradeForm/upgradeButton");
    // The same 3.2 is looked for in the battle below, so the text and the effect cannot drift
    // apart unnoticed.
    EXPECT_NE(game.TextOf("SkillUpgradeForm/description").find("3.2s"), std::string::npos);
    game.Tap("equipButton");
    game.Gone("SkillUpgradeForm", 1);
    game.Tap("_missionButton");
    game.Wait(1.2);
    game.Tap("StartBtn");
    game.Until("Skill1", 10);
    // The equipped skills are read after the battle has begun, and at would throw if the slot were
    // empty.
    EXPECT_FLOAT_EQ(SkillShop::GetEquippedSkills().at(0).EffectNum, 3.2f);
}

TEST_F(SkillPage, AFullSkillBeginsAgainWithAStar)
{
    // 100 copies pay for all 19 raises, from level 1 to 20.
    SkillBuyManager::GetSkillFree(1, 100);
    for (int level = 1; level < 20; ++level)
        SkillUpgradeManager::UpgradeSkillById(1);
    Open();
    game.Expect("Skill1/Bar/levelBarText", "Full");
    game.Tap("Content/Skill1");
    game.Wait(0.5);
    // At the last level this button asks for the ascent instead of raising the skill.
    game.Tap("SkillUpgradeForm/upgradeButton");
    game.Wait(0.5);
    game.Expect("SkillAscendConfirmForm/attrOne/levelNumberNext", "×1.005");
    // The confirmation names the price as well: the strength falls from 14s back to the 3s of
    // level 1.
    game.Expect("SkillAscendConfirmForm/Strength/levelNumber", "14s");
    game.Expect("SkillAscendConfirmForm/Strength/levelNumberNext", "3s");
    game.Tap("SkillAscendConfirmForm/upgradeButton");
    // The second tap may still reach the button while the form closes. One ascent must be all that
    // comes of it.
    game.TapIfPossible("SkillAscendConfirmForm/upgradeButton");
    game.Gone("SkillAscendConfirmForm", 1);
    EXPECT_EQ(SkillUpgradeManager::GetAscendCount(1), 1);
    // The skill is back at level 1 without copies and needs one for the next level, which is why
    // the button below cannot be tapped.
    game.Expect("SkillUpgradeForm/Skill/Bar/levelBarText", "0/1");
    EXPECT_TRUE(game.Find("SkillUpgradeForm/Skill/star2"));
    EXPECT_FALSE(game.TapIfPossible("SkillUpgradeForm/upgradeButton"));
}

} // namespace
} // namespace Corvane
