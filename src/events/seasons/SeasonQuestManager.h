#pragma once

#include "events/seasons/SeasonQuestType.h"
#include "state/PlayerRecords.h"

#include <array>
#include <vector>

namespace Corvane
{

struct DRSeasonQuest;

// The 25 quests of a season, in five groups. They are drawn when the season begins and stay the same until it ends. The
// first group counts from then on, each other one from the first look at it after its day.
class SeasonQuestManager
{
public:
    static constexpr int QuestCount = 25;
    struct Group
    {
        int FirstSlot, Count;
        int OpensAfter; // days
    };
    static const std::array<Group, 5> Groups;

    static void InitSeasonQuest(); // draws a new set

    static void ProcessQuest(SeasonQuestType type, int amount);

    static const SeasonQuestBO& GetQuest(int slot);
    static void GenerateQuestGroups(); // the player looks: what is due begins to count
    static bool CanClaim(const SeasonQuestBO& quest);
    static bool GetDovelBottleReward(int slot); // false, and nothing, when there is nothing to claim

    static bool GetRedPointStatus4SeasonQuest();

private:
    using Rows = std::vector<const DRSeasonQuest*>;
    static Rows GetRandomQuests(Rows& from, int count); // takes them out
    static int GetRandomValueFromRange(const std::string& range);
};

} // namespace Corvane
