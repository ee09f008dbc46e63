#pragma once

#include <string_view>

namespace content
{

// The age that something belongs to, by the number in its name: 10301, field/buildings/40301, Civilization_301 and
// 40302-sails are of the third. 0 for what belongs to none, such as the heroes, 199xx.
int AgeOf(std::string_view name);

} // namespace content
