// The shop, the offers' screens and the boxes as a player with hasty fingers uses them: whatever gives something gives
// it once.

#include "core/GameEntry.h"
#include "core/screens/UIExtension.h"
#include "datatables/DailyTables.h"
#include "driver/Driver.h"
#include "driver/Given.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Touch.h"
#include "films/AdsManager.h"
#include "heroes/HeroManager.h"
#include "shop/exchange/ShopMonthCard.h"
#include "shop/medals/PayMoreManager.h"
#include "shop/packs/BuildingPackManager.h"
#include "state/CurrencyManager.h"
#include "state/ValidateManager.h"

#include <gtest/gtest.h>

namespace Corvane
{
namespace
{

// The driver is a member, so it is already running when the constructor's body prepares the
// player, and each test gets a game of its own.
class Shopping : public testing::Test
{
protected:
    Shopping()
    {
        Given(game).Camp(2, 3);
        Store().IsBuyCoinGuide(true); // these open by themselves once
        GameEntry::Setting->SetBool("seasonFirstOpenKey", true);
        game.Until("StartBtn", 30);
    }

    static CurrencyManager& Store() { return CurrencyManager::Instance(); }

    // The pause lets the page come to rest before anything on it is looked for.
    void GoTo(const char* tab)
    {
        game.Tap(tab);
        game.Wait(1.3);
    }
    // Clicks the button twice within one frame, past the touch handling, so that the offer itself
    // has to refuse the second. A failed ASSERT leaves just this function, and the test goes on.
    void TapTwiceAtOnce(const std::string& name)
    {
        auto* object = game.Find(name);
        ASSERT_TRUE(object) << name;
        // The first click may destroy the button together with its form. The Ref then tests false,
        // where a plain pointer would dangle.
        const engine::Ref<engine::Button> button = object->Get<engine::Button>();
        button->Click();
        if (button)
            button->Click();
        game.Frames(2);
    }

