#pragma once

#include <chrono>
#include <functional>
#include <memory>
#include <string>

// The other side of the game: accounts, cloud copies, events, and the backend with its rankings and gift codes. The
// program `corvane-server` runs it beside the game; tests and plays run it inside their own process, with their own
// clock.
//
// Accounts and cloud copies. Bodies are plain JSON, a session travels as "Authorization: Bearer SESSION".
//
//   POST /signin {email, password, create}  -> {idToken}; holds five minutes, once
//   POST /session {idToken}                 -> {userId, displayName, email, session}; holds until a year without use
//   DELETE /session                         -> {}
//   GET /users/ID                           -> the copy; 404: there is none
//   GET /users/ID/MEMBER                    -> its value as it was written; 404: there is none
//   PUT /users/ID {member: value, ...}      -> {}; replaces the copy
//   PATCH /users/ID {member: value, ...}    -> {}; changes these members, null removes one
//   POST /events                            -> {}; see Events.h
//
// PUT and PATCH carry "X-Write-Number", which rises with each write of a session, also over a restart of the game. A
// write that comes late is answered as usual and changes only what the session has not written since.
//
// A copy belongs to the session that last replaced it or fetched it whole (GET /users/ID), also after that one has
// signed out. Others get 412 for a PATCH, and also for a PUT, unless they have read from the copy, or one of its
// members, since its last change. A copy from before this rule belongs to nobody: everybody may PATCH it, and whoever
// has the account's only session may PUT it unread.
//
// PATCH may carry "X-Confirmed-Write": the number of the last write that was answered, since the session last fetched
// the copy whole. Where the database no longer knows that one, it was put back to an older state, and the answer is
// 410: only a PUT makes the copy whole again.
//
// Names of members have letters, digits, "_" and "-". Refusals are {"message": reason} with 400 (malformed), 401 (no
// such account, password, ID token or session: sign in again), 403 (somebody else's copy), 409 (`create`: the account
// exists), 410 (an older copy than was confirmed), 412 (another device's copy), 413 (too long), 429 (too often) or 503
// (no database, or too busy: try later).
//
// Backend: /api/token, /api/submit-level, /api/leaderboard, /api/activity-ranking, /api/redeem-code, /health. A user id
// is the player's secret there; an e-mail address and "NotLogin" open gift codes only.
//
// /api/redeem-code also takes "Authorization: Bearer SESSION", and only that session's account counts as having used
// the code. "X-Gift-Attempt" is a random text of the game's: a gift that was given to it is given to it again.
namespace server
{

struct Options
{
    // "sqlite3://FILE", "postgresql://USER:PASSWORD@HOST/NAME" or "postgresql://dbname=... host=..."
    std::string database;
    int port = 0; // 0 takes a free one

    // PEM texts. With them the server speaks TLS to everybody, without them to this machine only.
    std::string certificate, key;

    // Players come through a proxy on this machine, which adds their address to "X-Forwarded-For". Limits count by it;
    // without this they would take all players for one.
    bool isBehindProxy = false;

    // Both are called from the server's threads.
    std::function<std::chrono::system_clock::time_point()> now = std::chrono::system_clock::now;
    std::function<void(const std::string& line)> log = [](const std::string&) {};
};

class Server
{
public:
    explicit Server(const Options& options); // answers from now on; throws std::runtime_error when it can't
    ~Server();

    std::string Address() const; // "http://127.0.0.1:PORT"

private:
    class Desk;
    std::unique_ptr<Desk> m_Desk;
};

// What those who run a server do, also while it runs. All throw std::runtime_error or std::invalid_argument.
void AddGiftCode(const Options& options, const std::string& code, long long type, long long uses);
std::string NewPassword(const Options& options, const std::string& email); // ends all sessions of the account
bool Ban(const Options& options, const std::string& publicId); // as boards show it; false when it stood on none

} // namespace server
