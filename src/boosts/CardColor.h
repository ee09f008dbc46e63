#pragma once

namespace Corvane
{

// How rare a card is. The tables have the names.
enum class CardColor
{
    Orange,
    Purple,
    Blue,
    Gray,
};

} // namespace Corvane
