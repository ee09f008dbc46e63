#pragma once

#include <functional>
#include <vector>

namespace Corvane
{

// What decides a draw: the game's dice, or those of whoever counts the rules through.
struct Chance
{
    std::function<int(int)> Pick;   // one of so many, from 0 on
    std::function<float()> Percent; // from 0 to below 100

    int OneOf(const std::vector<int>& ids) const { return ids[Pick(static_cast<int>(ids.size()))]; }
};

// engine::Random, so that a seed repeats a draw.
const Chance& GameDice();

} // namespace Corvane
