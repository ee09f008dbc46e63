#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "rewards/DailyBonusRewardType.h"
#include "state/PlayerRecords.h"

namespace Corvane
{

// A day of the sign-in that is taken by a tap on it.
class DailyBonusBase : public engine::Component
{
public:
    int TheDay() const { return theDay; }
    void ShowState(const DailyBonusBO& record);

    void Describe(engine::Fields& f) override;
    void OnCreated() override;

protected:
    virtual void GetAwardButton();
    void ShowState(bool canBeTaken, bool isTaken);

    // A kind of reward by its name.
    static void DescribeKind(engine::Fields& f, const char* field, DailyBonusRewardType& kind);

    int theDay = 0;
    engine::Ref<engine::Button> awardButton;
    engine::Ref<engine::SceneObject> unCompleted, completed; // marks
};

} // namespace Corvane
