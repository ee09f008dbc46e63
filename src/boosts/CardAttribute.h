#pragma once

namespace Corvane
{

// What a collection can improve.
enum class CardAttribute
{
    // Factors, 1 without any boost
    damage,
    health,
    food,
    coin,
    house,
    adBoost,
    criticalDamage, // what a critical hit adds, as a share of the hit

    // Chances from 0 to 1
    criticalChance,
    blockChance,
    foodDropChance,
    doubleCoinsDropChance,

    // 1 is on
    battleReset,
    autoCompleteZombieRush,
    autoCompleteBossDungeons,
    timelineSkip,

    Count,
};

} // namespace Corvane
