#pragma once

#include <string>

namespace Corvane
{

// The game as somebody else builds it: `{"RateUrl": "https://…"}` stands in its BuildInfo.json. What it opens outside
// is noted instead of shown. Make it before the driver.
class OwnBuild
{
public:
    explicit OwnBuild(const std::string& buildInfo);
    ~OwnBuild();

    // The address that was opened since the last time, or nothing after a moment in which there was none.
    std::string TakeOpened() const;

private:
    std::string m_Folder, m_Path, m_Content;
};

} // namespace Corvane
