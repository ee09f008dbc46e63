/*
 * Draws up the schedule by which suns fall in a stage. GetSunDropsBO finds the stage's row, lets
 * CalculateDropIntervals roll the waits on the first request, and hands out the kept schedule from
 * then on.
 */
#include "battle/food/SunDropsManager.h"

#include "core/GameEntry.h"
#include "datatables/BattleTables.h"
#include "engine/base/Random.h"
#include "state/PlayerState.h"

#include <algorithm>
#include <cmath>
#include <map>

namespace Corvane
{
std::vector<float> SunDropsManager::CalculateDropIntervals(int totalTime, int dropCount)
{
    using engine::Random;
    std::vector<float> waits;
    auto remaining = static_cast<float>(totalTime);
    for (int left = dropCount; left > 0 && (waits.empty() || remaining > 0);) {
        const int groupSize = waits.empty() ? 1 : Random::Range(1, 4);
        // The suns still left are taken as groups of about 2.5. With 60 seconds and 5 suns the
        // first wait is 60 * 1.2 / 3 = 24; the next, for 4 suns, lies between 36 / 2.4 = 15 and 36
        // / 2 = 18.
        const float groups = std::max(1.0f, std::ceil(static_cast<float>(left) / 2.5f));
        const float wait = waits.empty() ? static_cast<float>(totalTime) * 1.2f / (groups + 1)
                                         : Random::Range(remaining / (groups * 1.2f), remaining / groups);
        const int inGroup = std::min(groupSize, left);
        waits.push_back(wait);
        remaining -= wait;
        --left;

        for (int i = 1; i < inGroup && (i == 1 || remaining > 0); ++i) {
            const float shortWait = Random::Range(0.2f, 0.4f);
            waits.push_back(shortWait);
            remaining -= shortWait;
            --left;
        }
    }
    // Time that no group used lengthens the last wait: a single sun first gets 0.6 of the total
    // and the other 0.4 here.
    if (remaining > 0 && !waits.empty())
        waits.back() += remaining;
    return waits;
}

// Drawn when the stage is first played, and kept for the process: it has the same rhythm each time.
const SunDropsBO* SunDropsManager::GetSunDropsBO(int playerChapter, int playerBuild)
{
    static std::map<int, SunDropsBO> schedules;
    const auto* table = GameEntry::DataTable->GetDataTable<DRSunDrops>();
    int key = (playerChapter - 1) * PlayerState::BuildingsInChapter + playerBuild;
    if (table && key > static_cast<int>(table->Rows().size()))
        key = 1;
    const DRSunDrops* row = table ? table->Find(key) : nullptr;
    if (!row)
        return nullptr;
    // Nodes of a std::map stay put, so pointers handed out earlier survive later insertions.
    const auto [schedule, isNew] = schedules.try_emplace(key);
    if (isNew)
        schedule->second = {row->Id, row->DropCount, row->GameTime,
                            CalculateDropIntervals(row->GameTime, row->DropCount)};
    return &schedule->second;
}

} // namespace Corvane
