#pragma once

#include "boosts/CardUpgradeAtrribute.h"
#include "core/screens/UGuiForm.h"
#include "engine/ui/Button.h"
#include "guides/GuideArrow.h"
#include "skills/Skill.h"

namespace Corvane
{

// What SkillUpgradeForm is opened with.
struct SkillToShow
{
    int Id = 0;
    bool IsReadOnlyMode = false;
};

// A skill: what it does, what its next level brings, its stars, and whether it goes into battle with the chosen group.
class SkillUpgradeForm : public UGuiForm
{
public:
    static inline engine::Event<int> OnSkillUpgradeSuccess, OnSkillEquipSuccess; // with the skill

    // A row that says what a skill's stars are worth, now and at the next level. Level 21 is that of the next star.
    static void ShowBoost(CardUpgradeAtrribute& row, int skillId, int level);

    void OnUpgradeButtonClicked();
    void OnEquipButtonClicked();
    void OnRemoveButtonClicked();
    void OnBubbleButtonClicked();

    void Describe(engine::Fields& f) override;
    void OnInit(const framework::UserData& userData) override;
    void OnOpen(const framework::UserData& userData) override;
    void OnClose(bool isShutdown, const framework::UserData& userData) override;

private:
    void ShowSkill();

    SkillToShow m_Shown;
    engine::Ref<Skill> m_Skill;
    engine::Ref<engine::Text> title, description;
    engine::Ref<engine::SceneObject> passive; // what its stars are worth
    engine::Ref<CardUpgradeAtrribute> attrOne;
    engine::Ref<engine::Button> upgradeButton, equipButton, removeButton;
    engine::Ref<engine::Text> upgradeButtonText;
    engine::Ref<engine::SceneObject> bubbleObject;
    engine::RoutineHandle m_BubbleEnd;
    GuideArrowLoan m_Arrow; // to the way into battle, as long as there is room
};

} // namespace Corvane
