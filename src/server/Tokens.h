#pragma once

#include "server/Clock.h"

#include <string>

namespace server
{

// Short-lived tokens for whoever names a user id. Each server can check them, and none keeps them. The ids themselves
// are the secrets, but for e-mail addresses and "NotLogin": those open nothing but gift codes.
class Tokens
{
public:
    static constexpr long long Hold = 300;            // seconds
    static constexpr const char* Nobody = "NotLogin"; // everybody without an account

    Tokens(std::string key, Clock clock) : m_Key(std::move(key)), m_Clock(std::move(clock)) {}

    std::string For(const std::string& userId) const;
    bool IsFor(const std::string& userId, const std::string& token) const;

    static bool IsUserId(const std::string& text);
    static bool IsSecret(const std::string& userId); // no e-mail address, and not Nobody

    // What others see of a player: always the same, and no way back.
    std::string PublicIdOf(const std::string& userId) const;

private:
    std::string m_Key;
    Clock m_Clock;
};

} // namespace server
