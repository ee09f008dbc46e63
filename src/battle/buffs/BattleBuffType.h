#pragma once

#include <array>
#include <string_view>

namespace Corvane
{

// What a card of the buff choice does. The numbers stand in tables and reports.
enum class BattleBuffType
{
    None,
    DecoyMelee,
    DecoyRanged,
    DecoyKnight,
    Freeze,
    Meteors,
    Shockwave,
    Buff,
    Morale,
    Push,
    AddFood,
    Recover,
    DecoySiege,
    DecoyBallista,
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

inline constexpr std::array<std::string_view, 24> BattleBuffTypeNames = {
    "None",   "DecoyMelee", "DecoyRanged", "DecoyKnight", "Freeze",     "Meteors",       "Shockwave",  "Buff",
    "Morale", "Push",       "AddFood",     "Recover",     "DecoySiege", "DecoyBallista", "Necromancy", "Missile",
    "Chaos",  "Mine",       "Split",       "Heal",        "Petrify",    "BlackHole",     "Reflect",    "Merge"};

enum class BattleBuffQuality
{
    Green = 1,
    Blue,
    Purple,
    Gold,
};

} // namespace Corvane
