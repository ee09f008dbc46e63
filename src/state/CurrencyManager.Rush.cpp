// The ladders of the rush modes, the coin multipliers, and what videos give.

#include "state/CurrencyManager.h"

#include "core/GameEntry.h"
#include "datatables/EventTables.h"
#include "engine/base/Clock.h"
#include "engine/base/Dates.h"
#include "engine/base/Log.h"
#include "state/BattleState.h"
#include "state/RushLevels.h"

#include <cmath>

namespace Corvane
{

using engine::Clock;
using engine::Dates;

namespace
{

constexpr double DoubleCoinSeconds = 3600;

bool HasRushLevel(const Saved::RushEntries& ladder, int level)
{
    const auto isThere = [level](const auto* row) { return row && row->Id == level; };
    if (&ladder == &Saved::ZombieRush)
        return isThere(FindRushLevel<DRZombieRush>(level));
    if (&ladder == &Saved::RomeRush)
        return isThere(FindRushLevel<DRRomeRush>(level));
    return isThere(FindRushLevel<DRBossRush>(level));
}

} // namespace

// Only a win at the furthest level leads on, and none beyond the last one: that can be won again and again.
void CurrencyManager::AddRushLevel(const Saved::RushEntries& entries, int& level, int& levelCur, int amount)
{
    if (levelCur != level || !HasRushLevel(entries, level + amount))
        return;
    const framework::HoldSaves together;
    Add(entries.levelCur, levelCur, amount);
    Add(entries.level, level, amount);
}

void CurrencyManager::SetRushKeys(const char* name, const Saved::RushEntries& entries, int& keys, int value)
{
    engine::Log::Info("{0}={1}", name, value);
    Set(entries.keys, keys, value);
}

void CurrencyManager::RestoreZombieRushKeys(int value)
{
    SetRushKeys("zombieRushKeys", Saved::ZombieRush, zombieRushKeys, value);
}

void CurrencyManager::RestoreRomeRushKeys(int value)
{
    SetRushKeys("romeRushKeys", Saved::RomeRush, romeRushKeys, value);
}

void CurrencyManager::RestoreBossRushKeys(int value)
{
    SetRushKeys("bossRushKeys", Saved::BossRush, bossRushKeys, value);
}

void CurrencyManager::AddZombieRushKeys(int amount)
{
    RestoreZombieRushKeys(zombieRushKeys + amount);
    OnKeysUpgrade.Raise();
    if (amount > 0)
        OnEarned.Raise(Income::ZombieKeys, amount, true);
}

void CurrencyManager::AddRomeRushKeys(int amount)
{
    RestoreRomeRushKeys(romeRushKeys + amount);
    OnKeysRomeUpgrade.Raise();
    if (amount > 0)
        OnEarned.Raise(Income::RomeKeys, amount, true);
}

void CurrencyManager::AddBossRushKeys(int amount)
{
    RestoreBossRushKeys(bossRushKeys + amount);
    OnKeysBossUpgrade.Raise();
    if (amount > 0)
        OnEarned.Raise(Income::BossKeys, amount, true);
}

// --- coin multipliers -----------------------------------------------------------------------------------------------

void CurrencyManager::SaveBattleCoinMultiply2(int multiply)
{
    Set(Saved::BattleCoinMultiply2, battleCoinMultiply2, multiply);
    OnBattleCoinMultiply.Raise();
}

void CurrencyManager::SaveBattleCoinMultiply3(int multiply)
{
    Set(Saved::BattleCoinMultiply3, battleCoinMultiply3, multiply);
    OnBattleCoinMultiply.Raise();
}

void CurrencyManager::RestoreBattleCoinMultiply2(int cloudValue)
{
    Set(Saved::BattleCoinMultiply2, battleCoinMultiply2, std::max(battleCoinMultiply2, cloudValue));
}

void CurrencyManager::RestoreBattleCoinMultiply3(int cloudValue)
{
    Set(Saved::BattleCoinMultiply3, battleCoinMultiply3, std::max(battleCoinMultiply3, cloudValue));
}

int CurrencyManager::GetBattleCoinMultiply()
{
    const bool both = battleCoinMultiply2 >= 2 && battleCoinMultiply3 >= 3;
    battleCoinMultiply2 = std::max(battleCoinMultiply2, 1);
    battleCoinMultiply3 = std::max(battleCoinMultiply3, 1);
    const int owned = both ? 6 : std::max(battleCoinMultiply2, battleCoinMultiply3);
    return std::max(owned, GetDoubleCoinsStatus());
}

void CurrencyManager::SaveDoubleCoins()
{
    if (GetDoubleCoins().empty())
        SaveKey(Saved::DoubleCoins, Dates::Format(Clock::LocalNow(), Dates::Second));
    OnBattleCoinMultiply.Raise();
}

std::string CurrencyManager::GetDoubleCoins() const
{
    return GameEntry::Setting->GetString(Saved::DoubleCoins);
}

int CurrencyManager::GetDoubleCoinsStatus() const
{
    const auto begin = Dates::Parse(GetDoubleCoins(), Dates::Second);
    const double passed = begin ? Clock::LocalNow() - *begin : DoubleCoinSeconds;
    return passed >= 0 && passed < DoubleCoinSeconds ? 2 : 1; // a clock that was set back ends it too
}

void CurrencyManager::RestoreDoubleCoins(const std::string& time)
{
    SaveKey(Saved::DoubleCoins, time);
}

// --- food for videos ------------------------------------------------------------------------------------------------

void CurrencyManager::ClaimBattleFoodFirstFree(bool grantFood)
{
    if (grantFood)
        BattleState::AddFood(battleFoodFirstFreeAmount);
    Save(Saved::BattleFoodFirstFreeClaimed, 1);
    engine::Log::Info("首次免费领取战斗食物：{0}", battleFoodFirstFreeAmount);
}

int CurrencyManager::GetBattleFoodRewardAmount(bool isFirstFree) const
{
    return isFirstFree ? battleFoodFirstFreeAmount : (Load(Saved::FoodAmount) + 1) / 2 + 4;
}

} // namespace Corvane
