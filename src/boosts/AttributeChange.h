#pragma once

#include "boosts/CardAttribute.h"

#include <map>
#include <span>

namespace Corvane
{

using Boosts = std::map<CardAttribute, float>;

// An attribute that a collection has just raised.
struct AttributeChange
{
    float Total;    // of that collection
    float Increase; // above 0
};

// What the screen AttributeChangingForm is opened with.
using AttributeChanges = std::map<CardAttribute, AttributeChange>;

// Shows the player what has risen, and lets the battle know. Nothing happens when nothing has.
void ShowIncreases(const Boosts& before, const Boosts& now, std::span<const CardAttribute> attributes, int decimals);

} // namespace Corvane
