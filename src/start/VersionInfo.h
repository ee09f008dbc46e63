#pragma once

#include <string>

namespace Corvane
{

// The server's answer to "is this build still current?".
struct VersionInfo
{
    bool ForceUpdateGame = false;
    std::string LatestGameVersion;
    int InternalGameVersion = 0, InternalResourceVersion = 0;
    std::string UpdatePrefixUri;
    int VersionListLength = 0, VersionListHashCode = 0;
    int VersionListCompressedLength = 0, VersionListCompressedHashCode = 0;
};

} // namespace Corvane
