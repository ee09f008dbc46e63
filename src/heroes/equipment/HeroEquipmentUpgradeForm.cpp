/*
 * Runs the screen of one piece of equipment, where it can be raised, put on or taken off. OnOpen
 * keeps the place it was given, and refreshForm derives the picture, facts and button states from
 * the owned piece at that place. The button handlers leave the change itself to
 * HeroEquipmentManager and then call refreshForm, so the screen follows the stored state and keeps
 * none of its own. A guide arrow may point at the equip button until it is tapped or the form
 * closes.
 */
#include "heroes/equipment/HeroEquipmentUpgradeForm.h"

#include "core/GameEntry.h"
#include "core/UISoundManager.h"
#include "core/visual/ColorUtils.h"
#include "engine/scene/Fields.h"
#include "guides/CommonItemComponent.h"
#include "heroes/equipment/EquipmentRules.h"
#include "heroes/equipment/HeroEquipmentManager.h"
#include "heroes/equipment/HeroEquipmentShop.h"
#include "heroes/equipment/HeroEuipmentItem.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

REGISTER_COMPONENT(HeroEquipmentUpgradeForm);

void HeroEquipmentUpgradeForm::Describe(engine::Fields& f)
{
    f("equipmentObject", equipmentObject);
    f("Facts", m_Facts);
    f("upgradeButton", upgradeButton);
    f("equipButton", equipButton);
    f("unequipButton", unequipButton);
    f("OnUpgradeButtonClicked", &HeroEquipmentUpgradeForm::OnUpgradeButtonClicked);
    f("OnEquipButtonClicked", &HeroEquipmentUpgradeForm::OnEquipButtonClicked);
    f("OnUnequipButtonClicked", &HeroEquipmentUpgradeForm::OnUnequipButtonClicked);
}

void HeroEquipmentUpgradeForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    m_Place = userData.Or(EquipmentPlace());
    refreshForm();
    // Only meaningful after refreshForm, which sets both states. The arrow must not point at a
    // button that is hidden or can't be tapped.
    const bool canEquip = equipButton->IsInteractable() && equipButton->Object().IsActiveSelf();
    if (canEquip && CurrencyManager::Instance().IsHeroEquipmentEquipGuide())
        guideArrow = GameEntry::CommonItem->ShowGuideArrow(equipButton->Object(), 0,
                                                           GuideArrow::Above(equipButton->Object()), -1);
    UISoundManager::PlayButtonClickSound();
}

void HeroEquipmentUpgradeForm::OnClose(bool isShutdown, const framework::UserData& userData)
{
    guideArrow.Reset();
    UGuiForm::OnClose(isShutdown, userData);
}

void HeroEquipmentUpgradeForm::refreshForm()
{
    // Looked up again on each refresh, so that a new level or wearer is seen. If the piece isn't
    // owned, the form stays as it was.
    const HeroEquipmentBO* item = HeroEquipmentShop::GetHeroEquipmentBO(m_Place.equipmentId);
    if (!item)
        return;
    equipmentObject->Show(*item, m_Place);
    equipmentObject->ShowWearer(*item);
    m_Facts->Show(*item);

    // Whoever comes from no hero, or from a slot that is locked still, can only raise it.
    const bool isLocked = m_Place.heroId != 0 && !HeroEquipmentManager::IsEquipmentOpen(m_Place.slotNum);
    // Without a hero the button is disabled too, but keeps its usual label, since isLocked is
    // false then.
    equipButton->SetInteractable(m_Place.heroId != 0 && !isLocked);
    auto& label = *equipButton->Object().GetBelow<engine::Text>();
    if (isLocked)
        label.SetContent(HeroEuipmentItem::LockText(m_Place.slotNum));
    else
        label.SetKey("Equipment.PutOn");
    equipButton->Object().SetActive(!item->equipped);
    unequipButton->Object().SetActive(item->equipped);
    upgradeButton->SetInteractable(item->remainBuyCount >= EquipmentUpgradeCost(item->Level));
    for (const auto& button : {equipButton, upgradeButton})
        ColorUtils::SetButtonColorState(*button, button->IsInteractable());
}

void HeroEquipmentUpgradeForm::OnUpgradeButtonClicked()
{
    // When nothing was raised, there is no refresh, animation or sound.
    if (!HeroEquipmentManager::UpgradeHeroEquipment(m_Place.equipmentId))
        return;
    refreshForm();
    equipmentObject->PlayLevelUp();
    UISoundManager::PlayCardUpgradeSound();
}

void HeroEquipmentUpgradeForm::OnEquipButtonClicked()
{
    // The guide is marked as done only if Reset returns true, so putting something on without the
    // arrow doesn't use it up.
    if (guideArrow.Reset())
        CurrencyManager::Instance().IsHeroEquipmentEquipGuide(true);
    HeroEquipmentManager::EquipHeroEquipment(m_Place.heroId, m_Place.slotNum, m_Place.equipmentId);
    refreshForm();
    // Comes after the refresh, which has given m_Facts the piece in its new state.
    m_Facts->TellGifts();
    UISoundManager::PlayButtonClickSound();
}

void HeroEquipmentUpgradeForm::OnUnequipButtonClicked()
{
    // Opened from no hero, the form takes nothing off, and the tap only refreshes it.
    if (m_Place.heroId != 0)
        HeroEquipmentManager::UnequipHeroEquipment(m_Place.equipmentId);
    refreshForm();
    UISoundManager::PlayButtonClickSound();
}

} // namespace Corvane
