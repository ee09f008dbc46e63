#pragma once

#include "core/screens/UGuiForm.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "events/seasons/SeasonQuestItem.h"
#include "events/seasons/SeasonRewardItem.h"

#include <array>

namespace Corvane
{

// A season: its track of gifts, scrolled to where the player is, and the quests that fill the bottles for it.
class SeasonForm : public UGuiForm
{
public:
    void OpenSeasonActivate();
    void OpenSeasonDesc();

    void Describe(engine::Fields& f) override;
    void OnInit(const framework::UserData& userData) override;
    void OnOpen(const framework::UserData& userData) override;
    void OnClose(bool isShutdown, const framework::UserData& userData) override;

private:
    void GetRewardSuccess();
    void OnToggleValueChanged(bool showsRewards);
    void refreshForm();
    void refreshRewardForm();
    void refreshQuestForm();
    engine::Routine ScrollToCurrentProgressDirect();

    engine::Ref<engine::Text> seasonTime1, seasonTime2, curLevel, processText;
    engine::Ref<engine::SceneObject> activateButton, isBuy, extraQuestObject;
    engine::Ref<engine::Toggle> rewardToggle;
    engine::Ref<engine::ScrollView> rewardScrollView;
    float scrollAnimDuration = 0.8f;
    std::vector<engine::Ref<SeasonRewardItem>> seasonItemList; // by their levels
    std::vector<engine::Ref<SeasonQuestItem>> questItemList;   // by their slots

    struct CountDown
    {
        int day;
        engine::Ref<engine::SceneObject> banner;
        engine::Ref<engine::Text> time;
    };
    std::array<CountDown, 3> m_CountDowns; // of the quests that open later

    engine::Ref<engine::SceneObject> m_BottlesBefore; // where they flew to
    engine::RoutineHandle m_Refreshing;
    engine::Subscriptions m_WhileOpen;
};

} // namespace Corvane
