#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "guides/GuideStep.h"
#include "skills/Skill.h"

#include <vector>

namespace Corvane
{

// The skill page of the card tab: the groups of skills that go into battle, below them all skills that the player has,
// and the draws. The group on show is the one that he fights with.
class SkillPanel : public engine::Component
{
public:
    void BuyOneButtonCallBack() { BuySkills(1); }
    void BuyTenButtonCallBack() { BuySkills(10); }
    void ShowBoosts(); // of all ascended skills

    void Describe(engine::Fields& f) override;
    void OnCreated() override;
    void OnStarted() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void refreshBuySkillInfo();
    void UpdateBuyButtonStatus();
    void SwitchToGroup(int group);
    void ApplySkillListEquippedBadges();
    void BuySkills(int count);

    // A new player is led to his first draw, and then to what it brought.
    enum class Lesson
    {
        None,
        Draw,
        FirstSkill,
    };
    void LeadTo(Lesson lesson);
    engine::Routine ShowGuide();

    engine::Ref<engine::Text> bottleNum;
    engine::Ref<engine::SceneObject> m_Empty;           // until the first skill is there
    engine::Ref<engine::SceneObject> m_Bags, m_OnlyBag; // to choose from, once there are two skills
    engine::Ref<engine::ScrollView> scrollRectObject;
    std::vector<engine::Ref<Skill>> m_Skills; // a cell for each that there is
    std::vector<engine::Ref<engine::Toggle>> skillGroupToggles;
    engine::Ref<engine::SceneObject> m_Later;         // says that there are others
    engine::Ref<engine::SceneObject> m_Draw, m_Skirt; // below the buttons that draw skills, as long as any are left
    engine::Ref<engine::Button> buyOneButton, buyTenButton;
    engine::Ref<engine::Text> buyOneText, buyTenText;

    Lesson m_Lesson = Lesson::None;
    engine::RoutineHandle m_Guiding;
    GuideStep m_Guide;
};

} // namespace Corvane
