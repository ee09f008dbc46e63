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

const Saved::RushEntries& EntriesOf(RushKind kind)
{
    // The value of the kind is the index. The arrays in AddRushKeys and RestoreRushKeys are read
    // the same way, so a new or moved kind has to change in all of them.
    return Saved::RushLadders[static_cast<size_t>(kind)];
}

} // namespace

// None lies beyond the last one: that can be won again and again.
void CurrencyManager::AddRushLevel(RushKind kind, int amount)
{
    const int wanted = GetRush(kind).level + amount;
    // The row's own Id is compared, so a row that belongs to another level does not pass for the
    // wanted one.
    const auto isThere = [wanted](const auto* row) { return row && row->Id == wanted; };
    // Only the furthest level moves the ladder on. With 5 reached and 3 being played nothing
    // changes; with 5 and 5 an amount of 1 asks for level 6, which must have a row.
    if (GetRush(kind).levelCur != GetRush(kind).level || !VisitRushLevel(kind, wanted, isThere))
        return;
    const framework::HoldSaves together;
    AddRushLevelCur(kind, amount);
    RestoreRushLevel(kind, wanted);
}

void CurrencyManager::AddRushKeys(RushKind kind, int amount)
{
    // Ties each kind to the event and the income it reports. The events are held by reference, so
    // raising one here reaches the listeners of the real event.
    struct Told
    {
        Event<>& change;
        Income income;
    };
    static const Told s_Told[] = {{OnKeysUpgrade, Income::ZombieKeys},
                                  {OnKeysRomeUpgrade, Income::RomeKeys},
                                  {OnKeysBossUpgrade, Income::BossKeys}};
    const Told& told = s_Told[static_cast<size_t>(kind)];
    // A negative amount spends keys: the change is still announced, but no income is reported.
    RestoreRushKeys(kind, GetRush(kind).keys + amount);
    told.change.Raise();
    if (amount > 0)
        OnEarned.Raise(told.income, amount, true);
}

void CurrencyManager::RestoreRushLevel(RushKind kind, int value)
{
    Set(EntriesOf(kind).level, GetRush(kind).level, value);
}

void CurrencyManager::RestoreRushLevelCur(RushKind kind, int value)
{
    Set(EntriesOf(kind).levelCur, GetRush(kind).levelCur, value);
}

void CurrencyManager::RestoreRushKeys(RushKind kind, int value)
{
    constexpr const char* names[] = {"zombieRushKeys", "romeRushKeys", "bossRushKeys"};
    engine::Log::Info("{0}={1}", names[static_cast<size_t>(kind)], value);
    Set(EntriesOf(kind).keys, GetRush(kind).keys, value);
}

void CurrencyManager::RestoreRushVideo(RushKind kind, int value)
{
    Set(EntriesOf(kind).video, GetRush(kind).video, value);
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
    // The greater value wins, so an older cloud record cannot take away a multiplier this device
    // already has: 2 here and 1 there stays 2.
    Set(Saved::BattleCoinMultiply2, battleCoinMultiply2, std::max(battleCoinMultiply2, cloudValue));
}

void CurrencyManager::RestoreBattleCoinMultiply3(int cloudValue)
{
    Set(Saved::BattleCoinMultiply3, battleCoinMultiply3, std::max(battleCoinMultiply3, cloudValue));
}

int CurrencyManager::GetBattleCoinMultiply()
{
    // Owning both multiplies them: 2 and 3 give 6, while 2 and 1 give 2. The two lines below lift
    // an unset 0 to 1 in memory without saving it.
    const bool both = battleCoinMultiply2 >= 2 && battleCoinMultiply3 >= 3;
    battleCoinMultiply2 = std::max(battleCoinMultiply2, 1);
    battleCoinMultiply3 = std::max(battleCoinMultiply3, 1);
    const int owned = both ? 6 : std::max(battleCoinMultiply2, battleCoinMultiply3);
    // The double hour does not stack on what is owned. It lifts 1 to 2 and leaves 3 or 6 as they
    // are.
    return std::max(owned, GetDoubleCoinsStatus());
}

void CurrencyManager::SaveDoubleCoins()
{
    // A stored start is kept even when its hour is over, so calling again does not prolong it. The
    // event is raised in either case.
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
    // Without a readable start the whole hour counts as passed, which gives 1. A start 3599
    // seconds ago still gives 2, one 3600 seconds ago gives 1.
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
    // The claim is recorded whether or not food is handed out, so a caller that grants it
    // elsewhere passes false.
    if (grantFood)
        BattleState::AddFood(battleFoodFirstFreeAmount);
    Save(Saved::BattleFoodFirstFreeClaimed, 1);
    engine::Log::Info("首次免费领取战斗食物：{0}", battleFoodFirstFreeAmount);
}

int CurrencyManager::GetBattleFoodRewardAmount(bool isFirstFree) const
{
    // After the first free one, a video gives half the stored food, rounded up, and 4 more: 9
    // stored gives 9, and 0 still gives 4.
    return isFirstFree ? battleFoodFirstFreeAmount : (Load(Saved::FoodAmount) + 1) / 2 + 4;
}

} // namespace Corvane
