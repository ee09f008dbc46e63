#pragma once

#include "server/Database.h"

namespace server
{

// What the game reports of itself, kept for whoever reads the table `events`.
class Events
{
public:
    explicit Events(Database& database) : m_Database(database) {}

    // {"installation": text, "first": number of the first event, "events": [{"name", "time" (Unix milliseconds),
    // "parameters": {...}}]}. The installation numbers its events from 1 on; one that comes again counts once.
    void Take(const std::string& batch);

private:
    Database& m_Database;
};

} // namespace server
