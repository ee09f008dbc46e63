#pragma once

#include "daily/quests/QuestType.h"
#include "engine/base/Event.h"
#include "state/PlayerRecords.h"

#include <optional>
#include <string>
#include <vector>

namespace Corvane
{

struct DRQuest;

struct QuestInfo
{
    int Id = 0;
    std::string Type; // also the key of its text
    int ProcessNum = 0, TargetNum = 0;

    bool IsFinished() const { return ProcessNum >= TargetNum; }
    std::string Progress() const { return std::to_string(ProcessNum) + "/" + std::to_string(TargetNum); }
};

// Two lists of quests, one for the day and one for the week. What happens anywhere in the game is reported here and counts in
// both. Whoever claims a finished quest gets medals, and for enough of them a list's chests open.
class QuestManager
{
public:
    static constexpr const char *QuestDailyGroupName = "daily", *QuestWeeklyGroupName = "weekly";
    static constexpr int ChestMedals[] = {40, 80, 120, 160, 200};

    static inline engine::Event<> OnTargetNumUpgradeSuccess; // when the caller wants it told

    static void ProcessQuest(QuestType questType, double getNewTargetNum, bool InvokeNow);

    // Empties the lists when their time is over. Nothing happens while nobody can tell whether it is.
    static void RefreshQuestByDate();
    static bool IsOfToday(); // the day's list

    static double EndOf(bool isWeekly); // the next midnight at which the list begins anew, in local time

    static bool GetRedPointStatus4Daily(bool isWeekly); // something can be claimed

    // What the main screen shows: the first quest that can be claimed, else the first that is still to be done.
    static std::optional<QuestInfo> GetFirstClaimableQuestInfo();
    static const DRQuest* GetFirstClaimableQuestObject(int questId); // none for an unknown one

    // What a list shows: of each kind the next quest, finished ones first.
    static std::vector<QuestInfo> GetNextQuests(bool isWeekly);

    static const std::vector<QuestDO>& GetQuests(bool isWeekly); // those with progress, and the claimed ones
    static bool CanBeClaimed(int questId);
    static void Claim(int questId, bool isWeekly);
    static int GetMedalNum(bool isWeekly);  // for those that were claimed
    static void ReportClaim(bool isWeekly); // for each reward of a quest or chest

private:
    static std::optional<QuestInfo> FindClaimableInGroupInfoWithPriority(bool isWeekly, bool onlyUnclaimed);
};

} // namespace Corvane
