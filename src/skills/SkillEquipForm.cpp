/*
 * Shows one battle slot as locked, empty or filled, and opens the upgrade screen for the skill in
 * it. RefreshBelow hands the saved slots to the places of a page one by one. Both setters end in
 * UpdateLockVisuals, so the look follows from the two fields whichever is set first.
 */
#include "skills/SkillEquipForm.h"

#include "core/screens/UIExtension.h"
#include "engine/base/Log.h"
#include "engine/scene/Fields.h"
#include "skills/Skill.h"
#include "skills/SkillPanel.h"
#include "skills/SkillUpgradeForm.h"
#include "skills/SkillUpgradeManager.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

REGISTER_COMPONENT(SkillEquipForm);

void SkillEquipForm::Describe(engine::Fields& f)
{
    f("upgradeButton", upgradeButton);
    f("lockIcon", lockIcon);
    f("equipIcon", equipIcon);
    f("timeLine", timeLine);
    f("ClickUpgradeButtion", &SkillEquipForm::ClickUpgradeButtion);
}

void SkillEquipForm::RefreshBelow(const engine::SceneObject& object)
{
    const SkillSlots slots = CurrencyManager::Instance().GetSkillEquipGroupIds();
    auto slot = slots.begin();
    int place = 0;
    object.ForEachBelow<SkillEquipForm>([&](SkillEquipForm& form) {
        // Places beyond the saved slots keep what they showed.
        if (slot == slots.end())
            return;
        // The count runs on through all groups, while the opening of a slot depends on its
        // position within its group: with three slots, place 4 asks about slot 1.
        form.SetIsOpen(SkillUpgradeManager::IsSlotOpen(place++ % SkillUpgradeManager::SlotsInGroup));
        form.SetEquippedSkillId((slot++)->second);
    });
}

void SkillEquipForm::SetIsOpen(bool open)
{
    isOpen = open;
    UpdateLockVisuals();
}

void SkillEquipForm::SetEquippedSkillId(int id)
{
    m_EquippedSkillId = id;
    // An empty place keeps its old picture, which UpdateLockVisuals hides.
    if (id > 0)
        Skill::ShowPicture(id, *equipIcon);
    UpdateLockVisuals();
}

void SkillEquipForm::UpdateLockVisuals()
{
    // A locked place shows no skill and takes no tap, even if an id is stored for it.
    const bool isFilled = isOpen && m_EquippedSkillId > 0;
    lockIcon->Object().SetActive(!isOpen);
    timeLine->Object().SetActive(!isOpen);
    equipIcon->Object().SetActive(isFilled);
    upgradeButton->SetInteractable(isFilled);
}

void SkillEquipForm::ClickUpgradeButtion()
{
    if (!SkillShop::GetBuyAllSkills().contains(m_EquippedSkillId))
        return engine::Log::Warning("The player has no skill {0}, but it is equipped.", m_EquippedSkillId);
    // The place finds out by itself where it lies: anywhere that isn't below a SkillPanel,
    // SkillToShow gets true.
    const bool isOnSkillPage = Object().GetAbove<SkillPanel>();
    UIExtension::OpenUIForm(UIFormId::SkillUpgradeForm, SkillToShow{m_EquippedSkillId, !isOnSkillPage});
}

} // namespace Corvane
