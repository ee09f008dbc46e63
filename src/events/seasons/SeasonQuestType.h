#pragma once

namespace Corvane
{

// What season quests count. The names stand in the table SeasonQuest.
enum class SeasonQuestType
{
    waves,
    dailyTask,
    battles,
    enemies,
    drawCards,
    diamonds,
    upCards,
    evolveAges,
    unlockUnits,
    useSkills,
    travelTimeline,
    battleOnDays,
    drawSkills,
    upSkills,
};

} // namespace Corvane
