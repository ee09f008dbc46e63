#pragma once

#include "Rules.h"
#include "Tables.h"

#include <cstdint>
#include <vector>

namespace balance
{

// Who fights whom, and with what.
struct Setup
{
    int chapter = 1, stage = 1; // the enemy's
    int building = 1;           // the player's, in the same chapter
    int units = 1;              // how many of the three soldiers are bought
    const Rule* rule = nullptr; // of a player who has all three; without one he sends those he has by turns
    int foodUpgrades = 0, healthUpgrades = 0;
    double damage = 1, health = 1, food = 1; // totals of the collections
    double coins = 1;                        // what battles pay, as the bundles of the shop multiply it
    int extraFood = 0;                       // at the start: the free offer
    double choice = 0;                       // what a buff choice is worth, in seconds of food production
    int hero = 0;                            // in the first slot, who costs nothing; 0 for none
    double heroAt = 3;                       // seconds, when he is sent; before that he isn't ready
    double heroDamage = 0, heroHealth = 0;   // what his equipment adds, as shares
};

struct Result
{
    bool won;
    double seconds, coins;
};

// The soldier that a simple player sends next: the ones he has bought by turns.
int NextSlot(const Setup& setup, int sent);

double FoodPerSecond(const Tables& tables, const Setup& setup);

// Plays the stage once by the rules of the game, without skills (those of the hero too) and drops. The same seed gives
// the same battle.
Result Fight(const Tables& tables, const Setup& setup, uint32_t seed);

} // namespace balance
