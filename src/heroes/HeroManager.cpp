/*
 * Keeps the rules for a hero's copies, stars and battle slots. The heroes themselves live in
 * HeroShop: methods change them there through pointers and references and store them with Save;
 * equipping, unequipping and upgrading also raise an event on which the screens redraw. Copies
 * come in through HandleNewHero and are spent in UpgradeHero. EquipHero, GetEquippedHeroes and
 * GetSmallSlotIndexEquippedHero run RepairSlots first, so that they find one hero at most in each
 * slot.
 */
#include "heroes/HeroManager.h"

#include "badges/RedPointManager.h"
#include "boosts/CollectionRules.h"
#include "core/GameEntry.h"
#include "core/SoundExtension.h"
#include "datatables/ProgressionTables.h"
#include "engine/base/Log.h"
#include "framework/settings/SettingComponent.h"
#include "state/CurrencyManager.h"
#include "state/Deeds.h"

#include <algorithm>
#include <limits>

namespace Corvane
{
namespace
{

const Badge s_HeroBadge{RedPointId::Cards_Hero_List, &HeroManager::CanUpgradeHero};

void Save(const HeroBO& hero)
{
    CurrencyManager::Instance().AddHeroInfo(hero);
}

// Raises no event, so RepairSlots can use it in the middle of a query without making a screen
// refresh itself again.
void TakeOff(HeroBO& hero)
{
    hero.equipped = false;
    hero.equipSlotIndex = -1;
    Save(hero);
}

// A first hero is chosen before he has a slot, and gets the first one. Other slots that can't be come from damaged
// saves.
void RepairSlots()
{
    for (auto& [id, hero] : HeroShop::GetBuyHeros()) {
        if (!hero.equipped)
            continue;
        if (hero.equipSlotIndex == 0) {
            hero.equipSlotIndex = 1;
            Save(hero);
        }
        const int slot = hero.equipSlotIndex;
        // The lookup returns the first hero with this slot. If two heroes claim slot 2, the
        // earlier one is found and stays, and the later one is taken off.
        if (slot < 1 || slot > HeroManager::Slots || HeroManager::GetEquippedHeroBySlot(slot) != &hero) {
            engine::Log::Warning("The save has hero {0} in slot {1}, where he can't be. He stays at home.", id, slot);
            TakeOff(hero);
        }
    }
}

} // namespace

int HeroManager::GetUpgradeCost(const std::string& rarity, int upGradeLevel)
{
    const auto* table = GameEntry::DataTable->GetDataTable<DRHeroLevelUp>();
    if (table && upGradeLevel <= LastLevel)
        for (const DRHeroLevelUp& row : table->Rows())
            if (row.Rarity == rarity)
                return upGradeLevel < LastLevel ? row.Star4 : row.Star5;
    // Also the answer when the table or the rarity's row is missing, so such a hero simply can't
    // rise.
    return std::numeric_limits<int>::max();
}

int HeroManager::GetCurrentLevel(const std::string& rarity, int cardsUsed)
{
    return LevelOfSpentCopies(cardsUsed, FirstLevel, [&](int level) { return GetUpgradeCost(rarity, level + 1); });
}

void HeroManager::HandleNewHero(int heroId, bool isFree, bool equipNow, int count)
{
    if (!HeroShop::GetAllHeros().contains(heroId) || count <= 0)
        return;
    const framework::HoldSaves together;
    HeroBO* hero = HeroShop::GetBuyHeroById(heroId);
    if (!hero) {
        hero = &HeroShop::AddNewHeroBO(HeroShop::GetNewHeroBO(*HeroShop::GetHeroConfigById(heroId)));
        hero->Level = FirstLevel;
        hero->bought = !isFree;
        hero->equipped = equipNow; // RepairSlots finds him a slot
    }
    // The first counts what he has received, the second what is left to spend: after 12 copies and
    // an upgrade for 10 they stand at 12 and 2.
    hero->buyCount += count;
    hero->remainBuyCount += count;
    Save(*hero);
    // A new hero marked as equipped above needs this call for the RepairSlots in it; once he has
    // his slot, EquipHero returns without an event.
    if (equipNow)
        EquipHero(heroId);
    Deeds::Tell(Deed::HeroGainWon, count);
    RedPointManager::Refresh(RedPointId::Cards_Hero_List);
}

bool HeroManager::CanUpgrade(const HeroBO& hero)
{
    return hero.Level < LastLevel && hero.remainBuyCount >= GetUpgradeCost(hero.Rarity, hero.Level + 1);
}

bool HeroManager::UpgradeHero(int heroId)
{
    HeroBO* hero = HeroShop::GetBuyHeroById(heroId);
    if (!hero || !CanUpgrade(*hero))
        return false;
    // The level rises inside the call, so the price is that of the new star, the same one
    // CanUpgrade has checked with Level + 1.
    hero->remainBuyCount -= GetUpgradeCost(hero->Rarity, ++hero->Level);
    Save(*hero);
    OnHeroUpgradeSuccess.Raise();
    return true;
}

bool HeroManager::CanUpgradeHero()
{
    return CurrencyManager::Instance().IsHeroOpen() &&
           std::ranges::any_of(HeroShop::GetBuyHeros(), [](const auto& hero) { return CanUpgrade(hero.second); });
}

// --- slots ----------------------------------------------------------------------------------------------------------

bool HeroManager::IsSlotOpen(int slotIndex)
{
    const CurrencyManager& store = CurrencyManager::Instance();
    return slotIndex == 1 || (slotIndex == 2 && store.GetHeroSlot2Buy()) || (slotIndex == 3 && store.GetHeroSlot3Buy());
}

bool HeroManager::IsSlotBuyable(int slotIndex)
{
    const CurrencyManager& store = CurrencyManager::Instance();
    return (slotIndex == 3 && store.GetDiamonds() >= HeroSlot3Cost) || (slotIndex == 2 && store.IsHeroSlot2Open());
}

bool HeroManager::BuyHeroSlot(int slotIndex)
{
    // IsSlotBuyable doesn't look at whether slot 3 is open already, so that is asked separately,
    // or it could be paid for twice.
    if (slotIndex != 3 || IsSlotOpen(3) || !IsSlotBuyable(3))
        return false;
    const framework::HoldSaves together;
    CurrencyManager::Instance().AddDiamonds(-HeroSlot3Cost, true);
    CurrencyManager::Instance().SaveHeroSlot3Buy(true);
    return true;
}

void HeroManager::EquipHero(int id)
{
    RepairSlots();
    HeroBO* hero = HeroShop::GetBuyHeroById(id);
    if (!hero || hero->equipped)
        return;
    const framework::HoldSaves together;
    int slot = 1;
    // With slot 1 taken, 2 closed and 3 open and free, this stops at 3. Slot 1 counts as open at
    // all times, so running past the end means somebody is in it, and the lookup below can't be
    // null.
    while (slot <= Slots && (!IsSlotOpen(slot) || GetEquippedHeroBySlot(slot)))
        ++slot;
    if (slot > Slots) {
        slot = 1;
        UnequipHero(GetEquippedHeroBySlot(slot)->id);
    }
    hero->equipped = true;
    hero->equipSlotIndex = slot;
    Save(*hero);
    OnHeroEquipSuccess.Raise(slot);
}

void HeroManager::UnequipHero(int id)
{
    HeroBO* hero = HeroShop::GetBuyHeroById(id);
    if (!hero || !hero->equipped)
        return;
    TakeOff(*hero);
    OnHeroUnequipSuccess.Raise();
}

std::vector<HeroBO> HeroManager::GetEquippedHeroes()
{
    RepairSlots();
    std::vector<HeroBO> equipped;
    for (int slot = 1; slot <= Slots; ++slot)
        if (const HeroBO* hero = GetEquippedHeroBySlot(slot))
            equipped.push_back(*hero);
    return equipped;
}

void HeroManager::ShowHeroOfSlot(int slotIndex)
{
    for (auto& [id, hero] : HeroShop::GetBuyHeros())
        hero.ShowHero = hero.equipped && hero.equipSlotIndex == slotIndex;
}

const HeroBO* HeroManager::GetSmallSlotIndexEquippedHero()
{
    RepairSlots();
    const HeroBO* first = nullptr;
    for (int slot = Slots; slot >= 1; --slot) {
        const HeroBO* hero = GetEquippedHeroBySlot(slot);
        // Going down from slot 3, a lower slot wins unless the hero found so far is marked and the
        // new one isn't. With slot 2 marked, 2 replaces 3 and 1 can't replace 2; with no mark it
        // ends at 1.
        if (hero && (!first || hero->ShowHero || !first->ShowHero))
            first = hero;
    }
    return first;
}

const HeroBO* HeroManager::GetEquippedHeroBySlot(int slotIndex)
{
    for (const auto& [id, hero] : HeroShop::GetBuyHeros())
        if (hero.equipped && hero.equipSlotIndex == slotIndex)
            return &hero;
    return nullptr;
}

} // namespace Corvane
