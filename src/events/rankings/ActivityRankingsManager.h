#pragma once

#include "engine/base/Event.h"
#include "online/backend/ActivityRankingsAPIClient.h"

#include <functional>
#include <string>

namespace Corvane
{

// The weekly contest. It goes from Sunday to Saturday, by the device's own calendar, with one of four themes in turn.
class ActivityRankingsManager
{
public:
    // A week's players. When the server can't tell, invented ones stand in, by whom nothing is settled.
    struct Board : ActivityRankingsAPIClient::ActivityRankResponse
    {
        std::string week;
        bool isReal = false;
    };
    using OnBoard = std::function<void(const Board&)>;

    static inline engine::Event<const Board&> OnActivityRankDataReady; // also for weeks that are over

    // One request at a time: the others are refused at once.
    static void RefreshRankings(int activityId, const std::string& week, OnBoard onSuccess,
                                ActivityRankingsAPIClient::OnError onError);

    // A week's name is its Sunday, "yyyy-MM-dd".
    static std::string WeekOf(double local, int weeksAgo = 0);
    static std::string GetCurrentActivityStartDate(); // on Sundays the week before stays until noon
    static int GetCurrentActivityId(const std::string& week); // 1 to 4
    static std::string GetThemeName(int activityId);          // translated

private:
    static std::string GetUserId();
    static double Sunday(double local);
    static void Deliver(const Board& board, const OnBoard& onSuccess);
    static Board Invented(const std::string& week);

    static inline bool s_IsBusy = false;
    static const engine::Subscriptions s_ForgetWithPlayer;
};

} // namespace Corvane
