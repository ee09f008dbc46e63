#pragma once

#include <span>
#include <string_view>
#include <vector>

namespace balance
{

enum Kind // of soldiers and enemies, by their place in a home
{
    Nobody,
    Fighter,
    Shooter,
    Giant,
};

Kind KindOf(int unit); // by its number
int HomeOf(int unit);  // 1 to 6

// What a player sees of the battle.
struct Field
{
    struct Unit
    {
        Kind kind;
        float way; // from the player's house to the enemy's: 0 to 1
        int home;
    };
    std::vector<Unit> soldiers, enemies;

    // As many soldiers are beyond it as enemies before it, so nobody moves it who has run ahead alone.
    float Front() const;
};

// Whom somebody sends next, when the food for him is there. With Nobody he keeps it.
struct Rule
{
    std::string_view name, meaning;
    Kind (*next)(const Field& field, int sent);
};

// The ways to play that are told apart, here and in real battles.
std::span<const Rule> Rules();
const Rule& FindRule(std::string_view name); // throws when there is none

} // namespace balance
