#pragma once

#include "boosts/CardUpgradeAtrribute.h"
#include "core/screens/UGuiForm.h"

namespace Corvane
{

// Says what a further star is worth, and what it costs, before a full skill begins again for it. It is opened with the
// skill's id.
class SkillAscendConfirmForm : public UGuiForm
{
public:
    static inline engine::Event<int> OnSkillAscendSuccess; // with the skill

    void OnUpgradeButtonClicked();

    void Describe(engine::Fields& f) override;
    void OnOpen(const framework::UserData& userData) override;

private:
    int skillId = 0;
    engine::Ref<CardUpgradeAtrribute> attrOne, m_Strength;
};

} // namespace Corvane
