#pragma once

#include "server/Clock.h"
#include "server/Database.h"
#include "server/Json.h"
#include "server/Tokens.h"

#include <atomic>

namespace server
{

// The boards: trophies of a week, which begins on Sunday 00:00 UTC, and king levels, which have no end. A score of 0 is
// not ranked. The best 100 have a place each, the earlier one of two equal scores first. Behind them equal scores share
// a rank.
class Rankings
{
public:
    Rankings(Database& database, const Tokens& tokens, Clock clock)
        : m_Database(database), m_Tokens(tokens), m_Clock(std::move(clock))
    {
    }

    // Takes a player's snapshot and answers with ranks and boards.
    Json Submit(const std::string& userId, const Record& snapshot);
    Json Leaderboard(const std::string& userId, long long limit);
    Json WeeklyActivity(const std::string& userId, const Record& question);
    long long Players(); // ranked this week

    // Takes a player off the boards for good. False when he is on none.
    bool Ban(const std::string& publicId);

private:
    static constexpr long long Places = 100;

    struct Changes
    {
        bool name = false, score = false;
        long long oldScore = 0;
    };
    struct Place
    {
        long long rank = 0, score = 0, players = 0; // all players of the board
        std::string name;
    };
    struct Entry
    {
        std::string userId, name;
        long long score;
    };

    // The counts are left to the caller.
    Changes SetScore(Connection& db, long long board, const std::string& userId, const std::string& name,
                     long long score);
    Place PlaceOf(Connection& db, long long board, const std::string& userId);
    std::vector<Entry> Best(Connection& db, long long board, const std::string& asker, long long limit = Places);
    long long ThisWeek() const;
    long long NewMoment();
    void ForgetOldWeeks();

    Database& m_Database;
    const Tokens& m_Tokens;
    Clock m_Clock;
    std::atomic<long long> m_LastMoment = 0, m_LastForgotten = 0;
};

} // namespace server
