#pragma once

#include "boosts/CardAttribute.h"
#include "boosts/HeroAttribute.h"

#include <map>

namespace Corvane
{

// What the player's collections, and his king's place among all kings, are worth in a battle. Every call asks them
// anew, so a change counts from the next unit on; ask once a unit or a death, not once a frame.
class PlayerAttributeManager
{
public:
    static std::map<CardAttribute, float> GetBoosts();
    static double GetRealValue(CardAttribute attribute, double base); // with the boost
    static double GetHouseBoost(); // on the health of the player's home, with what the home itself adds
    static float GetBuffValue(CardAttribute attribute);
    static std::map<HeroAttribute, double> GetHeroEquipmentBoosts(int heroId);
    static float GetAdBoost();

    // Rolls of the dice at an enemy's death.
    static bool IsDooubleCoin();
    static bool IsFoodDrop();

    // What is left of a hit on the player's side after the chance to block, or becomes of his own after that of a
    // critical one.
    static float GetRealHurt(float amount, bool forPlayerSide);

    static bool IsTimelineSkip();
    static bool IsAutoCompleteZombie();
    static bool IsAutoCompleteBoss();
};

} // namespace Corvane
