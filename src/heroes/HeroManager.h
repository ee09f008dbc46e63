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
    static inline engine::Event<int> OnHeroEquipSuccess; // with the slot
    static inline engine::Event<> OnHeroUnequipSuccess, OnHeroUpgradeSuccess;
    static inline engine::Event<> OnFreeHeroChoiceSuccess; // a player without heroes has chosen his first one

    // --- copies and stars -------------------------------------------------------------------------------------------

    // Copies of a hero come to the player. The first one makes him his own; equipNow is for the very first hero.
    static void HandleNewHero(int heroId, bool isFree, bool equipNow, int count);
    static void BuyHeroFree(int heroId) { HandleNewHero(heroId, true, true, 1); }
    static void BuyHero4GM(int heroId, int count) { HandleNewHero(heroId, true, false, count); }
    static void FreeHeroChoiceSuccess() { OnFreeHeroChoiceSuccess.Raise(); }

    // Copies that the next star costs; more than anybody can have when there is none.
    static int GetUpgradeCost(const std::string& rarity, int upGradeLevel);
    // The star that so many spent copies have earned.
    static int GetCurrentLevel(const std::string& rarity, int cardsUsed);
    static constexpr int FirstLevel = 3, LastLevel = 5;
    static bool CanUpgrade(const HeroBO& hero); // his copies suffice for the next star
    static bool CanUpgradeHero();               // any of them
    static bool UpgradeHero(int heroId);

    // --- slots ------------------------------------------------------------------------------------------------------

    static constexpr int Slots = 3, HeroSlot3Cost = 10000; // diamonds

    static bool IsSlotOpen(int slotIndex);
    static bool IsSlotBuyable(int slotIndex);
    static int GetSlotOpenPrice(int slotIndex) { return slotIndex == 3 ? HeroSlot3Cost : 0; }
    static bool BuyHeroSlot(int slotIndex);

    // Into the first free slot, or in place of the hero in the first one.
    static void EquipHero(int id);
    static void UnequipHero(int id);

    static std::vector<HeroBO> GetEquippedHeroes();       // by slot
    static void ShowHeroOfSlot(int slotIndex);            // on the hero panel
    static const HeroBO* GetSmallSlotIndexEquippedHero(); // the one who is shown there, or else the first one
    static const HeroBO* GetEquippedHeroBySlot(int slotIndex);
};

} // namespace Corvane
