/*
 * Changes the equipment a player owns and answers what fits, what is worn and what it gives. The
 * records live in HeroEquipmentShop; the methods here alter them in place, save them through
 * CurrencyManager and then raise the events that screens listen to. Each piece has one record
 * however many copies there are, so it can be worn in only one place at a time.
 */
#include "heroes/equipment/HeroEquipmentManager.h"

#include "badges/RedPointManager.h"
#include "datatables/ProgressionTables.h"
#include "framework/settings/SettingComponent.h"
#include "heroes/equipment/EquipmentRules.h"
#include "heroes/equipment/EquipmentSlot.h"
#include "heroes/equipment/HeroAttributeHelper.h"
#include "heroes/equipment/HeroEquipmentAttributeManager.h"
#include "heroes/equipment/HeroEquipmentShop.h"
#include "state/CurrencyManager.h"
#include "state/Deeds.h"

namespace Corvane
{
namespace
{

void Save(const HeroEquipmentBO& item)
{
    CurrencyManager::Instance().AddHeroEquipment(item);
}

} // namespace

void HeroEquipmentManager::HandleNewHeroEquipment(int equipmentId, int count)
{
    const auto& all = HeroEquipmentShop::GetAllEquipments();
    const auto known = all.find(equipmentId);
    // Unknown ids must be stopped here, because the lookup below creates a record for any id it is
    // given.
    if (known == all.end() || count <= 0)
        return;
    const framework::HoldSaves together;
    HeroEquipmentBO& item = HeroEquipmentShop::GetBuyAllEquipments()[equipmentId];
    item.id = equipmentId;
    item.rarity = static_cast<int>(known->second);
    // Upgrades spend only remainBuyCount, while buyCount keeps the number of copies ever received.
    item.buyCount += count;
    item.remainBuyCount += count;
    Save(item);
    Deeds::Tell(Deed::HeroGainWon, count);
    HeroEquipmentAttributeManager::refreshCalculateAttribute();
    // One kind of piece may fit several slots, so the badges of all slots are refreshed.
    for (int slotNum = 1; slotNum <= EquipmentSlot::Count; ++slotNum)
        RedPointManager::Refresh(HeroEquipmentShop::GetRedPoint(slotNum));
}

bool HeroEquipmentManager::UpgradeHeroEquipment(int equipmentId)
{
    HeroEquipmentBO* item = HeroEquipmentShop::GetHeroEquipmentBO(equipmentId);
    if (!item || item->remainBuyCount < EquipmentUpgradeCost(item->Level))
        return false;
    // The cost depends on the present level, so it must be taken off before the level rises.
    item->remainBuyCount -= EquipmentUpgradeCost(item->Level);
    ++item->Level;
    Save(*item);
    // The totals are renewed before the event, so its listeners already read the new boosts.
    HeroEquipmentAttributeManager::refreshCalculateAttribute();
    OnEquipmentUpgradeSuccess.Raise();
    return true;
}

void HeroEquipmentManager::EquipHeroEquipment(int heroId, int slotNum, int equipmentId)
{
    HeroEquipmentBO* item = HeroEquipmentShop::GetHeroEquipmentBO(equipmentId);
    if (!item || !CheckEquipmentIdAndSlotNum(slotNum, equipmentId))
        return;
    const framework::HoldSaves together;
    const auto worn = GetEquipHeroEquipmentByHero(heroId);
    // This must come before the new place is written: if the piece already sits in this slot, it
    // is its own predecessor and would end up taken off.
    if (const auto former = worn.find(slotNum); former != worn.end())
        UnequipHeroEquipment(former->second->id);
    // Overwriting the place is also what takes the piece from another hero or slot. No unequip
    // event is raised for that.
    item->heroId = heroId;
    item->slotNum = slotNum;
    item->equipped = true;
    Save(*item);
    OnEquipmentEquipSuccess.Raise();
}

void HeroEquipmentManager::UnequipHeroEquipment(int equipmentId)
{
    HeroEquipmentBO* item = HeroEquipmentShop::GetHeroEquipmentBO(equipmentId);
    if (!item)
        return;
    item->heroId = item->slotNum = 0;
    item->equipped = false;
    Save(*item);
    OnEquipmentUnequipSuccess.Raise();
}

// The pointers lead to the shop's own records, so later changes to a piece show through them.
std::map<int, const HeroEquipmentBO*> HeroEquipmentManager::GetEquipHeroEquipmentByHero(int heroId)
{
    std::map<int, const HeroEquipmentBO*> worn;
    for (const auto& [id, item] : HeroEquipmentShop::GetBuyAllEquipments())
        if (item.equipped && item.heroId == heroId)
            worn[item.slotNum] = &item;
    return worn;
}

// The values come straight from the table, so the level of a piece plays no part here. Equal
// attributes from several pieces add up, and names that are no hero attribute are skipped.
std::map<HeroAttribute, double> HeroEquipmentManager::GetHeroEquipmentAttributeBoosts(int heroId)
{
    std::map<HeroAttribute, double> boosts;
    const auto add = [&boosts](const std::string& name, float value) {
        if (const auto attribute = HeroAttributeHelper::TryGetAttribute(name))
            boosts[*attribute] += value;
    };
    for (const auto& [slot, item] : GetEquipHeroEquipmentByHero(heroId))
        if (const auto* row = HeroEquipmentShop::GetHeroEquipmentConfig(item->id)) {
            add(row->HeroAttribute1, row->HeroAttribute1Value);
            add(row->HeroAttrubute2, row->HeroAttribute2Value);
        }
    return boosts;
}

// The hundreds of the id are its kind: 504 / 100 = 5 fits each slot of kind 5. An unknown slot
// takes nothing.
bool HeroEquipmentManager::CheckEquipmentIdAndSlotNum(int slotNum, int equipmentId)
{
    const EquipmentSlot* slot = EquipmentSlot::Find(slotNum);
    return slot && equipmentId / 100 == slot->Kind;
}

bool HeroEquipmentManager::HasAny(int slotNum)
{
    return std::ranges::any_of(HeroEquipmentShop::GetBuyAllEquipments(), [slotNum](const auto& owned) {
        return CheckEquipmentIdAndSlotNum(slotNum, owned.first);
    });
}

bool HeroEquipmentManager::HasUnworn(int slotNum)
{
    return std::ranges::any_of(HeroEquipmentShop::GetBuyAllEquipments(), [slotNum](const auto& owned) {
        return !owned.second.equipped && CheckEquipmentIdAndSlotNum(slotNum, owned.first);
    });
}

// Among locked slots that fit, the one with the lowest king level wins, and the lower slot number
// on a tie. A piece that fits no slot gives 0 too.
int HeroEquipmentManager::AwaitedSlot(int equipmentId)
{
    int awaited = 0;
    for (int slotNum = 1; slotNum <= EquipmentSlot::Count; ++slotNum) {
        if (!CheckEquipmentIdAndSlotNum(slotNum, equipmentId))
            continue;
        if (IsEquipmentOpen(slotNum))
            return 0;
        if (awaited == 0 || EquipmentOpenKingLv(slotNum) < EquipmentOpenKingLv(awaited))
            awaited = slotNum;
    }
    return awaited;
}

bool HeroEquipmentManager::IsEquipmentOpen(int slotNum)
{
    const EquipmentSlot* slot = EquipmentSlot::Find(slotNum);
    return slot && CurrencyManager::Instance().IsCommonOpen(slot->Gate);
}

// The level is only for display; whether a slot is open is decided by its Gate in IsEquipmentOpen.
int HeroEquipmentManager::EquipmentOpenKingLv(int slotNum)
{
    const EquipmentSlot* slot = EquipmentSlot::Find(slotNum);
    return slot ? slot->KingLevel : 1;
}

} // namespace Corvane
