#pragma once

#include "online/backend/BackendClient.h"

#include <optional>
#include <vector>

namespace Corvane
{

// Asks the backend about trophies and kings, and lets it redeem gift codes. Its tokens tell the server's time, on which
// all daily features wait.
class RankingsAPIClient : public BackendClient
{
public:
    struct SubmitLevelRequest
    {
        std::string userId;
        int64_t goldCup = 0; // of this week
        std::string userName;
        int kingLv = 0;
        int64_t diamondNum = 0;
        double coinNum = 0;
        std::string rUuid, deviceUid;
        bool onlyRankingsData = false;
        std::string clientTime; // now when it is empty

        void Members(auto&& member)
        {
            member("userId", userId);
            member("goldCup", goldCup);
            member("userName", userName);
            member("kingLv", kingLv);
            member("diamondNum", diamondNum);
            member("coinNum", coinNum);
            member("rUuid", rUuid);
            member("deviceUid", deviceUid);
            member("onlyRankingsData", onlyRankingsData);
            member("clientTime", clientTime);
        }
    };

    struct UserRank
    {
        int goldCupRank = -1, kingRank = 0; // 0: none; -1: the server does not say
        int totalUsers = 0;

        void Members(auto&& member)
        {
            member("goldCupRank", goldCupRank);
            member("kingRank", kingRank);
            member("totalUsers", totalUsers);
        }
    };

    struct LeaderboardEntry
    {
        std::string userId, userName;
        int goldCup = 0, kingLv = 0;

        void Members(auto&& member)
        {
            member("userId", userId);
            member("userName", userName);
            member("goldCup", goldCup);
            member("kingLv", kingLv);
        }
    };

    struct Leaderboards // best first
    {
        std::vector<LeaderboardEntry> goldCup, king;

        void Members(auto&& member)
        {
            member("goldCup", goldCup);
            member("king", king);
        }
    };

    struct GoldCupReset
    {
        std::string lastReset, nextReset;

        void Members(auto&& member)
        {
            member("lastReset", lastReset);
            member("nextReset", nextReset);
        }
    };

    struct SubmitLevelResponse
    {
        UserRank userRank, userRankLast; // of the week before
        LeaderboardEntry userData;
        Leaderboards leaderboards;
        GoldCupReset goldCupReset;
        bool isLoop = false; // the answer to a reward that was just settled; not the server's

        void Members(auto&& member)
        {
            member("userRank", userRank);
            member("userRankLast", userRankLast);
            member("userData", userData);
            member("leaderboards", leaderboards);
            member("goldCupReset", goldCupReset);
        }
    };

    struct HealthStatus
    {
        int users = 0;
        std::string uptime;
        bool isHealthy = false;

        void Members(auto&& member)
        {
            member("users", users);
            member("uptime", uptime);
            member("isHealthy", isHealthy);
        }
    };

    RankingsAPIClient();

    static RankingsAPIClient& GetAPIClient();
    static RankingsAPIClient& ForGifts(); // a submit must not end the answer to a code that is used up by then
    static void Use(RankingsAPIClient* client) { s_Client = client; } // in place of both; none for the usual ones

    using OnSubmitted = std::function<void(const SubmitLevelResponse&)>;
    // Asks for the player again when the token has come: with the server's time his week may have turned.
    void SubmitLevel(std::function<SubmitLevelRequest()> player, OnSubmitted onSuccess, OnError onError);
    void GetLeaderboard(const std::string& userId, std::function<void(const std::vector<LeaderboardEntry>&)> onSuccess,
                        OnError onError, int limit);
    void CheckHealth(std::function<void(const HealthStatus&)> onSuccess, OnError onError);

    // The last reply of this run.
    const std::optional<SubmitLevelResponse>& Last() const { return submitLevelResponse; }
    int GetSubmitLevelResponse() const { return submitLevelResponse ? submitLevelResponse->userRank.kingRank : 0; }
    void Forget(); // it was another player's, and so is what is under way

    std::string GetTokenInfo() const;

private:
    void SubmitLevelWithToken(SubmitLevelRequest player, const std::string& token, const OnSubmitted& onSuccess,
                              const OnError& onError);

    static const Manner s_Manner;
    std::optional<SubmitLevelResponse> submitLevelResponse;
    static inline RankingsAPIClient* s_Client = nullptr;
};

} // namespace Corvane
