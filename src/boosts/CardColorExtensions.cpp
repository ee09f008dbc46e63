/*
 * Converts card colours to display colours and translated rarity names, and rarity keys back to
 * card colours. Both tables follow the order of CardColor, from Orange to Gray, and are read
 * through IndexOf.
 */
#include "boosts/CardColorExtensions.h"

#include "boosts/Catalogue.h"

#include <algorithm>

namespace Corvane
{
namespace
{

constexpr std::array<std::string_view, 4> Rarities = {"CardRarityLegendary", "CardRarityEpic", "CardRarityRare",
                                                      "CardRarityCommon"};

size_t IndexOf(CardColor color)
{
    // Values out of range, as a cast number may be, end at the nearest colour: 7 becomes Gray,
    // index 3.
    return static_cast<size_t>(std::clamp(color, CardColor::Orange, CardColor::Gray));
}

constexpr engine::Color OfBytes(int r, int g, int b)
{
    return {r / 255.0f, g / 255.0f, b / 255.0f, 1};
}

} // namespace

engine::Color CardColorExtensions::GetColor(CardColor color)
{
    static constexpr std::array Colors = {OfBytes(255, 198, 46), OfBytes(217, 0, 254), OfBytes(0, 162, 255),
                                          OfBytes(134, 134, 134)};
    return Colors[IndexOf(color)];
}

std::string CardColorExtensions::ToRarityString(CardColor color)
{
    return Translated(std::string(Rarities[IndexOf(color)]));
}

CardColor CardColorExtensions::FromRarityString(std::string_view rarity)
{
    const auto known = std::ranges::find(Rarities, rarity);
    // The position is the colour: "CardRarityRare" is at 2, which is Blue. Unknown keys count as
    // Gray.
    return known == Rarities.end() ? CardColor::Gray : static_cast<CardColor>(known - Rarities.begin());
}

} // namespace Corvane
