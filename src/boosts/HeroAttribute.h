#pragma once

namespace Corvane
{

// What a hero's equipment adds to the hero, each as a share.
enum class HeroAttribute
{
    heroDamage,
    heroHealth,
    attackSpeed,
    moveSpeed,
    lifeSteal,
    criticalDamage,
    criticalChance,
    blockChance,
};

} // namespace Corvane
