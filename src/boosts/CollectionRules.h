#pragma once

#include <cmath>

// What all collections have in common, as rules that know neither tables nor saves.
namespace Corvane
{

// Cards, skills, heroes and equipment grow alike: copies come in, and levels take them. Only the copies are saved, and
// the level follows from those that were spent. So what a level costs is part of the save format: another price would
// change the levels of everybody who plays already.
template <class Cost>
constexpr int LevelOfSpentCopies(int spent, int firstLevel, Cost costOfNext)
{
    int level = firstLevel;
    for (int cost = costOfNext(level); spent >= cost; cost = costOfNext(level)) {
        spent -= cost;
        ++level;
    }
    return level;
}

// Boosts of one attribute multiply. An item that doesn't raise it has 0 there.
constexpr float MultiplyBoost(float total, float boost)
{
    if (boost == 0)
        return total;
    return total == 0 ? boost : total * boost;
}

// Halves go to the even neighbour.
inline float RoundBoost(double value, int decimals)
{
    const double scale = std::pow(10.0, decimals);
    return static_cast<float>(std::nearbyint(value * scale) / scale);
}

} // namespace Corvane
