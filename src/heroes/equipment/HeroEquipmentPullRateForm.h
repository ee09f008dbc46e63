#pragma once

#include "core/screens/UGuiForm.h"
#include "engine/ui/Text.h"
#include "heroes/HeroAttriAndSkills.h"

namespace Corvane
{

// How likely each prize of a draw is, and heroes to look at.
class HeroEquipmentPullRateForm : public UGuiForm
{
public:
    void ShowHeroAttri(int heroId); // for a moment, or until the next tap on him

    void Describe(engine::Fields& f) override;
    void OnOpen(const framework::UserData& userData) override;

private:
    void ShowCardSummoing();
    void CloseHeroAttriPanel();

    int currentShowingHeroId = 0;
    engine::Ref<engine::Text> yellowBottle, common, rare, epic, legendary, heroName;
    engine::Ref<HeroAttriAndSkills> heroAttriAndSkillsObject;
    engine::Ref<engine::SceneObject> heroShowExclude; // what he covers
    engine::RoutineHandle m_Closing;
};

} // namespace Corvane
