#pragma once

#include "server/Database.h"
#include "server/Json.h"

namespace server
{

// Codes that open a gift so many times, but only once for each account. Players without one all come as "NotLogin": for
// them only the number counts.
class GiftCodes
{
public:
    explicit GiftCodes(Database& database) : m_Database(database) {}

    // Throws std::invalid_argument for what the game couldn't use, and for a code that exists.
    void Add(const std::string& code, long long type, long long uses);

    Json Redeem(const std::string& account, const std::string& code);

private:
    Database& m_Database;
};

} // namespace server
