#pragma once

#include "core/GameEntry.h"
#include "datatables/EventTables.h"
#include "rewards/RewardItem.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace Corvane
{

// The winter feast: for some weeks there are battles in the snow, a few each day. Their enemies drop bells, and bells
// open gift boxes. What it offers stands in the Activity tables.
class ActivityManager
{
public:
    static constexpr int Christmas = 1; // the only activity so far

    static bool IsActivityOpen();
    static double GetStartTime(); // device's local time
    static double GetEndTime();

    template <class Row>
    static std::vector<const Row*> Find() // difficulties or gift boxes
    {
        std::vector<const Row*> rows;
        for (const Row& row : GameEntry::DataTable->GetDataTable<Row>()->Rows())
            if (row.ActivityId == Christmas)
                rows.push_back(&row);
        return rows;
    }

    static int GetDailyFreeCount() { return Config().DailyFree; }
    static int GetDailyAdCount() { return Config().DailyAd; }
    static int GetRemainingFreeCount();
    static int GetRemainingAdCount();
    static bool StartBattle(bool useAd); // uses up an entry; false, with a notice, when there is none
    static void CheckDailyReset();
    static void RestActTime();

    static std::vector<const DRActivityRewardPoolConfig*> GetGiftBoxRewards(const DRActivityGiftBoxConfig& box);
    static int GetRemainingGiftBoxes(const DRActivityGiftBoxConfig& box);
    // Takes the bells. Whoever gets the reward credits it. None, with a notice, when the box can't be opened.
    static std::optional<RewardItem> PurchaseGiftBox(const DRActivityGiftBoxConfig& box);

    static void ShowNotice(const char* text);

private:
    static std::string ThisTime(const std::string& first); // of this year's feast
    static const DRActivityConfig& Config() { return *GameEntry::DataTable->GetDataRow<DRActivityConfig>(Christmas); }
};

} // namespace Corvane
