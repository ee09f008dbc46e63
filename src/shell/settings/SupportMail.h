#pragma once

#include <string>
#include <string_view>

namespace Corvane
{

// A mail to us that already says who writes, and how far that player has come.
struct SupportMail
{
    std::string address;
    std::string playerId;
    int chapter = 0, building = 0;
    std::string version;

    // What the device's mail program understands.
    std::string Link() const;
};

} // namespace Corvane
