#pragma once

#include <string>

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
};

} // namespace Corvane
