/*
 * Sells draws for diamonds and hands out what they bring. DrawItemAndGetReward checks the price,
 * lets DrawCenterManager draw, takes the diamonds, credits each prize through GetReward and then
 * opens the award screen. Payment and prizes share one held save, so neither is stored without the
 * other.
 */
#include "heroes/equipment/HeroDrawManager.h"

#include "badges/RedPointManager.h"
#include "boosts/Catalogue.h"
#include "core/screens/UIExtension.h"
#include "core/utils/AssetUtility.h"
#include "engine/base/Log.h"
#include "framework/settings/SettingComponent.h"
#include "heroes/HeroManager.h"
#include "heroes/equipment/DrawCenterManager.h"
#include "heroes/equipment/HeroEquipmentManager.h"
#include "state/CurrencyManager.h"
#include "state/Deeds.h"

#include <cmath>

namespace Corvane
{
namespace
{

// Bottles need only the count and equipment needs id and count, while a hero comes as a single
// copy whatever the count says. Other types, N among them, credit nothing.
void GetReward(DrawItemType type, int id, int count)
{
    CurrencyManager& store = CurrencyManager::Instance();
    switch (type) {
    case DrawItemType::BlueBottle:
        store.AddBottles(count);
        break;
    case DrawItemType::RedBottle:
        store.AddRedBottles(count, true);
        break;
    case DrawItemType::YellowBottle:
        store.AddYellowBottles(count, true);
        Deeds::Tell(Deed::HeroGainWon);
        break;
    case DrawItemType::HeroEquipment:
        HeroEquipmentManager::HandleNewHeroEquipment(id, count);
        break;
    case DrawItemType::Hero:
        HeroManager::HandleNewHero(id, false, false, 1);
        break;
    default:
        break;
    }
}

const Badge s_HeroDrawBadge{RedPointId::Cards_Hero_Buy, &HeroDrawManager::CanBuy4RedPoint, {Income::Diamonds}};

} // namespace

void HeroDrawManager::InitDrawPool()
{
    const auto* table = CatalogueTable<DRHeroDrawItems>();
    if (!table)
        return;
    double sum = 0;
    for (const DRHeroDrawItems& row : table->Rows())
        sum += row.ItemRate;
    // The rates are added up as floating point numbers, so a small deviation is allowed. A wrong
    // sum is only logged, and draws go on.
    if (std::abs(sum - 100) > 0.01)
        engine::Log::Error("The rates of the table HeroDrawItems are {0} percent together, not 100.", sum);
}

// PriceOf knows two prices, so any count other than 1 needs the 950 diamonds of a batch of ten.
bool HeroDrawManager::CanBuy(int buyCardNum)
{
    return CurrencyManager::Instance().GetDiamonds() >= PriceOf(buyCardNum);
}

bool HeroDrawManager::CanBuy4RedPoint()
{
    return CurrencyManager::Instance().IsHeroOpen() && CanBuy(10);
}

void HeroDrawManager::DrawItemAndGetReward(int drawCount)
{
    // One draw at a time: a second tap in the same moment would pay for prizes that nobody shows.
    if (!CanBuy(drawCount) || GameEntry::UI->IsLoadingUIForm(AssetUtility::GetUIFormAsset("DrawItemAwardForm")))
        return;
    std::vector<DrawCenterManager::DrawRandomItemStruct> drawn;
    {
        // Saves are held until the end of this block, which also covers the draws themselves and
        // the early return when nothing was drawn.
        const framework::HoldSaves together;
        drawn = DrawCenterManager::DrawItemAndGetReward(drawCount);
        if (drawn.empty())
            return;
        // A batch that ended early costs what its draws cost one by one.
        const int price = std::min(PriceOf(drawCount), buy1 * static_cast<int>(drawn.size()));
        // Seven draws out of ten cost min(950, 700) = 700, and a full ten cost min(950, 1000) =
        // 950.
        CurrencyManager::Instance().AddDiamonds(-price, true);
        // A prize with an ExchangeType is paid out as that type instead of its own, and needs no
        // id.
        for (const auto& prize : drawn)
            if (prize.ExchangeType != DrawItemType::N)
                GetReward(prize.ExchangeType, 0, prize.ExchangeCount);
            else
                GetReward(prize.Type, prize.Id, prize.Count);
    }
    UIExtension::OpenUIForm(UIFormId::DrawItemAwardForm, std::move(drawn));
}

} // namespace Corvane
