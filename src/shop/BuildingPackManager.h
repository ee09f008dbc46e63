#pragma once

namespace Corvane
{

// The three boxes of each stage. They are not given out yet.
class BuildingPackManager
{
public:
    static inline int box3TargetNum = 0;

    static void ProcessCount(int /*kills*/) {}
    static void CaculateProcessCount() {}
};

} // namespace Corvane
