// The hero page and its screens, as the player taps through them, and as nobody should.

#include "battle/GameManager.h"
#include "core/GameEntry.h"
#include "core/screens/MapTabs.h"
#include "driver/MainScreen.h"
#include "heroes/HeroManager.h"
#include "heroes/HeroModel.h"
#include "heroes/equipment/HeroEquipmentManager.h"
#include "heroes/equipment/HeroEquipmentShop.h"
#include "state/SavedEntries.h"

namespace Corvane
{
namespace
{

// Drives the hero page by taps while the managers change underneath it what the player owns. Own
// gives a hero and puts him on, Open goes from the main screen to the page, and Figures reads the
// loaded entities to tell which heroes stand there. Figures take a few frames to load, so the
// tests let some pass before they look, and one leaves the page earlier to catch a late arrival.
// Several checks follow a manager's call without a frame between, since the page has to react at
// once.
class HeroPage : public MainScreen
{
protected:
    HeroPage()
    {
        Store().RestorePlayerBuild(5);
        Store().IsCardTenGuide(true);
        Store().IsHeroEquipmentGuide(true);
        Store().IsHeroEquipmentSlotGuide(true);
    }

    // Copies count towards the next star, so 11 of them show as 11/10 on his bar.
    void Own(int id, int copies = 1)
    {
        HeroManager::BuyHero4GM(id, copies);
        HeroManager::EquipHero(id);
    }
    void Open()
    {
        // Saved state was changed behind the tabs' back, so they have to be told to look again
        // before the tap.
        MapTabs::OnFeaturesChanged.Raise();
        game.Tap("_cardButton");
        game.Wait(1.1);
        game.Tap("heroToggle");
        game.Frames(3);
    }

