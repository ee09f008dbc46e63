#pragma once

#include "server/Database.h"
#include "server/Json.h"

namespace server
{

// Codes that open a gift so many times, but only once for each account. For players without one only the number counts.
class GiftCodes
{
public:
    explicit GiftCodes(Database& database) : m_Database(database) {}

    // Throws std::invalid_argument for what the game couldn't use, and for a code that exists.
    void Add(const std::string& code, long long type, long long uses);

    // An attempt that has opened a gift opens the same one again, so that whoever hasn't heard the answer can ask anew.
    // Both account and attempt may be empty.
    Json Redeem(const std::string& account, const std::string& code, const std::string& attempt);

private:
    Database& m_Database;
};

} // namespace server
