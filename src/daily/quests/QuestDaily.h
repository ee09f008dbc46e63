#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"

namespace Corvane
{

struct QuestInfo;

// A quest of the quest screen, with what it pays.
class QuestDaily : public engine::Component
{
public:
    static inline engine::Event<> OnGetRewardUpgrade; // one was claimed

    // Pays a finished quest. What is credited and that it was claimed are saved together; the icons that fly from the
    // control only show it. False when there is nothing to pay any more: a new day may have begun unseen.
    static bool Pay(int questId, engine::SceneObject& from);

    void Show(const QuestInfo& quest);
    void CliamReward();

    void Describe(engine::Fields& f) override;
    void OnCreated() override;

private:
    int id = 0;
    engine::Ref<engine::Text> title, count1, count2;
    engine::Ref<engine::SceneObject> completed, reward1, reward2; // medals, diamonds
    engine::Ref<engine::Button> cliamButton;
};

} // namespace Corvane
