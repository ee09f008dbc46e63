/*
 * Keeps the list of all equipment with its quality, and the pieces the player owns, and answers
 * questions about both. The getters of the two maps call Initialize, which reads the table and the
 * save on first use, so other code should go through them and not touch the maps directly.
 * ReadOwned corrects a saved piece before it enters the owned map and writes corrections back. The
 * red points of the slots are worked out from the owned pieces.
 */
#include "heroes/equipment/HeroEquipmentShop.h"

#include "badges/RedPointManager.h"
#include "boosts/Catalogue.h"
#include "boosts/Chance.h"
#include "datatables/ProgressionTables.h"
#include "engine/base/Log.h"
#include "heroes/equipment/EquipmentRules.h"
#include "heroes/equipment/EquipmentSlot.h"
#include "heroes/equipment/HeroEquipmentManager.h"
#include "state/CurrencyManager.h"
#include "state/PlayerRun.h"

#include <algorithm>
#include <stdexcept>

namespace Corvane
{
namespace
{

PerPlayer<std::map<int, HeroEquipmentQuality>> s_AllEquipments;
PerPlayer<HeroEquipmentShop::Owned> s_BuyAllEquipments;

Badge BadgeOf(int slotNum)
{
    // The status is handed over as a lambda with its own copy of the slot number, so it stays
    // valid after this function returns.
    return {HeroEquipmentShop::GetRedPoint(slotNum),
            [slotNum] { return HeroEquipmentShop::GetRedPointStatus4HeroEquipments(slotNum); }};
}
const Badge s_Badges[] = {BadgeOf(1), BadgeOf(2), BadgeOf(3), BadgeOf(4), BadgeOf(5), BadgeOf(6)};

void ReadOwned(int id, HeroEquipmentQuality quality)
{
    CurrencyManager& store = CurrencyManager::Instance();
    const auto saved = store.GetHeroEquipment(id);
    if (!saved)
        return;
    HeroEquipmentBO item{*saved};
    item.id = id;
    item.rarity = static_cast<int>(quality);
    item.remainBuyCount = SoundCopiesLeft("equipment", id, item.buyCount, item.remainBuyCount);
    // A record without a bought copy doesn't count as owned.
    if (item.buyCount <= 0)
        return;
    const bool fits = HeroEquipmentManager::CheckEquipmentIdAndSlotNum(item.slotNum, id);
    if (item.equipped && !fits)
        engine::Log::Warning("The save has equipment {0} in slot {1}, where it can't be. It is taken off.", id,
                             item.slotNum);
    // Locked slots have taken equipment once, and it worked unseen.
    if (item.equipped && !(fits && HeroEquipmentManager::IsEquipmentOpen(item.slotNum))) {
        item.equipped = false;
        item.heroId = item.slotNum = 0;
    }
    // Writes back only what was corrected above. The hero and slot need no comparison, as they are
    // cleared together with the equipped flag.
    if (item.remainBuyCount != saved->remainBuyCount || item.equipped != saved->equipped)
        store.AddHeroEquipment(item);
    // The level follows from the copies spent, so the remaining count must be corrected first:
    // with 10 bought and 4 left, it is the level for 6.
    item.Level = EquipmentLevel(item.buyCount - item.remainBuyCount);
    s_BuyAllEquipments[id] = item;
}

} // namespace

void HeroEquipmentShop::Initialize()
{
    // A filled map means that loading is done. Without a table it stays empty, and the next call
    // tries again.
    const auto* table = s_AllEquipments.empty() ? CatalogueTable<DRHeroEquipmentInfo>() : nullptr;
    if (!table)
        return;
    // A row with an unknown rarity is left out of both maps, even if the save has that piece.
    for (const DRHeroEquipmentInfo& row : table->Rows())
        if (const auto quality = HeroEquipmentQualityHelper::TryGetQuality(row.Rarity)) {
            // Entered before the save is read, so that a call back into Initialize from there
            // finds the map filled and returns.
            s_AllEquipments[row.Id] = *quality;
            ReadOwned(row.Id, *quality);
        }
}

const std::map<int, HeroEquipmentQuality>& HeroEquipmentShop::GetAllEquipments()
{
    Initialize();
    return s_AllEquipments;
}

const DRHeroEquipmentInfo* HeroEquipmentShop::GetHeroEquipmentConfig(int id)
{
    return GameEntry::DataTable->GetDataRow<DRHeroEquipmentInfo>(id);
}

HeroEquipmentShop::Owned& HeroEquipmentShop::GetBuyAllEquipments()
{
    Initialize();
    return s_BuyAllEquipments;
}

HeroEquipmentBO* HeroEquipmentShop::GetHeroEquipmentBO(int id)
{
    // The getter loads the map before it is searched. The result points into the map, so changes
    // made through it change the owned piece.
    const auto owned = GetBuyAllEquipments().find(id);
    return owned == s_BuyAllEquipments.end() ? nullptr : &owned->second;
}

int HeroEquipmentShop::GetRandomCardByColor(HeroEquipmentQuality quality)
{
    std::vector<int> ids;
    for (const auto& [id, itsQuality] : GetAllEquipments())
        if (itsQuality == quality)
            ids.push_back(id);
    if (ids.empty())
        throw std::runtime_error("The list is empty.");
    return GameDice().OneOf(ids);
}

// --- slots ----------------------------------------------------------------------------------------------------------

std::string HeroEquipmentShop::GetDefaultAssetsName(int slotNum)
{
    const EquipmentSlot* slot = EquipmentSlot::Find(slotNum);
    return slot ? slot->Icon : "weapon";
}

bool HeroEquipmentShop::GetRedPointStatus4HeroEquipments(int slotNum)
{
    const EquipmentSlot* slot = EquipmentSlot::Find(slotNum);
    if (!slot || !CurrencyManager::Instance().IsHeroOpen())
        return false;
    return std::ranges::any_of(GetBuyAllEquipments(), [slot](const auto& owned) {
        const HeroEquipmentBO& item = owned.second;
        // The hundreds of an id are its kind: 305 / 100 gives 3. One piece with enough copies for
        // its next level is sufficient.
        return item.id / 100 == slot->Kind && item.remainBuyCount >= EquipmentUpgradeCost(item.Level);
    });
}

RedPointId HeroEquipmentShop::GetRedPoint(int slotNum)
{
    const EquipmentSlot* slot = EquipmentSlot::Find(slotNum);
    return slot ? slot->Badge : RedPointId::Cards_Hero;
}

} // namespace Corvane
