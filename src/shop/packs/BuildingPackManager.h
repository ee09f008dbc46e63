#pragma once

#include <utility>

namespace Corvane
{

// The three boxes of each stage. They are not given out yet.
class BuildingPackManager
{
public:
    static inline int box3TargetNum = 0;

    static void ProcessCount(int /*kills*/) {}
    static void CaculateProcessCount() {}

    // Whether a box can be opened on an earlier and on a later stage of the chapter.
    static std::pair<bool, bool> GetRemainReward() { return {false, false}; }
};

} // namespace Corvane
