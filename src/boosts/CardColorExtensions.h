#pragma once

#include "boosts/CardColor.h"
#include "engine/base/Math.h"

#include <string>

namespace Corvane
{

// How rarities look and are called.
class CardColorExtensions
{
public:
    static engine::Color GetColor(CardColor color);
    static std::string ToRarityString(CardColor color);         // translated
    static CardColor FromRarityString(std::string_view rarity); // of a text key
};

} // namespace Corvane
