#pragma once

#include "online/backend/RankingsAPIClient.h"
#include "state/PlayerRun.h"

#include <optional>
#include <string>

namespace Corvane
{

// The week's trophies and the levels of kings, compared with everybody else's. The server learns them whenever they change,
// and each of its replies also tells the places and what became of the week before.
class RankingManager
{
public:
    using Response = RankingsAPIClient::SubmitLevelResponse;

    static inline engine::Event<const Response&> OnGetUserDataReady;

    // With `isOpenGoldCupUpForm` a better place is to be celebrated. A loop's answer settles no reward.
    static void SubmitCurrentUserData(bool isLoop, bool isOpenGoldCupUpForm);
    static void AskServer(); // when it has not told of this week yet, or not the time

    // Celebrates a place that is better than the last one that was.
    static void OpenRankingsGoldCupLevelUpForm();

    static bool IsBlacklisted() { return isInBlacklist; } // until the game is started again

    // Sends the mail for the week that has ended, once.
    static void OpenRewardForm(const std::string& lastReset, int previousRank);

    static int GetGoldCupRewardNum(int rank); // diamonds; 0 is no place
    static std::optional<std::string> CalculateGetRewardTime(); // "2d5h"; none in the very moment

private:
    static bool IsDue(); // the server has not told of this week yet
    static std::string UserId();
    static RankingsAPIClient::SubmitLevelRequest Snapshot(const std::string& userId);
    static bool NewVersionStart();
    static void Take(Response reply, bool isLoop, bool isOpenGoldCupUpForm);

    // Places of this week: the best that the player knows of, and what he has just fought for.
    static inline PerPlayer<int> oldGoldCupRanking{-1}, newGoldCupRanking{-1};
    static inline PerPlayer<std::string> s_Week;
    static inline PerPlayer<std::string> s_SubmittedWeek; // whose trophies the last answer was about
    static inline PerPlayer<bool> isInBlacklist;
};

// What the celebration shows.
struct RankingGoldCupUpBO
{
    int OldRanking, CurRanking;
};

} // namespace Corvane
