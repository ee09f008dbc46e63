#pragma once

#include "boosts/CardAttribute.h"

#include <map>
#include <span>

namespace Corvane
{

using Boosts = std::map<CardAttribute, float>;

// Shows the player what has risen, and lets the battle know. Nothing happens when nothing has.
void ShowIncreases(const Boosts& before, const Boosts& now, std::span<const CardAttribute> attributes, int decimals);

// By how much each attribute has risen since the player was last told: chances by points, all others by a share of what
// they were. The screen AttributeChangingForm tells him.
Boosts TakeIncreases();
bool AreIncreasesUntold();

} // namespace Corvane
