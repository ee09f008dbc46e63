#pragma once

#include "Income.h"

#include <cmath>
#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace balance
{

// What the collections are worth in a battle.
struct Totals
{
    double damage = 1, health = 1, food = 1;

    // In one number: a stage whose enemies strike and endure so many times as much plays as it did without collections.
    // The model's battles say so: a tenth more food does as much as a tenth more damage and health.
    double Worth() const { return std::sqrt(damage * health) * food; }
};

// How many of each kind; all cards are one kind, and so are skills and items.
using Goods = std::map<std::string, double>;

// Somebody who plays for twenty minutes twice a day passes so many: a chapter takes him half an hour of battles and
// more, the dungeons ten minutes a day, and the screens between them the rest.
constexpr int StagesADay = 3;

// What players own when they meet a stage.
struct Purse
{
    int chapter, stage;
    double diamonds, cards;            // had from the start, and drawn; by one in the middle
    Totals poor, median, rich;         // a tenth has no more, half, a tenth has no less; each total by itself
    std::map<std::string, Goods> from; // sources, on average
};

// Plays the draws and levels of many players by the game's own rules, up to the last stage of this chapter.
std::vector<Purse> Collect(const Tables& tables, Shopper shopper, int lastChapter);

} // namespace balance
