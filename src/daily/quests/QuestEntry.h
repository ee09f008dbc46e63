#pragma once

#include "daily/DailyEntry.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"

namespace Corvane
{

// The quests on the main screen. The next one stands beside their entry, and pays there when it is done.
class QuestEntry : public DailyEntry
{
public:
    void Refresh() override;
    void GetQuestReward();

    void Describe(engine::Fields& f) override;
    void Follow() override;

private:
    void OnOpened() override { questRedPoint->SetActive(false); }

    engine::Ref<engine::Button> questButton, questQuickButton;
    engine::Ref<engine::SceneObject> questRedPoint, questQuickObject, questQuickBackground;
    engine::Ref<engine::Text> questText;
    int questId = 0; // what stands beside it; 0 for none
};

} // namespace Corvane
