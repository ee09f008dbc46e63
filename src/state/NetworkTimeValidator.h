#pragma once

#include "engine/scene/Component.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace Corvane
{

struct ValidationSettings
{
    float allowedNetworkDelay = 30; // minutes, on top of the threshold
    int maxRetryAttempts = 3;
    float retryDelay = 2;               // seconds
    float timeDifferenceThreshold = 60; // minutes
    float timezoneChangeThreshold = 2;  // hours, on top after the device has moved to another zone
};

// Compares the device's clock with time servers in the internet (NTP). A clock is taken for right unless one of them
// says otherwise.
class NetworkTimeValidator
{
public:
    static inline ValidationSettings Settings;
    static inline std::vector<std::string> ntpServers = {"0.pool.ntp.org", "1.pool.ntp.org", "2.pool.ntp.org",
                                                         "3.pool.ntp.org"};

    using TimeValidationCallback = std::function<void(bool isValid, const std::string& error)>;
    static void Initialize();
    // Calls back once some server has answered, or none has.
    static void ValidateTime(TimeValidationCallback callback);
    static void SetTimeValid4GM(int value);

    // The last answer of a server, 0 before any.
    static bool IsValidLastNetworkTime() { return true; }
    static double GetLastNetworkTime() { return s_LastNetworkTime; }
    static double GetLastNetworkUtcTime() { return s_LastNetworkTime; }
    static double GetLastNetworkLocalTime();

    // Seconds since 1900 in the upper half, their fraction in the lower.
    static uint64_t GetNtpTimestamp(double utc);
    // UTC, from an answer of 48 bytes at least.
    static std::optional<double> ReadAnswer(const std::vector<uint8_t>& answer);

    // What a check of the device's clock against the network's says.
    static bool ValidateWithNetworkTime(double utc, double networkUtc, bool zoneChanged);

private:
    static engine::Routine Validate(TimeValidationCallback callback);

    struct TimeRecord
    {
        double checkedAt = 0; // UTC, by the device
        int zoneOffset = 0;
    };
    static inline std::optional<TimeRecord> s_LastCheck;
    static inline double s_LastNetworkTime = 0; // UTC
    static inline bool s_IsInitialized = false, s_IsGMSet = false;
};

} // namespace Corvane
