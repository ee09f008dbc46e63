#pragma once

#include "engine/base/Task.h"

#include <cstdint>
#include <string>
#include <variant>
#include <vector>

namespace services
{

// Keeps what happens in the game for those who make it. Events are on the device's disk at once and reach the server
// whenever it can be reached.
class AnalyticsService
{
public:
    struct Parameter
    {
        std::string name;
        std::variant<std::monostate, std::string, int64_t, double> value;
    };

    // The service's own names.
    static constexpr const char *LevelUp = "level_up", *Level = "level", *Value = "value", *Currency = "currency",
                                *AdPlatform = "ad_platform", *AdFormat = "ad_format";

    virtual ~AnalyticsService() = default;

    virtual void LogEvent(const std::string& name, const std::vector<Parameter>& parameters) = 0;
    virtual void SetUserId(const std::string& id) = 0;
    virtual engine::Task<std::string> InstallationId() = 0; // the same until the game is installed anew

    static AnalyticsService* Current; // our server's, unless somebody brings another
};

} // namespace services
