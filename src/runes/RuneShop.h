#pragma once

#include "boosts/ByArrival.h"
#include "boosts/CardAttribute.h"

#include <string>
#include <vector>

namespace Corvane
{

// A rune of the tree.
struct RuneDO
{
    int Id = 0;
    std::vector<int> IdNext;       // those that it opens when it is full
    std::string Name, Description; // text keys
    CardAttribute Type = CardAttribute::damage;
    int MaxLevel = 1;
    std::vector<float> LevelUpgradeMap; // its worth by level, from 0 to the highest
};

// A rune as the player has it.
struct RuneBO : RuneDO
{
    int Level = 0;
    bool IsOpen = false;

    bool IsFull() const { return Level >= MaxLevel; }
    bool CanGrow() const { return IsOpen && !IsFull(); }
};

// The tree of runes. Only levels are saved; what is open follows from them.
class RuneShop
{
public:
    static ByArrival<RuneBO>& GetAllRuneBOs(); // in the order of the table
    static RuneBO* GetRuneBO(int id);          // none for an unknown one

    static void RefreshRunesOpenStatus(); // after any change of a level

    static bool GetRedPointStatus4Runes(); // a level can be bought
};

} // namespace Corvane
