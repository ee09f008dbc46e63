/*
 * Fills one place on the results screen with a hero, a piece of equipment or bottles. Fill sorts
 * out the kind and leaves bottles to ShowBottles, which can also be called later to overwrite a
 * hero with what he was exchanged for. Both ways set icon, background, count, name and use, so
 * nothing of the former prize remains.
 */
#include "heroes/equipment/DrawItemAwardInfo.h"

#include "core/utils/AssetUtility.h"
#include "datatables/ProgressionTables.h"
#include "engine/scene/Fields.h"
#include "heroes/HeroShop.h"
#include "heroes/equipment/EquipmentFacts.h"
#include "heroes/equipment/HeroEquipmentManager.h"
#include "heroes/equipment/HeroEquipmentQuality.h"
#include "heroes/equipment/HeroEquipmentShop.h"
#include "heroes/equipment/HeroEuipmentItem.h"

namespace Corvane
{

REGISTER_COMPONENT(DrawItemAwardInfo);

void DrawItemAwardInfo::Describe(engine::Fields& f)
{
    f("itemIcon", itemIcon);
    f("itemBg", itemBg);
    f("itemCountObject", itemCountObject);
    f("itemCount", itemCount);
    f("Name", m_Name);
    f("Effect", m_Effect);
    f("Awaits", m_Awaits);
}

void DrawItemAwardInfo::Fill(const DrawCenterManager::DrawRandomItemStruct& prize)
{
    const bool isHero = prize.Type == DrawItemType::Hero;
    if (!isHero && prize.Type != DrawItemType::HeroEquipment) {
        ShowBottles(prize.Type, prize.Count);
        return;
    }
    // A hero's picture is his portrait, such as "Hero-avatar007" for 7; a piece's is its bare id.
    const std::string picture = isHero ? HeroShop::PortraitOf(prize.Id) : std::to_string(prize.Id);
    AssetUtility::SetAttributeIcon(AssetUtility::GetHeroAttributeAsset(picture), itemIcon.Get());
    AssetUtility::SetAttributeIcon(
        AssetUtility::GetCardAttributeAsset(HeroEquipmentQualityHelper::GetQualityAssetsByString(prize.Rarity)),
        itemBg.Get());
    itemCountObject->SetActive(false);
    ShowUse(isHero ? nullptr : HeroEquipmentShop::GetHeroEquipmentConfig(prize.Id));
    m_Name->SetKey((isHero ? "HeroName" : HeroEquipmentShop::EQUIP_PREFIX) + std::to_string(prize.Id));
}

// What a thing does for its hero, and when a place for it opens.
void DrawItemAwardInfo::ShowUse(const DRHeroEquipmentInfo* thing)
{
    constexpr float besideLock = 0.74f;
    // 0 means that nothing is awaited, which also holds for heroes and bottles, as they come
    // without a thing. Otherwise the lock text is shown, and the icon shrinks to 0.74 beside it.
    const int awaited = thing ? HeroEquipmentManager::AwaitedSlot(thing->Id) : 0;
    m_Effect->SetContent(thing ? EquipmentFacts::GiftToHero(thing->HeroAttribute1, thing->HeroAttribute1Value) : "");
    m_Awaits->SetActive(awaited != 0);
    if (awaited != 0)
        m_Awaits->GetBelow<engine::Text>()->SetContent(HeroEuipmentItem::LockText(awaited));
    const float size = awaited != 0 ? besideLock : 1;
    itemIcon->Object().SetLocalScale({size, size, 1});
}

// The comparison is exact, so the table's rarity has to be spelt as GetName spells it. Bottles
// carry no rarity and don't match.
bool DrawItemAwardInfo::IsLegendary(const DrawCenterManager::DrawRandomItemStruct& prize)
{
    return prize.Rarity == HeroEquipmentQualityHelper::GetName(HeroEquipmentQuality::legendary);
}

void DrawItemAwardInfo::ShowBottles(DrawItemType kind, int count)
{
    // Any kind but blue and red ends as yellow bottles.
    const auto [picture, name] = kind == DrawItemType::BlueBottle  ? std::pair("Blue-Bottle", "ItemName.7")
                                 : kind == DrawItemType::RedBottle ? std::pair("medicine", "ItemName.8")
                                                                   : std::pair("Yellow_Potion", "ItemName.9");
    AssetUtility::SetAttributeIcon(AssetUtility::GetCardAttributeAsset(picture), itemIcon.Get());
    m_Name->SetKey(name);
    // Clears the effect and the lock and restores the full icon size.
    ShowUse(nullptr);
    AssetUtility::SetAttributeIcon(
        AssetUtility::GetCardAttributeAsset(HeroEquipmentQualityHelper::GetQualityAssets(HeroEquipmentQuality::common)),
        itemBg.Get());
    itemCountObject->SetActive(true);
    itemCount->SetContent(std::to_string(count));
}

} // namespace Corvane
