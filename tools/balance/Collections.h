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

// By the running number of the stages, from 0 on.
struct StageToWin
{
    double day;      // nobody comes here before, for lack of time
    double strength; // what half of all battles are won with; 0 when everybody wins
};
using Story = std::vector<StageToWin>;

// The first two ages are won by the soldiers that coins buy, and last as long as their battles. Then a stage asks for
// as much as its Addition says, but each age begins with a victory.
constexpr int LaterAges = 3;
Story StoryOf(const std::vector<double>& additions);
std::vector<double> ReadAdditions(const Tables& tables);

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
    std::vector<double> victories;     // the day of each stage that he won
    std::map<std::string, Goods> from; // sources
};

// Many players draw and raise by the game's own rules, and fight twice a day until a new stage has beaten them twice.
std::vector<Traveller> Travel(const Tables& tables, Habits habits, const Story& story, int days,
                              uint32_t players = 200);

double Share(std::vector<double> values, double share); // the value that so many of them do not exceed

void PrintCollections(const Tables& tables);

} // namespace balance
