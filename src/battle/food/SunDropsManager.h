#pragma once

#include <vector>

namespace Corvane
{

// When suns fall in a stage: the wait before each of them, in seconds.
struct SunDropsBO
{
    int Id = 0;
    int DropsTotalCount = 0;
    int GameTime = 0;
    std::vector<float> DropIntervalTime;
};

class SunDropsManager
{
public:
    // Small bursts with long waits between them, which add up to the whole time.
    static std::vector<float> CalculateDropIntervals(int totalTime, int dropCount);

    // A stage beyond the table uses the first one's. None without a table.
    static const SunDropsBO* GetSunDropsBO(int playerChapter, int playerBuild);
};

} // namespace Corvane
