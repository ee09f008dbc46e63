#pragma once

#include "Income.h"

#include <cstdint>
#include <map>
#include <vector>

namespace balance
{

// What the collections are worth in a battle.
struct Totals
{
    double damage = 1, health = 1, food = 1;
};

// What players own when they meet a stage.
struct Purse
{
    int chapter, stage;
    double diamonds, cards;                  // had from the start, and drawn; by one in the middle
    Totals poor, median, rich;               // a tenth has no more, half, a tenth has no less; each total by itself
    std::map<std::string, int> diamondsFrom; // of the first player
};

// Plays the draws and levels of many players by the game's own rules, up to the last stage of this chapter.
std::vector<Purse> Collect(const Tables& tables, Shopper shopper, int lastChapter);

} // namespace balance
