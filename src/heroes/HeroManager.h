#pragma once

#include "engine/base/Event.h"
#include "heroes/HeroShop.h"

#include <vector>

namespace Corvane
{

// What the player does with his heroes. Up to three of them go into battle, in the slots 1 to 3.
class HeroManager
{
public:
    static inline engine::Event<> OnFreeHeroChoiceSuccess; // a player without heroes has chosen his first one

    // Copies that the next star costs; more than anybody can have when there is none.
    static int GetUpgradeCost(const std::string& rarity, int upGradeLevel);
    // The star that so many spent copies have earned.
    static int GetCurrentLevel(const std::string& rarity, int cardsUsed);

    // By slot.
    static std::vector<HeroBO> GetEquippedHeroes();

    // Sends him into the battle, with his voice.
    static void UseBattleHero(int heroId);
};

} // namespace Corvane
