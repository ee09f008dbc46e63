#pragma once

#include <optional>
#include <string>

namespace Corvane
{

// Whether the device's clock can be trusted with daily rewards. Our server tells its time with each access token; the
// device may differ by two hours. The answer of one token therefore holds for two hours.
class ValidateManager
{
public:
    static void SetServerTime(const std::string& text);

    // Before the first token the clock is trusted as long as there are no rankings.
    static bool IsTimeValidated();

    // "202605", for the keys of weekly rankings.
    static std::string GetCurrentWeekString();

private:
    static bool IsNear(double serverTime); // the device's clock

    static inline std::optional<double> s_ServerTime; // UTC
    static inline bool s_IsReported = false;          // that the clock differs from this one
};

} // namespace Corvane
