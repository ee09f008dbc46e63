#pragma once

#include <string>

#include <nlohmann/json.hpp>

namespace Corvane
{

// What the build says of itself. All addresses may be empty.
struct BuildInfo
{
    std::string GameVersion;
    int InternalGameVersion = 0;
    std::string CheckVersionUrl;
    std::string WindowsAppUrl, MacOSAppUrl, IOSAppUrl, AndroidAppUrl;

    NLOHMANN_DEFINE_TYPE_INTRUSIVE_WITH_DEFAULT(BuildInfo, GameVersion, InternalGameVersion, CheckVersionUrl,
                                                WindowsAppUrl, MacOSAppUrl, IOSAppUrl, AndroidAppUrl)
};

} // namespace Corvane
