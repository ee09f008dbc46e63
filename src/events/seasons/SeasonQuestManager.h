#pragma once

namespace Corvane
{

// The names stand in the table SeasonQuest.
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

// Quests of a season. Everybody reports to them already; no season is open yet.
class SeasonQuestManager
{
public:
    static void ProcessQuest(SeasonQuestType, int /*amount*/) {}
};

} // namespace Corvane
