#pragma once

#include <algorithm>
#include <array>

namespace Corvane
{

// What the levels of a skill cost.
class SkillUpgradeManager
{
public:
    // Copies that each level takes to the next one, 100 for all of them.
    static constexpr std::array numbers = {1, 1, 2, 2, 3, 3, 4, 4, 5, 5, 6, 6, 7, 7, 8, 8, 9, 9, 10};

    static constexpr int GetUpgradeCost(int level)
    {
        return numbers[std::clamp(level, 1, static_cast<int>(numbers.size())) - 1];
    }

    // Only the copies that were spent are saved.
    static constexpr int GetCurrentLevel(int spent)
    {
        int level = 1;
        for (; spent >= GetUpgradeCost(level); ++level)
            spent -= GetUpgradeCost(level);
        return level;
    }
};

} // namespace Corvane
