#pragma once

#include "server/Database.h"
#include "server/Json.h"
#include "server/RateLimit.h"

namespace server
{

// Codes that open a gift so many times, but only once for each account. For players without one only the number counts;
// so that nobody takes them all, one address opens some of a code each day, and far more with accounts. Small letters
// are as good as capitals.
class GiftCodes
{
public:
    GiftCodes(Database& database, Clock clock)
        : m_Database(database), m_Opened(OpenedADay, clock, Day), m_OpenedWithAccount(WithAccountADay, clock, Day)
    {
    }

    // Throws std::invalid_argument for what the game couldn't use, and for a code that exists.
    void Add(const std::string& code, long long type, long long uses);

    // An attempt that has opened a gift opens the same one again, so that whoever hasn't heard the answer can ask anew.
    // Both account and attempt may be empty.
    Json Redeem(const std::string& account, const std::string& code, const std::string& attempt,
                const std::string& address);

private:
    static constexpr int OpenedADay = 20, WithAccountADay = 500; // schools and mobile networks share an address

    Database& m_Database;
    RateLimit m_Opened, m_OpenedWithAccount; // by code and address
};

} // namespace server
