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

// These end with the last age.
constexpr bool IsOfStory(SeasonQuestType type)
{
    using enum SeasonQuestType;
    return type == evolveAges || type == unlockUnits || type == travelTimeline;
}

} // namespace Corvane
