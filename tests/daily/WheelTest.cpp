// The wheel of fortune: chance, prices, days, and a prize for every spin.

#include "badges/RedPointManager.h"
#include "battle/GameManager.h"
#include "core/screens/UIExtension.h"
#include "daily/wheel/WheelSpinManager.h"
#include "driver/MainScreen.h"

#include <array>

namespace Corvane
{
namespace
{

using enum WheelSpinType;

// The static helpers edit the saved record itself, so a test can stand just before an edge, such
// as the hundredth spin, without spinning its way there.
class Wheel : public MainScreen
{
protected:
    Wheel()
    {
        Store().RestorePlayerBuild(5);
        Store().AddBattleIn(19); // it is open
        ComeOn("2027-01-04 08:00:00");
    }

    // The refresh has to follow the clock. Moving the clock alone leaves FreeSpin with yesterday's
    // record, as HasItsSpinsAgainTheNextDay shows.
    void ComeOn(const std::string& time)
    {
        game.SetLocalClock(time);
        WheelSpinManager::refreshWheelSpinData();
    }
    static void SetTotal(int spins)
    {
        WheelSpinTodayRecord record = Store().GetWheelSpinTodayRecord();
        record.spinTotalNum = spins;
        // With no free spin used today, the next FreeSpin is granted again.
        record.spinFreeTodayNum = 0;
        Store().SaveWheelSpinTodayRecord(record);
    }
    static int Total() { return Store().GetWheelSpinTodayRecord().spinTotalNum; }
};

TEST_F(Wheel, KeepsTheWeightsOfItsSegments)
{
    constexpr int Spins = 10000;
    std::array<int, 9> drawn{};
    for (int spin = 0; spin < Spins; ++spin) {
        // Without this the second FreeSpin would find none left, and a growing total would force
        // segment 8 at the hundredth spin.
        SetTotal(0);
        ++drawn.at(WheelSpinManager::FreeSpin());
    }
    // Percentages by segment number, with index 0 unused; they add up to 100. Segment 2 has 25, so
    // 10000 spins should give 2500, and 2300 to 2700 pass.
    constexpr int Weights[] = {0, 12, 25, 8, 24, 6, 20, 4, 1};
    for (int segment = 1; segment <= WheelSpinManager::Segments; ++segment)
        EXPECT_NEAR(drawn[segment], Weights[segment] * Spins / 100, 200) << segment;
    // Segment 8 expects 100 hits, which is less than the tolerance of 200, so the loop would
    // accept none at all. This bound makes sure that it is drawn.
    EXPECT_GT(drawn[8], 50);
}

TEST_F(Wheel, GivesTheGreatPrizeWithTheHundredthSpin)
{
    // One spin before the guaranteed prize; the spin that takes it sets the count back to 0.
    SetTotal(99);
    EXPECT_EQ(WheelSpinManager::FreeSpin(), 8);
    EXPECT_EQ(Total(), 0);
    const int64_t diamonds = Store().GetDiamonds();
    EXPECT_EQ(WheelSpinManager::GetAward()->amount, 500);
    EXPECT_FALSE(WheelSpinManager::GetAward()) << "once";
    EXPECT_EQ(Store().GetDiamonds(), diamonds + 500);
}

TEST_F(Wheel, CostsMoreWithEachPaidSpinOfADay)
{
    // Brings the balance to exactly 40, whatever the restored build owns; the difference may be
    // negative.
    Store().AddDiamonds(40 - static_cast<int>(Store().GetDiamonds()), false);
    SetTotal(0);
    EXPECT_EQ(WheelSpinManager::GetWheelSpinPayCount(), 10);
    WheelSpinManager::PaySpin();
    EXPECT_EQ(Store().GetDiamonds(), 30);
    // 30 less 20 leaves 10, too little for the second price of 15.
    Store().AddDiamonds(-20, false);
    EXPECT_EQ(WheelSpinManager::PaySpin(), WheelSpinManager::TooFewDiamonds) << "the second costs 15";
    EXPECT_FALSE(WheelSpinManager::CanPaySpin());

    Store().AddDiamonds(10000, false);
    // Nine more paid spins make ten for the day. That the list starts at 15 also shows that the
    // refused spin did not raise the price.
    for (const int cost : {15, 20, 25, 30, 30, 30, 30, 30, 30}) {
        EXPECT_EQ(WheelSpinManager::GetWheelSpinPayCount(), cost);
        EXPECT_GT(WheelSpinManager::PaySpin(), 0);
    }
    EXPECT_EQ(WheelSpinManager::PaySpin(), WheelSpinManager::NoneLeft);
    ComeOn("2027-01-05 00:00:05");
    EXPECT_EQ(WheelSpinManager::GetWheelSpinPayCount(), 10);
}

TEST_F(Wheel, HasItsSpinsAgainTheNextDay)
{
    WheelSpinManager::FreeSpin();
    EXPECT_EQ(WheelSpinManager::FreeSpin(), WheelSpinManager::NoneLeft);
    EXPECT_TRUE(WheelSpinManager::GetRedPointStatus()) << "films are left";
    for (int film = 0; film < 3; ++film)
        EXPECT_GT(WheelSpinManager::ADSSpin(), 0);
    EXPECT_EQ(WheelSpinManager::ADSSpin(), WheelSpinManager::NoneLeft);
    EXPECT_FALSE(WheelSpinManager::GetRedPointStatus());
    // Only the clock moves here, not ComeOn, so FreeSpin still refuses. It must be asked before
    // the red point, whose answer already counts the new day.
    game.SetLocalClock("2027-01-05 00:00:05");
    EXPECT_EQ(WheelSpinManager::FreeSpin(), WheelSpinManager::NoneLeft) << "nobody has looked at the date yet";
    EXPECT_TRUE(WheelSpinManager::GetRedPointStatus());
    EXPECT_EQ(WheelSpinManager::GetLeft(ads), 3);
}

// Every segment, from wherever the last one has left the wheel.
TEST_F(Wheel, StopsAtWhatWasDrawnAndPaysIt)
{
    Store().AddDiamonds(10000, false);
    UIExtension::OpenUIForm(UIFormId::WheelSpinForm);
    game.Until("payButton", 5);
    const engine::SceneObject& wheel = *game.Find("wheel");
    for (int spin = 0; spin < 10; ++spin) {
        const double coins = Store().GetCoins();
        if (spin == 9)
            SetTotal(99);
        game.Tap("payButton");
        // Read after the tap, when the price is paid, so that the difference below holds the prize
        // alone.
        const int64_t diamonds = Store().GetDiamonds();
        game.Frames(2);
        EXPECT_FALSE(game.TapIfPossible("closeButton")) << "while it turns";
        game.Until("closeButton", 10);
        game.Wait(1.3);
        // A segment is 45 degrees wide and the wheel rests at its middle: 67.5 / 45 is 1 when cut,
        // plus 1 gives segment 2, whose middle is 45 * 2 - 22.5 = 67.5.
        const int segment = static_cast<int>(wheel.LocalRotation().AngleZ() / 45) + 1;
        EXPECT_NEAR(wheel.LocalRotation().AngleZ(), 45 * segment - 22.5, 0.01);
        const double won = Store().GetCoins() - coins + static_cast<double>(Store().GetDiamonds() - diamonds);
        EXPECT_EQ(won, WheelSpinManager::GetRewardNum(segment));
        // Odd segments pay coins and even ones diamonds, so one of the two differences in `won` is
        // zero.
        EXPECT_EQ(Store().GetCoins() > coins, segment % 2 == 1);
        // Chance may draw segment 8 earlier too, but then the total is not 0; both hold together
        // only for the spin made the hundredth.
        EXPECT_EQ(spin == 9, segment == 8 && Total() == 0);
    }
    game.Expect("payButtonText", "Spins: 0/10");
}

TEST_F(Wheel, LeavesNoDotBehindHoweverLongOneLooks)
{
    GameManager::OnLoadingEnd.Raise(); // the main screen has the wheel now
    UIExtension::OpenUIForm(UIFormId::WheelSpinForm);
    game.Wait(61); // and looks after it each minute
    game.Tap("WheelSpinForm/closeButton");
    game.Gone("WheelSpinForm", 2);
    EXPECT_FALSE(RedPointManager::GetRedPointVisible(RedPointId::WheelSpin));
}

TEST_F(Wheel, PaysWhatItOwesWhenItOpensAgain)
{
    SetTotal(99);
    // The prize is drawn but GetAward is not called, so it stays owed until the form opens.
    WheelSpinManager::FreeSpin(); // and the game ends
    const int64_t diamonds = Store().GetDiamonds();
    UIExtension::OpenUIForm(UIFormId::WheelSpinForm);
    game.Until("payButton", 5);
    EXPECT_EQ(Store().GetDiamonds(), diamonds + 500);
    game.Wait(0.5);
    game.Tap("closeButton");
    game.Gone("payButton", 5);
    UIExtension::OpenUIForm(UIFormId::WheelSpinForm);
    game.Until("payButton", 5);
    // The second opening must not pay the same prize again.
    EXPECT_EQ(Store().GetDiamonds(), diamonds + 500);
}

} // namespace
} // namespace Corvane
