/*
 * Shows what one skill is worth at its last level and what it falls back to at level 1, then
 * ascends it when the button is tapped. OnOpen stores the id that the tap acts on, so it has to
 * run before OnUpgradeButtonClicked.
 */
#include "skills/SkillAscendConfirmForm.h"

#include "core/GameEntry.h"
#include "core/UISoundManager.h"
#include "engine/scene/Fields.h"
#include "skills/Skill.h"
#include "skills/SkillAttributeManager.h"
#include "skills/SkillEffectText.h"
#include "skills/SkillShop.h"
#include "skills/SkillUpgradeForm.h"
#include "skills/SkillUpgradeManager.h"

namespace Corvane
{

REGISTER_COMPONENT(SkillAscendConfirmForm);

void SkillAscendConfirmForm::Describe(engine::Fields& f)
{
    f("attrOne", attrOne);
    f("Strength", m_Strength);
    f("OnUpgradeButtonClicked", &SkillAscendConfirmForm::OnUpgradeButtonClicked);
}

void SkillAscendConfirmForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    skillId = userData.Or(0);
    SkillUpgradeForm::ShowBoost(*attrOne, skillId, SkillUpgradeManager::LastLevel);
    if (const SkillDO* skill = SkillShop::GetSkillDO(skillId)) {
        // Growth is passed as 0, which leaves out the green addition: the two texts compare the
        // last level with level 1, not one level with the next.
        const auto write = [skill](int level) { return SkillEffectText(skill->Id, skill->StrengthAt(level), 0); };
        m_Strength->Write(GameEntry::Localization->GetString(skill->Name), write(SkillUpgradeManager::LastLevel),
                          write(1));
        Skill::ShowPicture(skill->Id, m_Strength->Icon());
    }
    UISoundManager::PlayButtonClickSound();
}

void SkillAscendConfirmForm::OnUpgradeButtonClicked()
{
    // The boosts are counted before the event is raised, so listeners find the new values. A
    // refused ascension raises nothing, but the screen closes all the same.
    if (SkillUpgradeManager::AscendSkillById(skillId)) {
        SkillAttributeManager::refreshCalculateAttribute();
        OnSkillAscendSuccess.Raise(skillId);
        UISoundManager::PlayCardUpgradeSound();
    }
    Close();
}

} // namespace Corvane
