#pragma once

#include "server/Clock.h"
#include "server/Database.h"
#include "server/Http.h"

namespace server
{

struct Session
{
    std::string hash, userId;
};

// Who may touch which copy.
class Accounts
{
public:
    Accounts(Database& database, Clock clock) : m_Database(database), m_Clock(std::move(clock)) {}

    Response SignIn(const Request& request); // hashes a password, which takes long
    Response OpenSession(const Request& request);
    Response CloseSession(const Request& request);

    // Whose request this is. Refuses who has no session, or one that ended.
    Session SessionOf(const Request& request);

    // The address of the account whose session comes along; empty without one.
    std::string EmailOf(const Request& request);

    // For whoever has lost his own. All his devices have to sign in again. Throws std::runtime_error without an
    // account.
    std::string NewPassword(const std::string& email);

private:
    Response Create(const std::string& email, const std::string& password);
    Response TokenFor(const std::string& email);
    std::optional<Session> FindSession(const Request& request);
    void CheckFailures(const std::string& who, long long allowed);

    Database& m_Database;
    Clock m_Clock;
};

} // namespace server
