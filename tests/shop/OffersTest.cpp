// What the shop and the offers decide without a screen: periods, days, milestones, boxes.

#include "battle/GameManager.h"
#include "core/screens/UIExtension.h"
#include "driver/MainScreen.h"
#include "engine/base/Dates.h"
#include "engine/ui/Text.h"
#include "engine/ui/Touch.h"
#include "shop/coins/DoubleCoinManager.h"
#include "shop/exchange/MonthCard.h"
#include "shop/exchange/OfferLimit.h"
#include "shop/exchange/ShopCommodity.h"
#include "shop/fund/FundManager.h"
#include "shop/medals/PayMoreItem.h"
#include "shop/medals/PayMoreManager.h"
#include "shop/packs/BuildingPackManager.h"

namespace Corvane
{
namespace
{

// Parse hands back something that may be empty, and it is dereferenced here unchecked, so only
// dates in the Day format such as 2027-01-01 may be passed.
double Day(const std::string& date)
{
    return *engine::Dates::Parse(date, engine::Dates::Day);
}

TEST(Offers, ReadTheirPrices)
{
    EXPECT_EQ(ShopCommodity::ParsePriceToInt("×1,200"), 1200);
    // A fraction is cut off and not rounded, so 4.99 counts as 4. The sign in front and the comma
    // between thousands must not stop the reading either.
    EXPECT_EQ(ShopCommodity::ParsePriceToInt("$ 4.99"), 4);
    EXPECT_EQ(ShopCommodity::ParsePriceToInt(""), 0);
    // Words without a number are worth 0 and raise no error.
    EXPECT_EQ(ShopCommodity::ParsePriceToInt("free"), 0);
}

TEST(Offers, HaveWeeksFromSundayOnThatEndWithTheYear)
{
    // The year in the result is the date's own, even where the week belongs to the year before.
    // 2026-01-01 is a Thursday whose week has just three days in 2026, so it still gets 53, but
    // behind 2026. 2024-12-31 keeps 53 too, although four days of its week fall in 2025. The two
    // days in June are a Saturday and the Sunday after it, where the number rises from 23 to 24.
    for (const auto& [date, week] : {std::pair("2026-01-01", "202653"), {"2026-01-04", "202601"}, {"2024-12-31", "202453"},
                                     {"2026-06-13", "202623"}, {"2026-06-14", "202624"}})
        EXPECT_EQ(OfferLimit::GetWeekOfYearString(Day(date)), week) << date;
}

TEST(Offers, OfAMonthAreClaimedDayByDay)
{
    using enum MonthCard::State;
    struct Case
    {
        // Claims made before At is asked, the last of them on the date in claimed.
        int claims;
        const char *claimed, *today;
        MonthCard::State state;
        int left;
    };
    // A card runs for 30 days, its day of purchase included, and a missed day is lost: on
    // 2027-01-05 four days are gone, so 26 are left although one was claimed. A day that has been
    // claimed counts as gone at once, hence 29 on the first day. After the last claim the card is
    // Done until midnight and for sale from the next day on.
    for (const Case& one : {
             Case{0, "", "2027-01-01", Claimable, 30},
             {1, "2027-01-01", "2027-01-01", Claimed, 29},
             {1, "2027-01-01", "2027-01-05", Claimable, 26},
             {1, "2027-01-02", "2027-01-01", Claimed, 28}, // a clock that was set back
             {29, "2027-01-29", "2027-01-30", Claimable, 1},
             {30, "2027-01-30", "2027-01-30", Done, 0},
             {30, "2027-01-30", "2027-01-31", ForSale, 0},
         }) {
        const MonthCard card = MonthCard::At(
            {.buyDate = "2027-01-01", .buyCount = 1, .claimCount = one.claims, .claimDate = one.claimed}, Day(one.today),
            true);
        EXPECT_EQ(card.Now, one.state) << one.claims << " " << one.today;
        EXPECT_EQ(card.DaysLeft, one.left) << one.claims << " " << one.today;
    }
    // The same kind of record with false as the last argument: a card that was bought is then
    // neither claimable nor for sale, but Unsure.
    EXPECT_EQ(MonthCard::At({.buyDate = "2027-01-01"}, Day("2027-01-03"), false).Now, Unsure);
    // A record without a purchase needs no such doubt and is simply for sale.
    EXPECT_EQ(MonthCard::At({}, Day("2027-01-03"), true).Now, ForSale);
}

// Adds nothing to MainScreen. It gives these tests a suite name of their own, and each test gets a
// fresh fixture.
class OffersOfAPlayer : public MainScreen
{
};

TEST_F(OffersOfAPlayer, CanBeTakenOnceInTheirPeriod)
{
    game.SetLocalClock("2027-01-09 23:59:00"); // a Saturday
    // MayTake only asks, and Count is what uses the offer up, so a caller has to call Count after
    // giving something.
    for (const Shop offer : {Shop::Diamond2000, Shop::Diamond6050, Shop::Diamond12200}) {
        EXPECT_TRUE(OfferLimit::MayTake(offer));
        OfferLimit::Count(offer);
        EXPECT_FALSE(OfferLimit::MayTake(offer));
    }
    // Two minutes later it is Sunday, which begins a new day and a new week together, but not a
    // new month. So two of the three offers come back and the third has to wait.
    game.SetLocalClock("2027-01-10 00:01:00");
    EXPECT_TRUE(OfferLimit::MayTake(Shop::Diamond2000));
    EXPECT_TRUE(OfferLimit::MayTake(Shop::Diamond6050));
    EXPECT_FALSE(OfferLimit::MayTake(Shop::Diamond12200));
    game.SetLocalClock("2027-02-01 00:01:00");
    EXPECT_TRUE(OfferLimit::MayTake(Shop::Diamond12200));
}

TEST_F(OffersOfAPlayer, DoubleTheCoinsForAnHour)
{
    Store().RestoreDoubleCoins("");
    // No value at all means that no hour was taken, which is different from the "-1" of an hour
    // that is over.
    EXPECT_FALSE(DoubleCoinManager::CalculateTimeDifference());
    game.SetLocalClock("2027-01-04 12:00:00");
    DoubleCoinManager::GetDoubleCoinReward();
    // Only the first character is compared, so the rest of the text may take any form.
    EXPECT_TRUE(DoubleCoinManager::CalculateTimeDifference()->starts_with("6")) << "of sixty minutes";
    game.SetLocalClock("2027-01-04 13:01:00");
    EXPECT_EQ(DoubleCoinManager::CalculateTimeDifference(), "-1");
    // A time before the start counts as over, so turning the clock back cannot lengthen the hour.
    game.SetLocalClock("2027-01-04 11:59:00"); // set back
    EXPECT_EQ(DoubleCoinManager::CalculateTimeDifference(), "-1");

    Store().RestoreDoubleCoins("");
    EXPECT_FALSE(DoubleCoinManager::IsOver());
    // With a stored multiplier of 2 the offer counts as over, even though no hour has run.
    Store().SaveBattleCoinMultiply2(2);
    EXPECT_TRUE(DoubleCoinManager::IsOver()) << "it would add nothing";
}

TEST_F(OffersOfAPlayer, BeginTheHourWithADoubleTapToo)
{
    Store().RestoreDoubleCoins("");
    UIExtension::OpenUIForm(UIFormId::DoubleCoinsForm);
    game.Until("DoubleCoinsForm/claimButton", 3);
    game.Tap("DoubleCoinsForm/claimButton");
    // The second tap is made by hand right where the first one hit, because something else may
    // take the place of the claim button there.
    engine::Touch::Press(1, engine::Touch::MiddleOf(*game.Find("DoubleCoinsForm/claimButton")));
    engine::Touch::Release(1);
    // A second is time enough for a wrongly opened shop form to appear before the checks.
    game.Wait(1);
    EXPECT_TRUE(game.Find("DoubleCoinsForm"));
    EXPECT_FALSE(game.Find("Buyx2CoinForm")) << "he wanted the hour, and not the shop";
}

TEST_F(OffersOfAPlayer, PayForTheCampsGrowth)
{
    const auto& milestones = FundManager::fundIndex; // 1-2, 1-4, 1-6 …
    // Build 4 reaches the milestones 1-2 and 1-4, at the indexes 0 and 1. Index 2 is 1-6 and lies
    // ahead.
    Store().RestorePlayerBuild(4);
    EXPECT_FALSE(FundManager::GetFreeReward(milestones[2], 30)) << "not reached";
    EXPECT_FALSE(FundManager::GetPayReward(milestones[0], 60)) << "not activated";
    const int diamonds = Store().GetDiamonds();
    EXPECT_TRUE(FundManager::GetFreeReward(milestones[0], 20));
    EXPECT_FALSE(FundManager::GetFreeReward(milestones[0], 20));
    // The free gift of the second milestone still waits.
    EXPECT_TRUE(FundManager::GetRemainReward());
    EXPECT_TRUE(FundManager::GetFreeReward(milestones[1], 20));
    // Both free gifts are taken now. What waits in the paid column does not count until the fund
    // is activated.
    EXPECT_FALSE(FundManager::GetRemainReward());
    FundManager::IsActivated = true;
    EXPECT_TRUE(FundManager::GetRemainReward());
    EXPECT_TRUE(FundManager::GetPayReward(milestones[1], 60));
    // 20 + 20 from the free column and 60 from the paid one. The refused calls must have added
    // nothing.
    EXPECT_EQ(Store().GetDiamonds(), diamonds + 100);
}

TEST_F(OffersOfAPlayer, PromiseAsMuchAsTheFundPays)
{
    UIExtension::OpenUIForm(UIFormId::FoudForm);
    game.Until("FoudForm/activateButton", 3);
    // Adds up one column over all the homes in the list. Each child must have that amount as a
    // plain number, since the lookups are not checked and stoi throws on other text.
    const auto sum = [this](std::string_view column) {
        int diamonds = 0;
        for (const auto& home : game.Find("FoudForm/scrollView/Content")->Children())
            diamonds += std::stoi(home->Find(column)->GetBelow<engine::Text>()->Content());
        return diamonds;
    };
    const int free = sum("freeButton/Amount"), more = sum("payButton/Amount");
    // The first screen promises both columns together, while the one that activates the fund names
    // just the paid column.
    game.Expect("FoudForm/totalReward", std::to_string(free + more));
    game.Tap("FoudForm/activateButton");
    game.Until("FoudActivate/activateButton", 3);
    game.Expect("FoudActivate/Total", std::to_string(more));
    game.Tap("FoudActivate/activateButton");
    game.Gone("FoudForm/activateButton", 3); // with its mark
}

TEST_F(OffersOfAPlayer, LeadToTheFirstDiamondsThatWait)
{
    Store().RestorePlayerChapter(9);
    FundManager::IsActivated = true;
    UIExtension::OpenUIForm(UIFormId::FoudForm);
    game.Until("FoudForm/closeButton", 3);
    // The list gets time to come to rest. The tap then succeeds only if Home12, the first home
    // with something to claim, can be reached without scrolling.
    game.Wait(1.5);
    EXPECT_TRUE(game.TapIfPossible("Home12/payButton"));
}

TEST_F(OffersOfAPlayer, GiveMedalsForLife)
{
    PayMoreManager::Medals += 99;
    EXPECT_FALSE(PayMoreManager::GetRedPointStatus());
    // With 600 medals added in all, three tiers are open. The red point has to stay until the
    // third of them is stored as taken.
    PayMoreManager::Medals += 501;
    for (int tier = 1; tier <= 3; ++tier) {
        EXPECT_TRUE(PayMoreManager::GetRedPointStatus()) << tier;
        Store().addOrUpdatePayMoreItems(tier);
    }
    EXPECT_FALSE(PayMoreManager::GetRedPointStatus());
    EXPECT_FALSE(PayMoreManager::HasAllRewardGet());
    GameManager::OnLoadingEnd.Raise();
    EXPECT_TRUE(game.Find("payMoreButton"));
    // The number of tiers is not written down here, so the loop runs until the manager itself says
    // that all are taken.
    for (int tier = 4; !PayMoreManager::HasAllRewardGet(); ++tier)
        Store().addOrUpdatePayMoreItems(tier);
    PayMoreItem::OnGetRewardUpgrade.Raise();
    EXPECT_FALSE(game.Find("payMoreButton")) << "there is nothing left";
}

TEST_F(OffersOfAPlayer, UnlockTheBoxesOfAStageByOneBattle)
{
    // One digit for each box, 1 where it can be opened now: "100" means the first box alone.
    const auto canOpen = [] {
        std::string boxes;
        for (int box = 1; box <= 3; ++box)
            boxes += BuildingPackManager::GetCurBuildingPackBuyNum(box).canGetReward ? "1" : "0";
        return boxes;
    };
    const int enemies = BuildingPackManager::GetEnemyCount();
    // The shares below are whole numbers. Of three enemies 30 percent would be 90 / 100 = 0, and
    // the first battle would count nothing.
    ASSERT_GT(enemies, 3);
    BuildingPackManager::ProcessCount(enemies * 30 / 100);
    EXPECT_EQ(canOpen(), "000") << "not before the battle is over";
    BuildingPackManager::CaculateProcessCount();
    EXPECT_EQ(canOpen(), "100");
    // Added together, 30 and 50 percent would make 80. That the answer stays "100" shows that each
    // battle is judged alone.
    BuildingPackManager::ProcessCount(enemies * 50 / 100);
    BuildingPackManager::CaculateProcessCount();
    EXPECT_EQ(canOpen(), "100") << "battles do not add up";

    BuildingPackManager::SaveOpened(1);
    Store().RestoreEnemyBuild(2);
    Store().AddEnemyBuildCur(1);
    EXPECT_EQ(canOpen(), "000") << "another stage";
    // Nothing waits in this stage, and the one box earned in the stage before was opened by
    // SaveOpened.
    EXPECT_EQ(BuildingPackManager::GetRemainReward(), std::pair(false, false));
    BuildingPackManager::ProcessCount(BuildingPackManager::box3TargetNum);
    BuildingPackManager::CaculateProcessCount();
    EXPECT_EQ(canOpen(), "111");
    Store().AddEnemyBuildCur(-1);
    // Back in the first stage, box 1 is already opened and the other two were not earned, so the
    // reasons for the zeros differ.
    EXPECT_EQ(canOpen(), "000");
    EXPECT_TRUE(BuildingPackManager::GetCurBuildingPackBuyNum(1).getReward);
    // The second value speaks of another stage: the three boxes earned there still wait, while
    // this stage has none.
    EXPECT_EQ(BuildingPackManager::GetRemainReward(), std::pair(false, true));
}

} // namespace
} // namespace Corvane
