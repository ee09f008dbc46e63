/*
 * Hands each kind of income on to the badge refresh that it may concern; king experience concerns
 * none, and red bottles do only if they are shown now.
 */
#include "daily/badges/RedPointManager.h"

#include "state/CurrencyManager.h"

namespace Corvane
{
namespace
{

// Who has earned something may find that he can buy with it.
void OnEarned(Income what, double, bool isShownNow)
{
    switch (what) {
    case Income::Coins:
        return RedPointManager::RefreshCoin();
    case Income::Diamonds:
        return RedPointManager::RefreshByDiamond();
    case Income::BlueBottles:
        return RedPointManager::RefreshSkill();
    case Income::RedBottles:
        return isShownNow ? RedPointManager::RefreshRedBottle() : void();
    case Income::ZombieKeys:
        return RedPointManager::RefreshKey();
    case Income::RomeKeys:
        return RedPointManager::RefreshKeyRome();
    case Income::BossKeys:
        return RedPointManager::RefreshKeyBoss();
    case Income::KingExp:
        return;
    }
}

// Subscribes as a static initialiser, so nothing has to call into this code to set it going.
const auto s_Earned = CurrencyManager::OnEarned.Subscribe(OnEarned);

} // namespace
} // namespace Corvane
