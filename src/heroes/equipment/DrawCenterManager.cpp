/*
 * Draws a batch of prizes: for each, the pity counters and the dice choose a table row, the row is
 * spread out into the concrete heroes, items or bottles it can mean, and one of these is picked. A
 * hero who needs no more copies is marked with bottles in exchange, while his own id and rarity
 * stay in the prize. The counters are read once, carried through the batch, then saved and
 * announced.
 */
#include "heroes/equipment/DrawCenterManager.h"

#include "boosts/Catalogue.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Log.h"
#include "framework/settings/SettingComponent.h"
#include "heroes/HeroManager.h"
#include "heroes/equipment/HeroEquipmentShop.h"
#include "state/CurrencyManager.h"

#include <stdexcept>

namespace Corvane
{
namespace
{

using Prize = DrawCenterManager::DrawRandomItemStruct;

constexpr int LastHeroLevel = 5;

const std::vector<DRHeroDrawItems>& Rows()
{
    // A reference is returned, so the empty list must outlive the call.
    static const std::vector<DRHeroDrawItems> none;
    const auto* table = CatalogueTable<DRHeroDrawItems>();
    return table ? table->Rows() : none;
}

std::vector<Prize> PrizesOf(const DRHeroDrawItems& row)
{
    std::vector<Prize> prizes;
    // A row may name several kinds, and their candidates share one list: 3 heroes and 4 pieces of
    // its rarity make 7. Unknown names are skipped with a warning, so the list can end up empty.
    for (const std::string_view name : DrawItemKinds(row)) {
        const auto type = engine::EnumNames::FindAnyCase<DrawItemType>(name).value_or(DrawItemType::N);
        if (type == DrawItemType::N) {
            engine::Log::Warning("不支持或未知的物品类型：{0}", name);
            continue;
        }
        if (type == DrawItemType::HeroEquipment) {
            for (const auto& [id, quality] : HeroEquipmentShop::GetAllEquipments())
                if (HeroEquipmentQualityHelper::GetName(quality) == row.ItemRarity)
                    prizes.push_back({.Type = type, .Id = id, .Count = row.ItemCount, .Rarity = row.ItemRarity});
        } else if (type == DrawItemType::Hero) {
            for (const auto& [id, hero] : HeroShop::GetAllHeros())
                if (hero.Rarity == row.ItemRarity)
                    prizes.push_back({.Type = type, .Id = id, .Count = row.ItemCount, .Rarity = row.ItemRarity});
        } else
            prizes.push_back({.Type = type, .Count = row.ItemCount});
    }
    return prizes;
}

// A hero who has all copies that he can use comes as bottles.
void Exchange(Prize& prize)
{
    // All copies count here, spent or not, unlike for the star in HeroShop: with enough unspent
    // copies he comes as bottles before he shows star 5.
    const HeroBO* hero = prize.Type == DrawItemType::Hero ? HeroShop::GetBuyHeroById(prize.Id) : nullptr;
    if (!hero || HeroManager::GetCurrentLevel(prize.Rarity, hero->buyCount) < LastHeroLevel)
        return;
    prize.ExchangeType = DrawItemType::YellowBottle;
    prize.ExchangeCount = BottlesForHero(DrawItemRarityOf(prize.Rarity));
}

Prize DrawRandomItem(HeroDrawPity& pity)
{
    if (Rows().empty())
        throw std::runtime_error("there are no prizes");
    const DRHeroDrawItems& row = DrawHeroRow(Rows(), pity, GameDice());
    const std::vector<Prize> prizes = PrizesOf(row);
    // Pick needs at least one candidate.
    if (prizes.empty())
        throw std::runtime_error("nothing exists of " + row.ItemType + ", " + row.ItemRarity);
    Prize prize = prizes[static_cast<size_t>(GameDice().Pick(static_cast<int>(prizes.size())))];
    Exchange(prize);
    return prize;
}

void SavePityCounters(const HeroDrawPity& pity)
{
    CurrencyManager& store = CurrencyManager::Instance();
    store.SaveHeroEquipmentPityRare(pity.Rare);
    store.SaveHeroEquipmentPityEpic(pity.Epic);
    store.SaveHeroEquipmentPityLegendary(pity.Legendary);
}

} // namespace

std::vector<Prize> DrawCenterManager::DrawItemAndGetReward(int drawCount)
{
    // Lives until the return and so spans the saving of all three counters and the event's
    // listeners.
    const framework::HoldSaves together;
    HeroDrawPity pity = GetPityCounters();
    std::vector<Prize> drawn;
    // The first failure ends the batch: if the third of ten draws throws, two prizes are returned,
    // and the counters are saved all the same.
    try {
        while (static_cast<int>(drawn.size()) < drawCount)
            drawn.push_back(DrawRandomItem(pity));
    } catch (const std::exception& fault) {
        engine::Log::Error("抽取物品时发生错误：{0}", fault.what());
    }
    SavePityCounters(pity);
    OnLegendaryPityCounterUpdate.Raise(pity.Legendary);
    return drawn;
}

HeroDrawPity DrawCenterManager::GetPityCounters()
{
    const CurrencyManager& store = CurrencyManager::Instance();
    return {.Rare = store.GetHeroEquipmenHeroEquipmentPityRare(),
            .Epic = store.GetHeroEquipmenHeroEquipmentPityEpic(),
            .Legendary = store.GetHeroEquipmenHeroEquipmentPityLegendary()};
}

HeroDrawRates DrawCenterManager::GetBaseRates()
{
    return HeroDrawRatesOf(Rows());
}

} // namespace Corvane
