/*
 * Draws one piece of equipment with its level and its progress in copies, or the empty picture of
 * a slot. Show and ShowEmpty are the two states, and each sets the level, the bar and the button,
 * so one object can switch between them. Both also set m_Place, which a tap hands to the upgrade
 * form. The wearer is drawn separately by ShowWearer.
 */
#include "heroes/equipment/HeroEuipmentInfo.h"

#include "core/screens/UIExtension.h"
#include "core/utils/AssetUtility.h"
#include "engine/scene/Fields.h"
#include "engine/ui/Button.h"
#include "heroes/HeroShop.h"
#include "heroes/equipment/EquipmentRules.h"
#include "heroes/equipment/HeroEquipmentShop.h"
#include "heroes/equipment/HeroEuipmentItem.h"

namespace Corvane
{

REGISTER_COMPONENT(HeroEuipmentInfo);

void HeroEuipmentInfo::Describe(engine::Fields& f)
{
    f("heroEuipmentBg", heroEuipmentBg);
    f("heroEuipmentIcon", heroEuipmentIcon);
    f("heroEuipmentLevel", heroEuipmentLevel);
    f("heroEuipmentLevelUpProcessImg", heroEuipmentLevelUpProcessImg);
    f("heroEuipmentLevelUpProcessText", heroEuipmentLevelUpProcessText);
    f("levelUpImg", levelUpImg);
    f("levelBarObject", levelBarObject);
    f("equipped", equipped);
    f("equippedHeroIcon", equippedHeroIcon);
    f("levelUpSkeleton", levelUpSkeleton);
    f("OpenHeroEquipmentUpgradeForm", &HeroEuipmentInfo::OpenHeroEquipmentUpgradeForm);
}

void HeroEuipmentInfo::Show(const HeroEquipmentBO& item, const EquipmentPlace& place)
{
    // The id comes from the item and not from the given place, so a tap opens the piece that is
    // shown, whatever id the caller's place holds.
    m_Place = {.heroId = place.heroId, .slotNum = place.slotNum, .equipmentId = item.id};
    HeroEuipmentItem::ShowPicture(item.id, item.Quality(), *heroEuipmentIcon, *heroEuipmentBg);

    const int needed = EquipmentUpgradeCost(item.Level);
    const bool isFull = item.remainBuyCount >= needed;
    heroEuipmentLevel->Object().SetActive(true);
    heroEuipmentLevel->Fill(std::to_string(item.Level));
    levelBarObject->SetActive(true);
    heroEuipmentLevelUpProcessText->SetContent(std::to_string(item.remainBuyCount) + "/" + std::to_string(needed));
    // 3 copies of 4 needed fill 0.75 of the bar. The casts matter, as whole numbers would give 0
    // until it is full.
    heroEuipmentLevelUpProcessImg->SetFillAmount(static_cast<float>(item.remainBuyCount) / static_cast<float>(needed));
    heroEuipmentLevelUpProcessImg->SetColor(isFull ? engine::Color{0, 1, 0, 1} : engine::Color{0.5f, 0.5f, 0.5f, 1});
    levelUpImg->SetActive(isFull);
    // Undoes ShowEmpty, which disables the button.
    Object().Get<engine::Button>()->SetInteractable(true);
}

void HeroEuipmentInfo::ShowWearer(const HeroEquipmentBO& item)
{
    equipped->SetActive(item.equipped);
    // Follows the hero's id and not the equipped flag, because the portrait is looked up by that
    // id.
    equippedHeroIcon->Object().SetActive(item.heroId != 0);
    if (item.heroId != 0)
        AssetUtility::SetAttributeIcon(AssetUtility::GetHeroAttributeAsset(HeroShop::PortraitOf(item.heroId)),
                                       equippedHeroIcon.Get());
}

void HeroEuipmentInfo::ShowEmpty(int slotNum)
{
    // Forgets the piece shown before, so that its screen can't be opened from an empty slot.
    m_Place = {};
    HeroEuipmentItem::ShowEmpty(slotNum, *heroEuipmentIcon, *heroEuipmentBg);
    heroEuipmentLevel->Object().SetActive(false);
    levelBarObject->SetActive(false);
    Object().Get<engine::Button>()->SetInteractable(false);
}

void HeroEuipmentInfo::PlayLevelUp()
{
    levelUpSkeleton->Object().SetActive(true);
    levelUpSkeleton->Play("equipment", false);
}

void HeroEuipmentInfo::OpenHeroEquipmentUpgradeForm()
{
    if (m_Place.equipmentId != 0)
        UIExtension::OpenUIForm(UIFormId::HeroEquipmentUpgradeForm, m_Place);
}

} // namespace Corvane
