#include "heroes/equipment/DrawItemAwardInfo.h"

#include "core/utils/AssetUtility.h"
#include "engine/scene/Fields.h"
#include "heroes/HeroShop.h"
#include "heroes/equipment/HeroEquipmentQuality.h"

namespace Corvane
{

REGISTER_COMPONENT(DrawItemAwardInfo);

void DrawItemAwardInfo::Describe(engine::Fields& f)
{
    f("itemIcon", itemIcon);
    f("itemBg", itemBg);
    f("itemCountObject", itemCountObject);
    f("itemCount", itemCount);
}

void DrawItemAwardInfo::Fill(const DrawCenterManager::DrawRandomItemStruct& prize)
{
    const bool isHero = prize.Type == DrawItemType::Hero;
    if (!isHero && prize.Type != DrawItemType::HeroEquipment) {
        ShowBottles(prize.Type, prize.Count);
        return;
    }
    const std::string picture = isHero ? HeroShop::PortraitOf(prize.Id) : std::to_string(prize.Id);
    AssetUtility::SetAttributeIcon(AssetUtility::GetHeroAttributeAsset(picture), itemIcon.Get());
    AssetUtility::SetAttributeIcon(
        AssetUtility::GetCardAttributeAsset(HeroEquipmentQualityHelper::GetQualityAssetsByString(prize.Rarity)),
        itemBg.Get());
    itemCountObject->SetActive(false);
}

bool DrawItemAwardInfo::IsLegendary(const DrawCenterManager::DrawRandomItemStruct& prize)
{
    return prize.Rarity == HeroEquipmentQualityHelper::GetName(HeroEquipmentQuality::legendary);
}

void DrawItemAwardInfo::ShowBottles(DrawItemType kind, int count)
{
    const char* picture = kind == DrawItemType::BlueBottle  ? "Blue-Bottle"
                          : kind == DrawItemType::RedBottle ? "medicine"
                                                            : "Yellow_Potion";
    AssetUtility::SetAttributeIcon(AssetUtility::GetCardAttributeAsset(picture), itemIcon.Get());
    AssetUtility::SetAttributeIcon(
        AssetUtility::GetCardAttributeAsset(HeroEquipmentQualityHelper::GetQualityAssets(HeroEquipmentQuality::common)),
        itemBg.Get());
    itemCountObject->SetActive(true);
    itemCount->SetContent(std::to_string(count));
}

} // namespace Corvane
