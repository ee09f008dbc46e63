#pragma once

#include <array>
#include <string_view>

namespace Corvane
{

// How rare a card is.
enum class CardColor
{
    Orange,
    Purple,
    Blue,
    Gray,
};

// In the order of CardColor, as the tables have them
constexpr std::array<std::string_view, 4> CardColorNames = {"Orange", "Purple", "Blue", "Gray"};

} // namespace Corvane
