#pragma once

#include "Income.h"

#include <array>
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

// The days on which the ages end, as journeys through the whole game have shown. How long a stage holds somebody up,
// only real battles tell.
constexpr int Ages = 10;
using AgeEnds = std::array<double, Ages>;
constexpr AgeEnds WithoutOffers{1, 2, 5, 10, 14, 18, 23, 30, 37, 45}, WithOffers{1, 2, 4, 5, 6, 8, 10, 14, 17, 25};

double StagesPassed(Shopper shopper, double day);

struct Habits
{
    Shopper shopper;
    double forHeroes; // of the diamonds; the others buy cards
};

// What somebody owns at the end of a day.
struct Evening
{
    int stage;              // running number of the next one
    double diamonds, cards; // had from the start, and drawn
    Totals totals;
};

struct Traveller
{
    std::vector<Evening> days;
    std::map<std::string, Goods> from; // sources
};

// Many players draw and raise by the game's own rules, and play twice a day.
std::vector<Traveller> Travel(const Tables& tables, Habits habits, int days, uint32_t players = 200);

double Share(std::vector<double> values, double share); // the value that so many of them do not exceed

void PrintCollections(const Tables& tables);

} // namespace balance