    // The figures that stand on a page, by their templates' names.
    static std::string Figures()
    {
        // Names are strung together without a separator, so comparing with "1.json" also proves
        // that no second figure stands there.
        std::string names;
        for (const auto& entity : GameEntry::Entity->GetAllLoadedEntities())
            if (dynamic_cast<HeroModel*>(entity.Get())) {
                const std::string& asset = entity->EntityAssetName();
                // Without a slash rfind gives npos, and adding 1 wraps to 0, which keeps the whole
                // name.
                names += asset.substr(asset.rfind('/') + 1);
            }
        return names;
    }
};

TEST_F(HeroPage, HastyFingersFindOneFigureAndLivingButtons)
{
    Own(1);
    Open();
    EXPECT_EQ(Figures(), "1.json");
    // Leaving the page must release what opening it subscribed. Twenty taps end on heroToggle, the
    // page they began with, so the two counts can be compared.
    const size_t listeners = engine::Subscription::Count();
    for (int i = 0; i < 20; ++i) { // ten times a second
        game.Tap(i % 2 == 0 ? "cardPanelToggle" : "heroToggle");
        game.Wait(0.1);
        EXPECT_EQ(Figures(), i % 2 == 0 ? "" : "1.json");
    }
    EXPECT_EQ(engine::Subscription::Count(), listeners);

    // The tab bar slides the page away and back.
    game.Tap("_missionButton");
    game.Wait(1.1);
    EXPECT_EQ(Figures(), "");
    game.Tap("_cardButton");
    game.Wait(1.1);
    EXPECT_EQ(Figures(), "1.json");
    game.Tap("heroButton");
    game.Until("HeroListForm/closeButton", 1);
}

TEST_F(HeroPage, AHeroIsExchangedWhileHisFigureLoads)
{
    Own(1);
    Open();
    // No frame passes between these, so the figures of 2, 3 and 4 are overtaken while loading and
    // must not appear.
    for (const int id : {2, 3, 4, 5}) // each takes the only place
        Own(id);
    game.Frames(3);
    EXPECT_EQ(Figures(), "5.json");
    Own(6);
    game.Tap("cardPanelToggle"); // before he is there
    // The figure of 6 may arrive now, with its page already left; it must not stand there.
    game.Frames(3);
    EXPECT_EQ(Figures(), "");
    game.Tap("heroToggle");
    game.Frames(3);
    EXPECT_EQ(Figures(), "6.json");
    game.Expect("Stage/heroName", "Zeph");

    HeroManager::UnequipHero(6);
    game.Frames(3);
    EXPECT_EQ(Figures(), "");
    EXPECT_TRUE(game.Find("equipheronow"));
    EXPECT_FALSE(game.Find("theGuideSlot"));
}

TEST_F(HeroPage, AnEmptyPlaceShowsThatSomethingFits)
{
    Store().RestoreKingLev(1);
    Own(1);
    Open();
    EXPECT_FALSE(game.Find("theGuideSlot/plus"));
    HeroEquipmentManager::HandleNewHeroEquipment(501, 1); // while he looks
    EXPECT_TRUE(game.Find("theGuideSlot/plus"));
    HeroEquipmentManager::EquipHeroEquipment(1, 6, 501);
    EXPECT_FALSE(game.Find("theGuideSlot/plus"));
}

TEST_F(HeroPage, TellsWhatAHeroBringsWithoutHisThings)
{
    constexpr int club = 501;
    Own(1);
    HeroEquipmentManager::HandleNewHeroEquipment(club, 1);
    // Worn before the page opens, so a bonus that slipped into the texts would show. Page and list
    // must both name the hero's own 500%.
    HeroEquipmentManager::EquipHeroEquipment(1, 6, club);
    Open();
    game.Expect("damageDesc", "500% attack");
    game.Expect("healthDesc", "325% health");
    game.Tap("heroButton");
    game.Until("HeroListForm/closeButton", 1);
    game.Expect("attributeOne", "Attack 500%");
}

// It makes all soldiers stronger, whether or not somebody can wear it yet.
TEST_F(HeroPage, ALockedPlaceOpensForWhatCanBeRaised)
{
    constexpr int helmet = 101, other = 102;
    game.Allow("AttributeChangingForm");
    Store().RestoreKingLev(1);
    Own(1);
    Open();
    // At King level 1 the place is locked, and without a thing for it there is no reason to enter.
    // Two things with three copies each, which can be raised, open it although wearing still takes
    // level 15.
    EXPECT_FALSE(game.TapIfPossible("Stage/Helmet"));
    HeroEquipmentManager::HandleNewHeroEquipment(helmet, 3);
    HeroEquipmentManager::HandleNewHeroEquipment(other, 3);
    game.Tap("Stage/Helmet");
    game.Until("HeroEquipmentListForm/Frame/closeButton", 2);
    game.Expect("HeroEquipmentListForm/Frame/Nothing", "King Lv.15");
    game.Wait(0.5);
    EXPECT_TRUE(game.Find("Thing1/GuideArrow"));
    game.Tap("Thing2"); // the arrow has pointed at the first one
    game.Until("HeroEquipmentUpgradeForm/upgradeButton", 2);
    game.Wait(0.5);
    game.Tap("HeroEquipmentUpgradeForm/upgradeButton");
    EXPECT_EQ(HeroEquipmentShop::GetHeroEquipmentBO(helmet)->Level, 2);
    game.Tap("HeroEquipmentUpgradeForm/closeButton");
    game.Gone("HeroEquipmentUpgradeForm", 1);
    EXPECT_FALSE(game.Find("Thing1/GuideArrow"));
    game.Tap("Thing2");
    game.Until("HeroEquipmentUpgradeForm/closeButton", 2);
    // A rise was shown on the last visit; opening the form again must not repeat it.
    EXPECT_FALSE(game.Find("levelUpSkeleton")) << "it has not risen";
}

TEST_F(HeroPage, TheThirdPlaceAsksBeforeItTakesTheDiamonds)
{
    Own(1);
    Open();
    game.Tap("Slot2"); // opens by itself, and says when
    game.Until("Confirm/ConfirmButton", 1);
    EXPECT_NE(game.TextOf("DialogForm/m_MessageText").find("age 2, home 5"), std::string::npos);
    game.Tap("Confirm/ConfirmButton");
    game.Gone("DialogForm", 1);
    // This place is for sale, so its dialog has a way to cancel, and it comes up even when the
    // diamonds do not suffice.
    game.Tap("Slot3");
    game.Until("ConfirmCancel/ConfirmButton", 1);
    EXPECT_NE(game.TextOf("DialogForm/m_MessageText").find("enough yet"), std::string::npos);
    game.Tap("ConfirmCancel/CancelButton");
    game.Gone("DialogForm", 1);

    Store().AddDiamonds(10000, false);
    game.Tap("Slot3");
    game.Until("ConfirmCancel/ConfirmButton", 1);
    // Asking alone must change nothing; the place opens when the player confirms.
    EXPECT_FALSE(HeroManager::IsSlotOpen(3));
    game.Tap("ConfirmCancel/ConfirmButton");
    game.Gone("DialogForm", 1);
    EXPECT_EQ(Store().GetDiamonds(), 1000);
    EXPECT_FALSE(game.Find("Slot3/Locked"));

    // The first tap on a place shows its hero, the second one leads to the list.
    Own(2);
    EXPECT_EQ(HeroManager::GetSmallSlotIndexEquippedHero()->id, 2);
    game.Tap("Slot1");
    game.Expect("Stage/heroName", "Kaya");
    game.Tap("Slot1");
    game.Until("HeroListForm/closeButton", 1);
}

TEST_F(HeroPage, CopiesRaiseAHeroOnHisScreen)
{
    Own(2, 11); // ten for the fourth star
    Open();
    game.Expect("skill2UnlockDesc", "A new star is ready. Tap here!");
    game.Tap("skill2UnlockObject"); // who asks for another skill sees where stars come from
    game.Until("HeroEquipmentForm/closeButton", 1);
    game.Wait(0.5);
    game.Expect("HeroEquipmentForm/Hint", "Get this hero again: stars 4 and 5 bring new skills.");
    game.Tap("HeroEquipmentForm/closeButton");
    game.Gone("HeroEquipmentForm", 1);
    game.Tap("heroButton");
    game.Until("Content/Hero2", 1);
    game.Expect("Content/Hero2/levelBarObject/heroLevelUpProcessObject/heroLevelUpProcessText", "11/10");
    game.Wait(0.5);
    game.Tap("Content/Hero2");
    game.Until("HeroEquipmentForm/upgradeButton", 1);
    game.Wait(0.5);
    game.Tap("HeroEquipmentForm/upgradeButton");
    // Ten of the 11 copies paid for the fourth star. One is left against a price of 20 for the
    // fifth, so a second tap finds no way through.
    EXPECT_FALSE(game.TapIfPossible("HeroEquipmentForm/upgradeButton"));
    game.Expect("HeroEquipmentForm/Hint", "One more skill opens with the 5th star.");
    game.Expect("HeroEquipmentForm/Hero/levelBarObject/heroLevelUpProcessObject/heroLevelUpProcessText", "1/20");
    game.Tap("HeroEquipmentForm/unequipButton");
    game.Tap("HeroEquipmentForm/closeButton");
    game.Gone("HeroEquipmentForm", 1);
    game.Expect("heroEquippedName", "Nobody yet");
    // Stars belong to the hero and stay when he leaves his place.
    EXPECT_EQ(HeroShop::GetBuyHeroById(2)->Level, 4);
}

TEST_F(HeroPage, TwoFingersChooseOneHero)
{
    MapTabs::OnFeaturesChanged.Raise();
    game.Tap("StartBtn");
    game.Until("Kaya/Take", 2);
    game.Wait(0.5);
    game.Tap("Nefra/Take");
    // Follows without a frame between, when the first tap has already decided. It may be refused,
    // but must not add a second hero.
    game.TapIfPossible("Kaya/Take");
    game.Until("Hero1", 10); // his button in the battle that the choice has started
    EXPECT_EQ(HeroShop::GetBuyHeros().size(), 1u);
    EXPECT_EQ(HeroManager::GetEquippedHeroes().front().id, 3);
}

// The camp has just grown, so the player stands among the upgrades.
TEST_F(HeroPage, TheSecondStoryEndsWithTheChoiceAndTheChoiceWithABattle)
{
    Store().IsHeroGuide(true);
    // Without this entry the second story counts as not yet told and comes up.
    GameEntry::Setting->RemoveSetting(Saved::StoryDialog2Guide.key);
    // The story has to begin from the upgrades as well; the wait lets the tabs finish sliding
    // before they are told of the change.
    MapTabs::OnWanted.Raise(MapTabs::Upgrades);
    game.Wait(1.1);
    MapTabs::OnFeaturesChanged.Raise();
    game.Until("m_SkipButton", 3);
    game.Tap("m_SkipButton");
    game.Until("ConfirmCancel/ConfirmButton", 2);
    game.Tap("ConfirmCancel/ConfirmButton");
    game.Until("Kaya/Take", 3);
    game.Wait(0.5);
    game.Tap("Kaya/Take");
    game.Until("Hero1", 10);
}

} // namespace
} // namespace Corvane
