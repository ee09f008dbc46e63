#pragma once

namespace Corvane
{

// The holiday activity. None is on.
class ActivityManager
{
public:
    static inline bool curBattleCanDrop = false; // bells

    static void CheckDailyReset() {}
};

} // namespace Corvane
