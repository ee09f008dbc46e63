/*
 * Fills one box of the thirty-day sign-in and answers the taps on it. A tap on the award button
 * tries to sign the day: success redraws the box as taken, a refusal goes to the bubble. A tap on
 * the completed mark goes straight to the bubble. The bubble closes by its timer, by a second tap
 * or by a new Show.
 */
#include "daily/signin/DailyBonusMutilBigBox.h"

#include "core/UISoundManager.h"
#include "daily/signin/DailyBonusManager.h"
#include "engine/platform/Reachability.h"
#include "engine/scene/Fields.h"

namespace Corvane
{

REGISTER_COMPONENT(DailyBonusMutilBigBox);

namespace
{

constexpr double BubbleSeconds = 1.5;

} // namespace

void DailyBonusMutilBigBox::Describe(engine::Fields& f)
{
    DailyBonusMutil::Describe(f);
    f("theDayTitle", theDayTitle);
    f("bubble", bubble);
}

void DailyBonusMutilBigBox::OnCreated()
{
    DailyBonusMutil::OnCreated();
    completed->Get<engine::Button>()->OnClick.Add(this, &DailyBonusMutilBigBox::CompletedStatusOnClick);
}

void DailyBonusMutilBigBox::Show(const DailyBonusBO& record)
{
    ShowState(record);
    HideBubble();
    theDayTitle->Fill(std::to_string(theDay));
    ShowAmounts([this](DailyBonusRewardType kind) { return DailyBonusManager::Get30DaysReward(theDay, kind); });
}

void DailyBonusMutilBigBox::GetAwardButton()
{
    if (!engine::Reachability::IsReachable())
        return;
    OnPressed.Call();
    if (DailyBonusManager::SignThe30Days(theDay))
        ShowState(false, true);
    else
        BubbleStatus();
    UISoundManager::PlayButtonClickSound();
}

void DailyBonusMutilBigBox::CompletedStatusOnClick()
{
    OnPressed.Call();
    BubbleStatus();
    UISoundManager::PlayButtonClickSound();
}

void DailyBonusMutilBigBox::BubbleStatus()
{
    if (bubble->IsActiveSelf())
        return HideBubble();
    bubble->SetActive(true);
    m_Hiding = CallAfter(BubbleSeconds, [this] { HideBubble(); });
}

void DailyBonusMutilBigBox::HideBubble()
{
    // The timer is stopped too, or an old one would close a bubble that was opened again within
    // its 1.5 seconds.
    StopRoutine(m_Hiding);
    bubble->SetActive(false);
}

} // namespace Corvane
