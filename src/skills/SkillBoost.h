#pragma once

#include "boosts/CollectionRules.h"

#include <numeric>

namespace Corvane
{

// What an ascended skill is worth for the health of the base, or else for soldiers. Level 21 shows what the next
// ascension would bring. 0 is no boost.
inline float SkillBoost(bool isForHouse, int ascensions, int level)
{
    constexpr int LastLevel = 20, MostAscensions = 3;
    constexpr float Soldiers = 1.005f, SoldiersStep = 0.005f, House = 1.008f, HouseStep = 0.008f;
    constexpr float LastHouseSteps[LastLevel] = {0.02f, 0.02f, 0.01f, 0.01f, 0.02f, 0.02f, 0.02f, 0.01f, 0.01f, 0.02f,
                                                 0.02f, 0.02f, 0.01f, 0.01f, 0.02f, 0.01f, 0.02f, 0.01f, 0.02f, 0.02f};
    if (ascensions <= 0 && level != LastLevel + 1)
        return level == LastLevel ? 1 : 0;
    if (level > LastLevel) {
        if (ascensions >= MostAscensions)
            return 0;
        ++ascensions;
        level = 1;
    }
    const auto steps = static_cast<float>(LastLevel * ascensions + level - LastLevel - 1);
    if (!isForHouse)
        return RoundBoost(Soldiers + SoldiersStep * steps, 3);
    if (ascensions < MostAscensions)
        return RoundBoost(House + HouseStep * steps, 3);
    const float grown = std::accumulate(LastHouseSteps, LastHouseSteps + level, House);
    return RoundBoost(grown + HouseStep * LastLevel * (MostAscensions - 1), 3);
}

} // namespace Corvane
