#pragma once

namespace Corvane
{

// The battle skills. Whatever belongs to one is numbered as they are.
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

constexpr int RowOf(SkillType skill) // in the table SkillInfo
{
    return 1 + static_cast<int>(skill);
}
constexpr SkillType SkillOf(int row)
{
    return SkillType{row - 1};
}
constexpr int ButtonOf(SkillType skill) // the entity
{
    return 90000 + RowOf(skill);
}
constexpr int EffectOf(SkillType skill) // and its sound
{
    return 90100 + static_cast<int>(skill);
}
constexpr int CardEffectOf(SkillType skill) // when a card of the buff choice casts it
{
    return 93100 + static_cast<int>(skill);
}
constexpr int CardSoundOf(SkillType skill)
{
    return 90150 + static_cast<int>(skill);
}

} // namespace Corvane
