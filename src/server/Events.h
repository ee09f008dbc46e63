#pragma once

#include "server/Clock.h"
#include "server/Database.h"

#include <mutex>
#include <unordered_map>

namespace server
{

// What the game reports of itself, kept for 90 days for whoever reads the table `events`. Everybody may send anything,
// so a day has room for so much from one address and from all; another server counts for itself.
class Events
{
public:
    Events(Database& database, Clock clock) : m_Database(database), m_Clock(std::move(clock)) {}

    // {"installation": text, "first": number of the first event, "events": [{"name", "time" (Unix milliseconds),
    // "parameters": {...}}]}. The installation numbers its events from 1 on; one that comes again counts once. What has
    // no room is dropped: a game would send it until it is taken.
    void Take(const std::string& batch, const std::string& address);

private:
    static constexpr size_t RoomOfAddress = 20 << 20, RoomOfAll = 500 << 20;

    bool HasRoom(long long day, const std::string& address);
    void CountKept(const std::string& address, size_t bytes);
    static void ForgetBefore(Connection& db, long long oldest);

    Database& m_Database;
    Clock m_Clock;

    std::mutex m_Mutex;
    long long m_Day = 0;
    size_t m_Kept = 0; // bytes on this day
    std::unordered_map<std::string, size_t> m_KeptOf;
};

} // namespace server
