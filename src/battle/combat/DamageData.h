#pragma once

#include "battle/combat/HitType.h"
#include "engine/base/Random.h"

#include <algorithm>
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

    // Its parts land one after the other when there is a pause between each two, and otherwise only the first does.
    bool IsCombo() const { return HitCount > 1 && std::ssize(HitIntervals) >= HitCount - 1; }
    double PartDamage() const { return BaseDamage / std::max(HitCount, 1); }

    // What a part deals after the roll for a critical hit.
    double RollCritical() const
    {
        const bool isCritical = engine::Random::Range(0.0f, 1.0f) <= CriticalChance;
        return isCritical ? PartDamage() * (1 + CriticalDamage) : PartDamage();
    }
};

} // namespace Corvane
