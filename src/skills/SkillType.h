#pragma once

namespace Corvane
{

// The battle skills. The table SkillInfo numbers them from 1.
enum class SkillType
{
    Freeze,
    Shockwave,
    Decoy,
    Morale,
    Buff,
    Meteors,
    Push,
    Recover,
    Necromancy,
    Missile,
    Chaos,
    Mine,
    Split,
    Heal,
    Petrify,
    BlackHole,
    Reflect,
    Merge,
};

} // namespace Corvane
