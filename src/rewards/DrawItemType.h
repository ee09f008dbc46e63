#pragma once

namespace Corvane
{

// What a draw can give. Tables name the kinds, in any case; a kind with a number is that very card or skill.
enum class DrawItemType
{
    N, // nothing
    Diamond,
    Coin,
    BlueBottle,
    RedBottle,
    YellowBottle,
    Key,
    Card,
    Skill,
    Rune,
    HeroEquipment,
    Hero,
    KingExp,
    DoubleCoins,
    Card101,
    Card151,
    Card201,
    Card202,
    Card301,
    Card352,
    Card353,
    Card354,
    Card401,
    Card454,
    Card455,
    Card456,
    Card457,
    Card458,
    Skill1,
    Skill2,
    Skill3,
    Skill4,
    Skill5,
    Skill6,
    Skill7,
    Skill8,
};

} // namespace Corvane
