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
namespace
{

// Drawn once for the process: a stage has the same rhythm each time.
const std::map<int, SunDropsBO>& Schedules()
{
    static std::map<int, SunDropsBO> schedules;
    const auto* table = schedules.empty() ? GameEntry::DataTable->GetDataTable<DRSunDrops>() : nullptr;
    if (table)
        for (const DRSunDrops& row : table->Rows())
            schedules[row.Id] = {row.Id, row.DropCount, row.GameTime,
                                 SunDropsManager::CalculateDropIntervals(row.GameTime, row.DropCount)};
    return schedules;
}

} // namespace

std::vector<float> SunDropsManager::CalculateDropIntervals(int totalTime, int dropCount)
{
    using engine::Random;
    std::vector<float> waits;
    auto remaining = static_cast<float>(totalTime);
    for (int left = dropCount; left > 0 && (waits.empty() || remaining > 0);) {
        const int groupSize = waits.empty() ? 1 : Random::Range(1, 4);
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
    if (remaining > 0 && !waits.empty())
        waits.back() += remaining;
    return waits;
}

const SunDropsBO* SunDropsManager::GetSunDropsBO(int playerChapter, int playerBuild)
{
    const auto& schedules = Schedules();
    int key = (playerChapter - 1) * PlayerState::BuildingsInChapter + playerBuild;
    if (key > static_cast<int>(schedules.size()))
        key = 1;
    const auto found = schedules.find(key);
    return found == schedules.end() ? nullptr : &found->second;
}

} // namespace Corvane
