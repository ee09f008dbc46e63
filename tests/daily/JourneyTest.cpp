// Whoever flies west lives through the same day twice, but gets what it gives once.

#include "daily/signin/DailyBonusManager.h"
#include "daily/tasks/DailyTaskManager.h"
#include "daily/wheel/WheelSpinManager.h"
#include "driver/MainScreen.h"
#include "engine/base/Clock.h"
#include "shop/exchange/OfferLimit.h"

namespace Corvane
{
namespace
{

class Journey : public MainScreen
{
protected:
    ~Journey() override { engine::Clock::SetZoneOffset(0); }

    // How many of the day's gifts can be had, all of which are taken.
    static int TakeAll()
    {
        DailyBonusManager::refreshSignData();
        WheelSpinManager::refreshWheelSpinData();
        const bool hasOffer = OfferLimit::MayTake(Shop::Diamond2000), hasTasks = DailyTaskManager::IsDrawDue();
        if (hasOffer)
            OfferLimit::Count(Shop::Diamond2000);
        DailyTaskManager::GetDailyTask();
        int signs = 0;
        for (int day = 1; day <= 7; ++day)
            signs += DailyBonusManager::SignThe7Days(day);
        return hasOffer + hasTasks + signs + (WheelSpinManager::FreeSpin() > 0);
    }
};

TEST_F(Journey, GivesNoDayTwice)
{
    Store().RestorePlayerBuild(5);
    game.SetLocalClock("2027-01-04 16:00:00");
    engine::Clock::SetZoneOffset(9 * 3600);
    EXPECT_EQ(TakeAll(), 4);
    engine::Clock::SetZoneOffset(-8 * 3600);
    EXPECT_EQ(TakeAll(), 0) << "the day before";
    engine::Clock::SetZoneOffset(9 * 3600);
    EXPECT_EQ(TakeAll(), 0) << "and back";
    game.SetLocalClock("2027-01-06 00:00:01");
    EXPECT_EQ(TakeAll(), 4);
}

} // namespace
} // namespace Corvane
