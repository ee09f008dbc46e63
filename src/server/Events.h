#pragma once

#include "server/Clock.h"
#include "server/Database.h"

namespace server
{

// What the game reports of itself, kept for 90 days for whoever reads the table `events`.
class Events
{
public:
    Events(Database& database, Clock clock) : m_Database(database), m_Clock(std::move(clock)) {}

    // {"installation": text, "first": number of the first event, "events": [{"name", "time" (Unix milliseconds),
    // "parameters": {...}}]}. The installation numbers its events from 1 on; one that comes again counts once.
    void Take(const std::string& batch);

private:
    static void ForgetBefore(Connection& db, long long oldest);

    Database& m_Database;
    Clock m_Clock;
};

} // namespace server
