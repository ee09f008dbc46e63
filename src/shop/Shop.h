#pragma once

namespace Corvane
{

// The offers: rows of the table Shop.
enum class Shop
{
    None,
    Smalloffer,
    Bigoffer,
    Coinbundle,
    Merchantbundle,
    Diamond1000,
    Diamond3050,
    Diamond9500,
    Fund,
    Season,
    StarterPack,
    ChristmasEven,
    Diamond2000,
    Diamond6050,
    Diamond12200,
    Month,
};

} // namespace Corvane
