#pragma once

#include "engine/base/Event.h"
#include "state/PlayerRecords.h"

#include <optional>
#include <string>

namespace Corvane
{

// The seasons. Each player has his own: 30 days from the moment on when seasons opened for him, one after the other. In
// the first half a season is open; in the second half what was left can still be taken. All of it follows from the
// device's local time and the day of the beginning. Our server has to confirm that time before another season begins.
class SeasonManager
{
public:
    static constexpr int intervalTime1 = 2, intervalTime2 = 5, intervalTime3 = 8; // days until further quests open
    static constexpr int seasonTime = 15, seasonCycleDays = 30;

    static bool SeasonOpen();
    static bool IsWaitingForTime(); // by the device's clock it is another one's turn, which our server has to confirm
    static int CaculateCycleNum(); // 1 for the first, -1 before it

    // Here begins what a new season needs.
    static inline engine::Event<> OnNewSeason;
    static bool CheckNeedInitData(); // whether one has begun

    static std::optional<SeasonInfoBO> FindMaxSeasonInfo(); // the latest that the player has seen open
    static bool GetSeasonActivate();                        // its second reward track is active
    static bool GetOpenSeasonActivate() { return SeasonOpen() && GetSeasonActivate(); }
    static void SaveSeasonActivate();

    // Time until so many days after the season's beginning, none when that is over or no season is open.
    static std::optional<std::string> CalculateTimeDifference(int days);
    static std::optional<std::string> CalculateTimeNextSeason();
    static std::optional<std::string> FormatTimeDifference(double seconds); // "2d5h", "< 10m"

private:
    static std::optional<double> GetSeconds(); // since the first season's beginning, none before it
};

} // namespace Corvane