    Driver game{{.open = {2, 8, 16, 29, 31, 32, 33, 36, 55}}};
};

TEST_F(Shopping, GivesEachOfferOnce)
{
    struct Case
    {
        const char* button;
        int diamonds, medals;
    };
    // Compares the balance before and after each double click, so every number is the gain of a
    // single purchase. An offer that gave twice would show double.
    const auto take = [this](std::initializer_list<Case> cases) {
        for (const Case& one : cases) {
            const int64_t diamonds = Store().GetDiamonds();
            const int medals = PayMoreManager::Medals;
            TapTwiceAtOnce(one.button);
            EXPECT_EQ(Store().GetDiamonds() - diamonds, one.diamonds) << one.button;
            EXPECT_EQ(PayMoreManager::Medals - medals, one.medals) << one.button;
        }
    };
    GoTo("_shopButton");
    // The order matters: the month card has to be bought before its daily gift can be taken. The
    // medals add up to 600, and the starter pack below brings the other 50.
    take({{"MonthCard/_buyButton", 100, 100},
          {"MonthCard/monthDailyButton", 300, 0},
          {"CoinsTwice/_buyButton", 500, 100},
          {"tripleCoinsObject/_buyButton", 3500, 200},
          {"Packs/Day/_buyButton", 10, 20},
          {"Packs/Week/_buyButton", 30, 60},
          {"Packs/Month/_buyButton", 100, 120}});
    EXPECT_EQ(Store().GetBattleCoinMultiply2(), 2);
    EXPECT_EQ(Store().GetBattleCoinMultiply3(), 3);

    GameEntry::Setting->SetString("Setting.StarterPackBuy", "");
    UIExtension::OpenUIForm(UIFormId::StarterPackForm);
    game.Until("StarterPackForm/getRewardButton", 3);
    take({{"StarterPackForm/getRewardButton", 100, 50}});
    UIExtension::OpenUIForm(UIFormId::PayMoreForm); // 650 medals
    game.Until("PayMoreForm/closeButton", 3);
    // The fourth tier needs more than 650 medals and gives nothing. Claiming gives diamonds and
    // costs no medals.
    take({{"Tier1/cliamButton", 50, 0}, {"Tier3/cliamButton", 50, 0}, {"Tier4/cliamButton", 0, 0}});
    UIExtension::OpenUIForm(UIFormId::FoudForm);
    game.Until("FoudForm/closeButton", 3);
    // The paid gift of Home12 stays shut until the fund is activated. The same button gives its 20
    // diamonds further down.
    take({{"Home12/freeButton", 20, 0}, {"Home12/payButton", 0, 0}, {"Home24/freeButton", 0, 0}});
    UIExtension::OpenUIForm(UIFormId::FoudActivate);
    game.Until("FoudActivate/activateButton", 3);
    take({{"FoudActivate/activateButton", 0, 100}, {"Home12/payButton", 20, 0}});
}

TEST_F(Shopping, KeepsAMonthCardOfAWrongClock)
{
    GoTo("_shopButton");
    // Both records hold dates that lie ahead of the clock. Such a date has to count as today: the
    // first card is then in its first day, 30 - 1 = 29, and the second, bought on the 3rd, in its
    // second, 30 - 2 = 28.
    for (const auto& [bought, claimed, claims, left] :
         {std::tuple("2028-04-14", "2028-04-14", 1, "Days left: 29"), {"2027-01-03", "2027-01-20", 2, "Days left: 28"}})
    {
        // Set in each round, because the round before leaves the clock on the 5th.
        game.SetLocalClock("2027-01-04 12:00:00");
        ShopMonthCard::Record = {
            .shopId = "?", .buyDate = bought, .buyCount = 1, .claimCount = claims, .claimDate = claimed};
        ValidateManager::OnTimeTold.Raise(); // it looks again
        game.Expect("monthDailyButton", left);
        // Just after midnight the next gift must be there. If the wrong claim date were kept, the
        // player would have to wait until it had passed.
        game.SetLocalClock("2027-01-05 00:00:10");
        ValidateManager::OnTimeTold.Raise();
        game.Expect("monthDailyButton", "Today’s gift");
    }
}

TEST_F(Shopping, ExchangesWhatCanBePaid)
{
    GoTo("_shopButton");
    const int64_t coins = Store().GetCoins();
    // Brings the balance to exactly 249, whatever the player started with.
    Store().AddDiamonds(249 - static_cast<int>(Store().GetDiamonds()), true);
    game.Find("Exchange/ManyCoins/_buyButton")->Get<engine::Button>()->Click();
    EXPECT_EQ(Store().GetCoins(), coins) << "too dear";
    TapTwiceAtOnce("Exchange/Coins/_buyButton"); // two taps, two purchases
    // Two purchases at 50 diamonds each: 249 - 100 = 149. Coins may be bought again and again, so
    // here the second click is a real one.
    EXPECT_EQ(Store().GetDiamonds(), 149);
    EXPECT_GT(Store().GetCoins(), coins);

    // Clicked before the bottles for it are there, so this must buy nothing.
    game.Find("Heroes/Hero2/_buyButton")->Get<engine::Button>()->Click();
    Store().AddYellowBottles(50, true);
    TapTwiceAtOnce("Heroes/Hero2/_buyButton");
    // One purchase leaves 10 bottles, and the second click must not take from them.
    EXPECT_EQ(Store().GetYellowBottles(), 10);

    // Each finished film lowers the count, from 2/3 to 0/3, and brings 10 diamonds: 149 + 30 = 179
    // below.
    for (int left = 2; left >= 0; --left) {
        AdsManager::ActRewardedAdsSuc.Raise("ShopRewarded");
        EXPECT_EQ(game.TextOf("_buyButton/m_TiemsTxt"), std::to_string(left) + "/3");
    }
    EXPECT_EQ(Store().GetDiamonds(), 179);
    EXPECT_FALSE(game.Find("Content/Film/_buyButton")->Get<engine::Button>()->IsInteractable());
}

// What opens or comes to light under the finger is not meant by the second tap.
TEST_F(Shopping, TakesADoubleTapForOne)
{
    // A real touch, held for two frames, where TapTwiceAtOnce calls Click directly. It therefore
    // also tests whether a screen takes touches at all just after it has changed.
    const auto tapAtOnce = [this](const char* name) {
        engine::Touch::Press(1, engine::Touch::MiddleOf(*game.Find(name)));
        game.Frames(2);
        engine::Touch::Release(1);
        game.Frames(2);
    };
    HeroManager::BuyHero4GM(1, 1); // or he would have to be chosen first
    Store().AddAdsCard(1);
    game.Until([] { return AdsManager::Instance().AdLoadedStatus(); }, 10, "there is no film");
    GoTo("_shopButton");
    game.Find("Content/Film/_buyButton")->Get<engine::Button>()->Click();
    game.Until("ConfirmCancel/ConfirmButton", 1);
    // Comes as soon as the question is on the screen. The card is still there afterwards, so this
    // touch did not confirm anything.
    tapAtOnce("ConfirmCancel/ConfirmButton");
    EXPECT_EQ(Store().GetAdsCard(), 1);
    // Declining to spend the card leads to the film.
    game.Tap("ConfirmCancel/CancelButton");
    game.Until("Film/Close", 2);
    game.Tap("Film/Close");
    // The closed film has just uncovered this button, so the first touch is ignored. The later one
    // on the same button works.
    tapAtOnce("_missionButton");
    EXPECT_FALSE(game.Find("StartBtn"));
    game.Tap("_missionButton");
    EXPECT_TRUE(game.Find("StartBtn"));

    game.Wait(1); // the tabs move
    GoTo("_shopButton");
    const char* coins = "Exchange/Coins/_buyButton";
    auto* list = game.Find(coins)->GetAbove<engine::ScrollView>();
    // A touch goes to a place on the screen, so the button has to be scrolled into view first.
    list->SetPosition(list->PositionOf(*game.Find(coins)->Rect()));
    const int64_t diamonds = Store().GetDiamonds();
    game.Tap(coins);
    // Follows the first purchase at once and must cost nothing. The next tap is meant again and
    // pays another 50.
    tapAtOnce(coins);
    EXPECT_EQ(Store().GetDiamonds(), diamonds - 50);
    game.Tap(coins);
    EXPECT_EQ(Store().GetDiamonds(), diamonds - 100);

    UIExtension::OpenUIForm(UIFormId::CoinTipsForm);
    const char* tip = "shopCommodity1/_buyButton";
    game.Until(tip, 3);
    game.Tap(tip);
    tapAtOnce(tip);
    EXPECT_EQ(Store().GetDiamonds(), diamonds - 150);
}

TEST_F(Shopping, OffersNoFilmsWhereThereAreNone)
{
    // Has to come before the shop is opened, so that the page is built without films.
    AdsManager::Instance().SetAdInit(AdsManager::Init::Failed);
    GoTo("_shopButton");
    // Shows that the page is there, so that the missing film below means something.
    EXPECT_TRUE(game.Find("Content/Packs"));
    EXPECT_FALSE(game.Find("Content/Film"));
}

TEST(ShopOnASmallScreen, ExplainsInABubbleOfItsSize)
{
    // Has its own driver and not the fixture's, because the size of the screen is given when the
    // driver is built.
    Driver game({.width = 540, .height = 960, .open = {18}});
    game.Until("StartBtn", 30);
    game.Tap("_shopButton");
    game.Wait(1.3);
    game.Tap("MonthCard/Info");
    ASSERT_TRUE(game.Find("ShopTips"));
    EXPECT_NEAR(game.Find("ShopTips")->LocalScale().x, 1, 0.01);
}

TEST_F(Shopping, OpensEachBoxOnce)
{
    BuildingPackManager::ProcessCount(BuildingPackManager::box3TargetNum);
    BuildingPackManager::CaculateProcessCount();
    // The amount is read from the table, so the test holds when the table changes.
    const auto* row = GameEntry::DataTable->GetDataRow<DRBuildingPack>(1);
    const int64_t diamonds = Store().GetDiamonds();
    TapTwiceAtOnce("Box1");
    // The first pair falls into one frame and this one comes two frames later, when the box is
    // already open. Four clicks may give one reward.
    TapTwiceAtOnce("Box1");
    EXPECT_EQ(Store().GetDiamonds(), diamonds + row->Box11Num);
    EXPECT_TRUE(game.Find("Box1/openStatusObject"));
    // The other earned boxes are left for the player to open.
    EXPECT_TRUE(game.Find("Box2/activeObject"));
}

} // namespace
} // namespace Corvane
