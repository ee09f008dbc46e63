#pragma once

#include "state/PlayerRun.h"
#include "state/SavedValue.h"

#include <cstdint>

namespace Corvane
{

struct IdleIncome
{
    int64_t Coins = 0, KingExp = 0, Diamonds = 0;

    bool IsEmpty() const { return Coins <= 0 && KingExp <= 0 && Diamonds <= 0; }
};

// What the camp earns while nobody plays: for eight hours, then the chest is full. A film brings eight hours at once,
// three times a day.
class IdleManager
{
public:
    static constexpr int MAX_IDLE_TIME_HOURS = 8, FilmsADay = 3;

    static inline SavedValue<std::string> StartTime{"idleStartTimeKey"}; // of what lies in the chest
    static inline SavedValue<int> Films{"idleAdsKey", FilmsADay};        // left today
    static inline PerPlayer<bool> cliamStatus; // the screen has seen that there is still something to take

    static void Start();            // the chest opens for the first time
    static double GetIdleSeconds(); // since the last claim, up to those of a full chest
    static bool IsMaxReward();
    static bool IsWorthAVisit(); // enough has piled up

    static IdleIncome GetHourly();
    static IdleIncome GetIncome(); // what lies in the chest
    static IdleIncome Claim();     // pays it; nothing happens while there is none
    static IdleIncome Sweep();     // pays eight hours for a film

    static void RefreshAdsDate(); // a new day has its films again
    static bool GetRedPointStatus();
};

} // namespace Corvane
