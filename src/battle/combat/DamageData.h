#pragma once

#include "battle/combat/HitType.h"

#include <string>
#include <vector>

namespace Corvane
{

// One blow on its way to somebody.
struct DamageData
{
    std::string AttackerName;        // how the victim finds its attacker
    double BaseDamage = 0;           // of all its hits together, before any dice
    int HitCount = 1;                // it lands in so many parts
    std::vector<float> HitIntervals; // pauses after each of them
    float PositionZ = 0;             // the attacker's depth
    Corvane::HitType HitType = Corvane::HitType::Common;
    float BlockChance = 0;
    float CriticalChance = 0; // 0 to 1
    float CriticalDamage = 0; // 0.5 = half as much again
};

} // namespace Corvane
