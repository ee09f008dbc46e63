#pragma once

namespace Corvane
{

// What the daily guide may suggest to do next. The names stand in the table DailyGuide and in saves.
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

} // namespace Corvane
