#pragma once

namespace Corvane
{

// Weekly contests. There are none yet; what a rank in one earns is settled.
class ActivityRankingsManager
{
public:
    // 1 gold, 2 silver, 3 bronze, 4 iron, 5 plastic: also for those who have no rank
    static int GetMedalTypeByRank(int rank)
    {
        return rank <= 0 ? 5 : rank == 1 ? 1 : rank <= 3 ? 2 : rank <= 10 ? 3 : rank <= 50 ? 4 : 5;
    }
    static int GetMedalId(int activityId, int rank) { return activityId * 10 + GetMedalTypeByRank(rank); }
};

} // namespace Corvane
