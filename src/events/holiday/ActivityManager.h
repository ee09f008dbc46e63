#pragma once

namespace Corvane
{

// The holiday activity. None is on.
class ActivityManager
{
public:
    struct RewardItem
    {
        int RewardId = 0; // see ItemIconHelper
        int Amount = 0;
        int Quality = 0;
    };

    static inline bool curBattleCanDrop = false; // bells

    static void CheckDailyReset() {}
};

} // namespace Corvane
