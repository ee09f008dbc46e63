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
    std::string PrivacyUrl, TermsOfServiceUrl, SupportEmail, RateUrl;
    int GmPressCount = 0; // taps on the version that open the testers' panel; 0: there is none

    NLOHMANN_DEFINE_TYPE_INTRUSIVE_WITH_DEFAULT(BuildInfo, GameVersion, InternalGameVersion, CheckVersionUrl,
                                                WindowsAppUrl, MacOSAppUrl, IOSAppUrl, AndroidAppUrl, PrivacyUrl,
                                                TermsOfServiceUrl, SupportEmail, RateUrl, GmPressCount)
};

} // namespace Corvane
