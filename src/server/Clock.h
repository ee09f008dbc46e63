/*
 * Turns a replaceable time source into whole seconds or microseconds since the Unix epoch.
 */
#pragma once

#include <chrono>
#include <functional>
#include <string>

namespace server
{

constexpr long long Day = 86400; // seconds

// Asked from several threads.
using Clock = std::function<std::chrono::system_clock::time_point()>;

inline long long Microseconds(const Clock& now)
{
    return std::chrono::floor<std::chrono::microseconds>(now().time_since_epoch()).count();
}

inline long long Seconds(const Clock& now)
{
    // Rounds down even before the epoch, where a cast would round towards zero: -0.5 seconds
    // becomes -1.
    return std::chrono::floor<std::chrono::seconds>(now().time_since_epoch()).count();
}

// "yyyy-MM-ddTHH:mm:ssZ"
std::string DateText(long long seconds);

} // namespace server
