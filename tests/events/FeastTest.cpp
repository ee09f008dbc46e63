// The gift boxes of the winter feast.

#include "core/screens/UIExtension.h"
#include "driver/KilledGame.h"
#include "events/holiday/ActivityManager.h"

namespace Corvane
{
namespace
{

// Plays the winter feast in a driven game and compares what the player owns, or what the screen
// shows, with fixed results. Boxes are bought through ActivityManager, which takes bells and
// counts how many boxes remain, while the forms are opened directly by their number. KilledFeast
// supplies the start, the shopping and the tally for the checks of its base class. The other tests
// build a Driver of their own with the one gate they need.
constexpr int FeastEntries = 49, Heroes = 36; // gates

// The little box holds 20 diamonds, 4 blue bottles or a helmet.
class KilledFeast : public KilledGame
{
protected:
    void Prepare(Driver& game) override
    {
        // The expected end is 5 bells after five boxes: 55 - 5 x 10. The odd 5 show that nothing
        // beyond the price is taken.
        Store().AddBell(55);
        game.Frames(1);
    }

    void TakeAll(Driver& game) override
    {
        const auto& box = *ActivityManager::Find<DRActivityGiftBoxConfig>().front();
        // The remaining count steers the loop, so a run that begins with some boxes already opened
        // buys only the rest.
        while (ActivityManager::GetRemainingGiftBoxes(box) > 0) {
            // The purchase is an argument, so it is finished before the form opens. The result is
            // dereferenced, which needs a purchase that succeeded: a box must remain and the bells
            // must suffice.
            UIExtension::OpenUIForm(UIFormId::CommonAwardForm, *ActivityManager::PurchaseGiftBox(box));
            game.Until("CommonAwardForm/Frame/OK", 5);
            game.Tap("CommonAwardForm/Frame/OK");
            game.Gone("CommonAwardForm", 2);
        }
    }

    std::string Belongings() override
    {
        // The content of a box varies, so each kind is turned back into a number of boxes. With
        // 1040 diamonds, 4 bottles and a helmet bought twice this gives 2 + 1 + 2 = 5. A helmet
        // that was never found counts as 0.
        const int64_t gifts = (Store().GetDiamonds() - 1000) / 20 + Store().GetBottles() / 4 +
                              Store().GetHeroEquipment(101).value_or(HeroEquipmentDO()).buyCount;
        return fmt::format("{} bells, {} gifts", Store().GetBell(), gifts);
    }
};

TEST_F(KilledFeast, GivesAGiftForEachPrice)
{
    ExpectEverythingOnce("5 bells, 5 gifts", 3);
}

TEST_F(KilledFeast, GivesAGiftForEachPriceWheneverItWasKilled)
{
    ExpectEverythingOnceWheneverKilled("5 bells, 5 gifts");
}

// It has no code: a tap opens it by its number.
TEST(Feast, TellsHowItWorks)
{
    Driver game{{.open = {FeastEntries}}};
    game.Until("StartBtn", 30);
    UIExtension::OpenUIForm(UIFormId::ChristmasForm);
    game.Until("ChristmasForm/helpButton", 5);
    game.Tap("ChristmasForm/helpButton");
    game.Until("ChristmasInfoForm/OK", 5);
    game.Tap("ChristmasInfoForm/OK");
    game.Gone("ChristmasInfoForm", 2);
}

TEST(Feast, SaysThatABoxIsSoldOut)
{
    Driver game{{.open = {FeastEntries}}};
    game.Until("StartBtn", 30);
    const auto& box = *ActivityManager::Find<DRActivityGiftBoxConfig>().front();
    // Exactly enough for the whole limit, so that the loop ends because the boxes run out and not
    // the bells.
    CurrencyManager::Instance().AddBell(box.Price * box.MaxPurchase);
    while (ActivityManager::GetRemainingGiftBoxes(box) > 0)
        ActivityManager::PurchaseGiftBox(box);
    UIExtension::OpenUIForm(UIFormId::ChristmasForm);
    game.Until("Gift1/buyButton", 5);
    game.Tap("Gift1/buyButton");
    game.Until("DialogForm/Confirm/ConfirmButton", 2);
    game.Expect("m_MessageText", "You have opened all of these.");
}

TEST(Feast, ReturnsEachYearWithNewBoxes)
{
    Driver game{{.open = {FeastEntries}}};
    game.Until("StartBtn", 30);
    // Three rows below are open with a full count, and each of them buys one box from these bells.
    CurrencyManager::Instance().AddBell(30);
    const auto& box = *ActivityManager::Find<DRActivityGiftBoxConfig>().front();
    struct Case
    {
        const char* now;
        bool isOpen;
        int boxes;
    };
    // The rows build on each other and must stay in order. The box bought on 24 January leaves 4
    // on the 25th, and the count is back at 5 by 17 December, before the feast opens. The one
    // bought on 18 December is still missing in January, as the turn of the year does not begin a
    // new feast.
    for (const Case& then : {Case{"2026-12-17 23:59:00", false, 5},
                             {"2027-01-24 23:59:00", true, 5},
                             {"2027-01-25 00:00:00", false, 4},
                             {"2027-12-17 23:59:00", false, 5},
                             {"2027-12-18 00:00:00", true, 5},
                             {"2028-01-10 12:00:00", true, 4},
                             {"2031-12-31 12:00:00", true, 5}})
    {
        game.SetLocalClock(then.now);
        EXPECT_EQ(ActivityManager::IsActivityOpen(), then.isOpen) << then.now;
        EXPECT_EQ(ActivityManager::GetRemainingGiftBoxes(box), then.boxes) << then.now;
        if (then.isOpen && then.boxes == box.MaxPurchase) {
            EXPECT_TRUE(ActivityManager::PurchaseGiftBox(box)) << then.now;
        }
    }
}

TEST(Feast, HasAPackThatIsTakenOnce)
{
    Driver game{{.open = {Heroes}}};
    game.Until("christmasOffer", 30);
    game.Tap("christmasOffer");
    game.Until("Pack/buyButton", 5);
    game.Tap("Pack/buyButton");
    CurrencyManager& store = CurrencyManager::Instance();
    EXPECT_EQ(store.GetDiamonds(), 1050);
    EXPECT_EQ(store.GetYellowBottles(), 20);
    EXPECT_TRUE(store.GetHeroEquipment(515));
    game.Tap("ChristmasOfferForm/closeButton");
    game.Gone("ChristmasOfferForm", 2);
    game.Tap("christmasOffer");
    // Wait for a part that is there in either case, or the missing button could just mean that the
    // form is not open yet.
    game.Until("ChristmasOfferForm/closeButton", 5);
    EXPECT_FALSE(game.Find("Pack/buyButton"));
}

} // namespace
} // namespace Corvane
