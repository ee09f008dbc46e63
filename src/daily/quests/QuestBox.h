#pragma once

#include "engine/ui/Text.h"
#include "rewards/PackRewardType.h"

#include <array>

namespace Corvane
{

// A chest above the quests. It opens once for enough medals; any other tap tells for a moment what is in it.
class QuestBox : public engine::Component
{
public:
    static inline engine::Event<> OnGetRewardUpgrade; // one was opened

    void Refresh(bool isWeekly);
    void CliamReward();
    void BubbleStatus();

    void Describe(engine::Fields& f) override;
    void OnStarted() override;
    void OnDisabled() override;

private:
    bool IsTaken() const;

    struct Reward
    {
        PackRewardType type{};
        int amount = 0;
        engine::Ref<engine::Text> label;
    };

    int id = 0, theDay = 0; // its number in the list, and how many medals it takes
    std::array<Reward, 2> m_Rewards;
    engine::Ref<engine::SceneObject> awardButton, completed, claimable, bubble;
    engine::Ref<engine::Text> unCompleted;

    bool m_IsWeekly = false;
    engine::RoutineHandle m_Closing; // the bubble
};

} // namespace Corvane
