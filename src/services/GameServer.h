#pragma once

#include <string>

namespace services
{

// Where our server is. Accounts, cloud copies, events, rankings and gift codes all live there; without an address
// everything that needs it fails as it does without a network.
class GameServer
{
public:
    static const std::string& Address() { return s_Address; } // "http://127.0.0.1:4100", without a slash at its end
    static void SetAddress(std::string address);

private:
    static inline std::string s_Address;
};

} // namespace services
