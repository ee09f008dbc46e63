#pragma once

#include <string>

namespace Corvane
{

struct AdRevenueInfo;

// Sends reports to the analytics service. There is none yet.
class FirebaseEventLogger
{
public:
    static void LogLevelUp(int /*level*/) {} // the player's own
    static void OnAdRevenueGenerated(const AdRevenueInfo&) {}
    // State: 1 entered, 2 left, 3 won, 4 lost.
    static void LogLevelEvent(const std::string& /*levelName*/, int /*state*/, float /*seconds*/) {}
};

} // namespace Corvane
