/*
 * Draws one equipment slot of a hero: the lock with the level that opens it, the piece he wears,
 * or the empty picture with a plus. Show remembers the hero, and a tap passes him and the slot
 * number on to the list form. The static picture functions and the lock text are shared with
 * HeroEuipmentInfo and the upgrade form, which keeps the looks and words the same there.
 */
#include "heroes/equipment/HeroEuipmentItem.h"

#include "badges/RedPointManager.h"
#include "core/GameEntry.h"
#include "core/screens/UIExtension.h"
#include "core/utils/AssetUtility.h"
#include "engine/scene/Fields.h"
#include "engine/ui/Button.h"
#include "heroes/equipment/EquipmentPlace.h"
#include "heroes/equipment/HeroEquipmentManager.h"
#include "heroes/equipment/HeroEquipmentShop.h"

namespace Corvane
{

REGISTER_COMPONENT(HeroEuipmentItem);

void HeroEuipmentItem::Describe(engine::Fields& f)
{
    f("slotNum", slotNum);
    f("heroEuipmentBg", heroEuipmentBg);
    f("heroEuipmentIcon", heroEuipmentIcon);
    f("plus", plus);
    f("lockObject", lockObject);
    f("lockText", lockText);
    f("OpenHeroEquipmentListForm", &HeroEuipmentItem::OpenHeroEquipmentListForm);
}

void HeroEuipmentItem::Show(int hero)
{
    heroId = hero;
    const bool isOpen = HeroEquipmentManager::IsEquipmentOpen(slotNum);
    lockObject->SetActive(!isOpen);
    auto& button = *Object().Get<engine::Button>();
    button.SetInteractable(isOpen || HeroEquipmentManager::HasAny(slotNum)); // what waits for it can be raised
    button.SetHasTint(isOpen); // it would make the lock's words pale
    if (!isOpen)
        lockText->SetContent(LockText(slotNum));

    // Kept in a local variable, because the iterator from find must be compared with the end of
    // the same map.
    const auto worn = HeroEquipmentManager::GetEquipHeroEquipmentByHero(hero);
    const auto item = worn.find(slotNum);
    // The plus promises that a tap leads to something to put on, so the slot must be open and
    // empty, with a fitting piece that nobody wears.
    plus->SetActive(isOpen && item == worn.end() && HeroEquipmentManager::HasUnworn(slotNum));
    if (item != worn.end())
        ShowPicture(item->second->id, item->second->Quality(), *heroEuipmentIcon, *heroEuipmentBg);
    else
        ShowEmpty(slotNum, *heroEuipmentIcon, *heroEuipmentBg);
}

std::string HeroEuipmentItem::LockText(int slotNum)
{
    return GameEntry::Localization->GetString("King Lv.") +
           std::to_string(HeroEquipmentManager::EquipmentOpenKingLv(slotNum));
}

void HeroEuipmentItem::OpenHeroEquipmentListForm()
{
    UIExtension::OpenUIForm(UIFormId::HeroEquipmentListForm, EquipmentPlace{.heroId = heroId, .slotNum = slotNum});
    // Opening the list hides the slot's red point, whether or not a piece is raised there.
    RedPointManager::SetRedPointVisible(HeroEquipmentShop::GetRedPoint(slotNum), false);
}

void HeroEuipmentItem::ShowPicture(int id, HeroEquipmentQuality quality, engine::Image& icon, engine::Image& frame)
{
    // The picture is named by the id alone, so piece 305 uses "305". The quality only chooses the
    // frame.
    AssetUtility::SetAttributeIcon(AssetUtility::GetHeroAttributeAsset(std::to_string(id)), &icon);
    AssetUtility::SetAttributeIcon(
        AssetUtility::GetCardAttributeAsset(HeroEquipmentQualityHelper::GetQualityAssets(quality)), &frame);
}

void HeroEuipmentItem::ShowEmpty(int slotNum, engine::Image& icon, engine::Image& frame)
{
    AssetUtility::SetAttributeIcon(
        AssetUtility::GetHeroAttributeAsset(HeroEquipmentShop::GetDefaultAssetsName(slotNum)), &icon);
    // An empty slot borrows the frame of the common quality, so the slot's own icon is what tells
    // it from a worn common piece.
    AssetUtility::SetAttributeIcon(
        AssetUtility::GetCardAttributeAsset(HeroEquipmentQualityHelper::GetQualityAssets(HeroEquipmentQuality::common)),
        &frame);
}

} // namespace Corvane
