#pragma once

namespace Corvane
{

// What a unit shoots, as the id of the projectile's row, which is also its entity. Templates name rows by number, so a
// new one needs no line here.
enum class WeaponType
{
    None, // fights hand to hand
    FLY100101 = 100101,
    FLY100102,
    FLY100103,
    FLY100104,
    FLY100105,
    FLY100106,
    FLY100107,
    FLY100108,
    FLY100109,
    FLY100110,
};

} // namespace Corvane
