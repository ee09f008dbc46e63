#pragma once

namespace Corvane
{

enum class AttackType
{
    Stick,
    Javelin,
    Axe,
    Arrow,
    Crossbow,
    Gun,
    LongGun,
    Cannon,
    Gatling,
    Tank,
    PulseGun,
    Laser,
};

// Everything that is thrown or shot.
constexpr bool IsRangedAtk(AttackType type)
{
    return type == AttackType::Javelin || type >= AttackType::Arrow;
}

} // namespace Corvane
