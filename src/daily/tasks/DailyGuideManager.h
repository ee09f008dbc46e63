#pragma once

namespace Corvane
{

// What the daily guide may suggest to do next.
enum class DailyGuideEnum
{
    None,
    ZombieRush,
    Bosses,
    Legends,
    Cards,
    Skills,
    Equipment,
    Hero,
    Leaderboard,
};

// Shows a player something to do after his battles. It does not count them yet.
class DailyGuideManager
{
public:
    static void SetBattleCountToday() {}

    // The page of the card tab to which an accepted suggestion leads. Whoever opens it resets the guide.
    static DailyGuideEnum GetDailyGuideShowInCard() { return DailyGuideEnum::None; }
    static void ResetDailyGuide() {}
};

} // namespace Corvane
