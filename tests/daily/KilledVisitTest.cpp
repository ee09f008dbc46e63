#include "daily/idle/IdleManager.h"
#include "daily/signin/DailyBonusManager.h"
#include "daily/wheel/WheelSpinManager.h"
#include "driver/KilledGame.h"

namespace Corvane
{
namespace
{

class KilledVisit : public KilledGame
{
protected:
    void Prepare(Driver& game) override
    {
        Store().SaveDailyBonus30DaysSignCount(9, false);
        Store().SaveWheelSpinTodayRecord({.spinTotalNum = 99}, false); // the next spin wins the great prize
        Store().SaveIdleStartTime("2027-01-03 08:00:00");
        game.Frames(1);
    }

    void TakeAll(Driver&) override
    {
        DailyBonusManager::refreshSignData();
        DailyBonusManager::SignThe7Days(1);
        DailyBonusManager::SignThe30Days(10);
        WheelSpinManager::refreshWheelSpinData();
        if (Store().GetWheelSpinTodayRecord().spinPayTodayNum == 0)
            WheelSpinManager::PaySpin();
        WheelSpinManager::GetAward();
        IdleManager::Claim();
        if (Store().GetIdleAds() == 3)
            IdleManager::Sweep();
    }

    std::string Belongings() override
    {
        return fmt::format("{} diamonds, {} coins, {} bottles, {} experience", Store().GetDiamonds(), Store().GetCoins(),
                           Store().GetBottles(), Store().GetExp());
    }
};

TEST_F(KilledVisit, BringsEverythingOnce)
{
    ExpectEverythingOnce("1656 diamonds, 623 coins, 8 bottles, 16 experience", 11);
}

} // namespace
} // namespace Corvane
