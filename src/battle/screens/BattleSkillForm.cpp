/*
 * Puts a button for each usable equipped skill on the bar when the form opens. Old buttons are
 * cleared and slots opened or locked first, then a BattleSkill entity is shown below each fitting
 * slot. Closing hides the buttons again, except at shutdown.
 */
#include "battle/screens/BattleSkillForm.h"

#include "battle/entities/EntityExtension.h"
#include "battle/screens/BattleSkill.h"
#include "battle/screens/BattleSlots.h"
#include "engine/base/Log.h"
#include "engine/scene/Fields.h"
#include "skills/SkillManager.h"
#include "state/CurrencyManager.h"

#include <algorithm>

namespace Corvane
{

REGISTER_COMPONENT(BattleSkillForm);

void BattleSkillForm::Describe(engine::Fields& f)
{
    f("m_skills", m_skills);
    f("m_locks", m_locks);
}

void BattleSkillForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    InitSkillIcon();
}

void BattleSkillForm::InitSkillIcon()
{
    SkillShop::PrepareForBattle(CurrencyManager::Instance().GetBattleSkillGroup());
    ResetSkill();
    const auto equipped = SkillManager::GetEquippedSkill();
    if (equipped.empty()) {
        engine::Log::Info("[BattleSkillForm] 无已装备技能，请先在卡牌界面装备技能。");
        return;
    }
    for (const auto& [slot, skill] : equipped) {
        if (skill.Id <= 0)
            continue;
        if (slot < 0 || slot >= static_cast<int>(m_skills.size())) {
            engine::Log::Warning("[BattleSkillForm] 无效技能槽 index={0}", slot);
            continue;
        }
        // ResetSkill has just switched the closed slots off, so a skill equipped in one of them
        // gets no button. It has to run before this loop.
        if (!m_skills[slot]->IsActive())
            continue;
        const auto data = std::make_shared<BattleSkillData>(Entity::GenerateSerialId(), ButtonOf(SkillOf(skill.Id)));
        data->ParentTransform = m_skills[slot];
        EntityExtension::ShowBattleSkill(data);
    }
}

void BattleSkillForm::ResetSkill()
{
    ClearSkillSlotEntities();
    const CurrencyManager& store = CurrencyManager::Instance();
    const bool isOpen[] = {true, store.IsSkillSlot2Open(), store.IsSkillSlot3Open()};
    // Slot 0 is left as it is and has no lock, so the lock of a slot lies one index lower: slot 2
    // goes with m_locks[1]. With three slots, m_locks needs two entries.
    for (size_t slot = 1; slot < std::min(m_skills.size(), std::size(isOpen)); ++slot) {
        m_skills[slot]->SetActive(isOpen[slot]);
        m_locks[slot - 1]->SetActive(!isOpen[slot]);
    }
}

void BattleSkillForm::ClearSkillSlotEntities()
{
    for (const auto& slot : m_skills)
        HideButtonsIn<BattleSkill>(*slot);
}

void BattleSkillForm::OnClose(bool isShutdown, const framework::UserData& userData)
{
    if (!isShutdown)
        ClearSkillSlotEntities();
    UGuiForm::OnClose(isShutdown, userData);
}

} // namespace Corvane
