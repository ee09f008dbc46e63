// The wallet, and what a battle earns.

#include "state/CurrencyManager.h"

#include "core/GameEntry.h"
#include "engine/base/Clock.h"
#include "state/ValidateManager.h"

namespace Corvane
{
namespace
{

// Until then the rankings go by all trophies, from then on by those of the week.
constexpr double WeeklyTrophiesFrom = 1778371200; // 2026-05-10 UTC

// The week has to come as text that starts with a number, since std::stoi throws on anything else.
int CurrentWeek()
{
    return std::stoi(ValidateManager::GetCurrentWeekString());
}

} // namespace

// The balance changes before the events, so listeners already find the new one. A negative amount
// spends: it can raise OnCoinUpgrade but never OnEarned.
void CurrencyManager::AddCoins(double amount, bool updateNow)
{
    Add(Saved::Coins, coins, amount);
    if (updateNow)
        OnCoinUpgrade.Raise(amount);
    if (amount > 0)
        OnEarned.Raise(Income::Coins, amount, updateNow);
}

void CurrencyManager::AddDiamonds(int amount, bool updateNow)
{
    Add(Saved::Diamonds, diamonds, amount);
    if (updateNow)
        OnDiamondUpgrade.Raise(amount);
    if (amount > 0)
        OnEarned.Raise(Income::Diamonds, amount, updateNow);
}

void CurrencyManager::AddBottles(int amount)
{
    Add(Saved::Bottles, bottles, amount);
    OnBottleUpgrade.Raise(amount);
    if (amount > 0)
        OnEarned.Raise(Income::BlueBottles, amount, true);
}

void CurrencyManager::AddYellowBottles(int amount, bool)
{
    Add(Saved::YellowBottles, yellowbottles, amount);
    OnYellowBottleUpgrade.Raise(amount);
}

void CurrencyManager::AddRedBottles(int amount, bool updateRedPoint)
{
    Add(Saved::RedBottles, redBottles, amount);
    OnRedBottleUpgrade.Raise(amount);
    if (amount > 0)
        OnEarned.Raise(Income::RedBottles, amount, updateRedPoint);
}

void CurrencyManager::AddDovelBottles(int amount)
{
    Add(Saved::DovelBottles, dovelBottles, amount);
    OnDovelBottle.Raise();
}

// The week's count and the total are held together, so that one is not stored without the other.
// The inner block ends before the event, which keeps listeners outside the hold.
void CurrencyManager::AddTrophy(int amount)
{
    {
        const framework::HoldSaves together;
        SaveTrophyByRankingWeekly(amount);
        Add(Saved::Trophy, trophy, amount);
    }
    OnGoldenCupNumUpdate.Raise();
}

// The week's number is part of the key. A new week thus starts from 0 without any reset, and the
// counts of earlier weeks stay under their own keys.
void CurrencyManager::SaveTrophyByRankingWeekly(int64_t amount)
{
    const std::string key = Saved::RankingTrophyOf.key + std::to_string(CurrentWeek());
    SaveKey(key, LoadKey(key, int64_t(0)) + amount);
}

// With adapter set, the total stands in until WeeklyTrophiesFrom; without it the answer is the
// current week's count at any date.
int64_t CurrencyManager::GetTrophyByRankingWeekly(bool adapter) const
{
    if (adapter && engine::Clock::UtcNow() < WeeklyTrophiesFrom)
        return trophy;
    return LoadOf(Saved::RankingTrophyOf, CurrentWeek(), int64_t(0));
}

void CurrencyManager::AddBell(int amount)
{
    Add(Saved::Bell, bell, amount);
    // The balance is already changed here; just the news of it comes late.
    CallAfter(1.5, [] { OnBellUpgrade.Raise(); });
}

void CurrencyManager::AddBattleCoins(double amount)
{
    Add(Saved::BattleCoins, battleCoins, amount);
    OnBattleCoinUpgrade.Raise(amount);
}

} // namespace Corvane
