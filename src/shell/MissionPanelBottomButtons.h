#pragma once

#include "core/screens/MapTabs.h"
#include "engine/ui/Button.h"
#include "guides/GuideStep.h"

#include <array>

namespace Corvane
{

// The tab bar of the main screen. A tap slides the new tab's panel in from the side where its tab stands, and the old
// one out at the other side. A tab whose feature is not open, or not there yet, shows its lock.
//
// Between battles it also leads the player on: it has the story told that has come due, and then points at the tab with
// something new.
class MissionPanelBottomButtons : public engine::Component
{
public:
    void Describe(engine::Fields& f) override;
    void OnEnabled() override { DataRefresh(); }
    void OnStarted() override;
    void OnDisabled() override;

    bool HasToldStory() const { return m_HasToldStory; } // or there is none for this visit

private:
    void DataRefresh();
    static void AskWhatIsNew();
    static const char* WhenItOpens(MapTabs::Tab tab);

    using Tab = MapTabs::Tab;
    using enum MapTabs::Tab;

    void Open(Tab tab);
    engine::Routine TransitionPanel(Tab tab);
    void EndTransition();
    void SelectButton(Tab tab);
    void MoveButton(Tab tab, float y);
    void EnterPosUpdate();
    void ReturnToBattles(); // at once, without a slide

    // See MissionPanelBottomButtons.Guides.cpp.
    void BeginGuiding();
    engine::Routine GuidePlayer();
    static bool TryTriggerStoryGuides();
    Tab FindTabToGuideTo() const;
    bool ShowGuide(Tab tab);
    engine::Routine ShowNameWhileGuided(Tab tab);
    void EndGuide(Tab tab);
    engine::Routine PointOnward();
    void LeadToBattles();
    static void GoOnInCardTab();

    std::array<engine::Ref<engine::SceneObject>, TabCount> m_Panels;
    std::array<engine::Ref<engine::Button>, TabCount> m_Buttons;
    std::vector<engine::Ref<engine::SceneObject>> _lockObjList, _selectObjList; // in the order of the tabs
    float _upY = 212, _downY = 138, _transitionDuration = 1;

    Tab m_Current = Mission;
    engine::Ref<engine::SceneObject> m_Leaving; // the panel on its way out

    GuideStep m_Guide;
    Tab m_GuidedTo = TabCount;
    engine::RoutineHandle m_Guiding, m_Pointing;
    bool m_HasToldStory = false;
    GuideArrowLoan m_Hand;
};

} // namespace Corvane
