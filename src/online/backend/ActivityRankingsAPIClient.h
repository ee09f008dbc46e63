/*
 * Describes what is sent to and received from the boards of contests, and the client that carries
 * it. A request record goes out and a response record comes back, holding the user's own place,
 * his data and the list of the best. Each record lists its fields in Members, through which it is
 * turned into JSON or read from it.
 */
#pragma once

#include "online/backend/BackendClient.h"

#include <vector>

namespace Corvane
{

// Asks the backend about the boards of weekly contests.
class ActivityRankingsAPIClient : public BackendClient
{
public:
    struct ActivityScoreRequest
    {
        std::string userId, userName;
        int64_t score = 0;
        int activityId = 0;
        std::string activityStartDate; // "yyyy-MM-dd"
        // When true, SubmitActivityScore accepts an empty userName and a negative score, but still
        // wants a userId.
        bool onlyRankingsData = false;
        std::string clientTime; // always now

        // The strings are the keys in the JSON: a field may be renamed here freely, but a changed
        // string changes what the backend sees.
        void Members(auto&& member)
        {
            member("userId", userId);
            member("userName", userName);
            member("score", score);
            member("activityId", activityId);
            member("activityStartDate", activityStartDate);
            member("onlyRankingsData", onlyRankingsData);
            member("clientTime", clientTime);
        }
    };

    // Kept apart from the leaderboard, so the user's place can be told even when he isn't in that
    // list.
    struct ActivityUserRank
    {
        int rank = 0; // 0: none
        int totalUsers = 0;

        void Members(auto&& member)
        {
            member("rank", rank);
            member("totalUsers", totalUsers);
        }
    };

    struct ActivityUserData
    {
        std::string userId, userName;
        int64_t score = 0;

        void Members(auto&& member)
        {
            member("userId", userId);
            member("userName", userName);
            member("score", score);
        }
    };

    struct ActivityLeaderboardEntry
    {
        std::string userId, userName;
        int64_t score = 0;
        int rank = 0;

        void Members(auto&& member)
        {
            member("userId", userId);
            member("userName", userName);
            member("score", score);
            member("rank", rank);
        }
    };

    struct ActivityRankResponse
    {
        ActivityUserRank userRank;
        ActivityUserData userData;
        std::vector<ActivityLeaderboardEntry> leaderboard; // best first
        std::string settleTime;                            // with date and zone

        void Members(auto&& member)
        {
            member("userRank", userRank);
            member("userData", userData);
            member("leaderboard", leaderboard);
            member("settleTime", settleTime);
        }
    };

    ActivityRankingsAPIClient();

    // The first call creates the client on an object of its own; later calls return the same one
    // while that reference holds.
    static ActivityRankingsAPIClient& GetAPIClient();

    // A refused question calls onError before this returns; otherwise the answer comes later. A
    // second score whose token arrives while the first request is under way ends that request.
    void SubmitActivityScore(ActivityScoreRequest question, std::function<void(const ActivityRankResponse&)> onSuccess,
                             OnError onError);

private:
    // The base class keeps only a reference to this, so it has to be static and not a temporary in
    // the constructor.
    static const Manner s_Manner;
};

} // namespace Corvane
