#pragma once

namespace Corvane
{

// Shows a new player something to do after his battles. It does not count them yet.
class DailyGuideManager
{
public:
    static void SetBattleCountToday() {}
    static void ResetDailyGuide() {} // forgets what it has picked today
};

} // namespace Corvane
