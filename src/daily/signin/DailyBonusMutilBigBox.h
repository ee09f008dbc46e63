#pragma once

#include "daily/signin/DailyBonusMutil.h"

namespace Corvane
{

// A box of the month. While it can't be taken, or no more, a tap shows what is in it for a moment.
class DailyBonusMutilBigBox : public DailyBonusMutil
{
public:
    engine::Listeners<> OnPressed;

    void Show(const DailyBonusBO& record);
    void ShowDue() { ShowState(true, completed->IsActiveSelf()); } // unless it has been taken
    void HideBubble();

    void Describe(engine::Fields& f) override;
    void OnCreated() override;

private:
    void GetAwardButton() override;
    void CompletedStatusOnClick();
    void BubbleStatus();

    engine::Ref<engine::Text> theDayTitle;
    engine::Ref<engine::SceneObject> bubble;
    engine::RoutineHandle m_Hiding;
};

} // namespace Corvane
