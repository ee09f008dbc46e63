#pragma once

namespace Corvane
{

// What a draw can give. Tables name the kinds, in any case.
enum class DrawItemType
{
    N, // nothing
    BlueBottle,
    RedBottle,
    YellowBottle,
    HeroEquipment,
    Hero,
};

} // namespace Corvane
