#pragma once

#include "core/screens/UGuiForm.h"
#include "daily/quests/QuestDaily.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Toggle.h"

#include <vector>

namespace Corvane
{

// The quests of the day and of the week, a page for each. Their medals open the chests above them.
class QuestSystemForm : public UGuiForm
{
public:
    static constexpr int MEDAL_MAX = 200; // with them the bar is full

    void Describe(engine::Fields& f) override;
    void OnInit(const framework::UserData& userData) override;
    void OnOpen(const framework::UserData& userData) override;
    void OnClose(bool isShutdown, const framework::UserData& userData) override;

private:
    struct QuestGroup
    {
        bool IsWeekly = false;
        engine::Ref<engine::ScrollView> scrollRect;
        engine::Ref<engine::SceneObject> BoxObject, ListObject, AllCompleteObject;
        engine::Ref<engine::Text> ProcessText, CountdownText;
        engine::Ref<engine::Image> ProcessImage;
        std::vector<engine::Ref<QuestDaily>> rows;
        double end = 0; // of the list that is shown, in local time
    };

    void UiUpdate();
    void RefreshQuestGroup(QuestGroup& group);
    void OnToggleValueChanged(bool isDaily);
    void MarkAsSeen();
    engine::Routine CountDown();
    bool ShowTimeLeft(QuestGroup& group); // whether its time is over

    QuestGroup m_Daily, m_Weekly{.IsWeekly = true};
    engine::Ref<engine::Toggle> dailyQuestToggleObject;
    engine::Ref<engine::SceneObject> questDailyTemplate, medalObject;
    engine::Ref<engine::SceneObject> m_MedalsBefore; // where they fly to on the screen below
    engine::Subscriptions m_WhileOpen;
};

} // namespace Corvane
