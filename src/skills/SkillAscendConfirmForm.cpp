#include "skills/SkillAscendConfirmForm.h"

#include "core/UISoundManager.h"
#include "engine/scene/Fields.h"
#include "skills/SkillAttributeManager.h"
#include "skills/SkillUpgradeForm.h"
#include "skills/SkillUpgradeManager.h"

namespace Corvane
{

REGISTER_COMPONENT(SkillAscendConfirmForm);

void SkillAscendConfirmForm::Describe(engine::Fields& f)
{
    f("attrOne", attrOne);
    f("OnUpgradeButtonClicked", &SkillAscendConfirmForm::OnUpgradeButtonClicked);
}

void SkillAscendConfirmForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    skillId = userData.Or(0);
    SkillUpgradeForm::ShowBoost(*attrOne, skillId, SkillUpgradeManager::LastLevel);
    UISoundManager::PlayButtonClickSound();
}

void SkillAscendConfirmForm::OnUpgradeButtonClicked()
{
    if (SkillUpgradeManager::AscendSkillById(skillId)) {
        SkillAttributeManager::refreshCalculateAttribute();
        OnSkillAscendSuccess.Raise(skillId);
        UISoundManager::PlayCardUpgradeSound();
    }
    Close();
}

} // namespace Corvane
