/*
 * Shows the season on two tabs, rewards and quests, and keeps both current while the screen is
 * open. OnInit collects the rows once; OnOpen draws everything, subscribes to claims, the payment
 * and changes of the bottles, and scrolls the track. Each of those signals leads through
 * GetRewardSuccess to a delayed refreshForm, which redraws both tabs whichever is in view. OnClose
 * ends the subscriptions and gives back the bottle counter that OnOpen took over.
 */
#include "events/seasons/SeasonForm.h"

#include "badges/RedPointManager.h"
#include "core/GameEntry.h"
#include "core/UISoundManager.h"
#include "core/screens/UIExtension.h"
#include "engine/scene/Fields.h"
#include "events/seasons/SeasonActivateForm.h"
#include "events/seasons/SeasonQuestManager.h"
#include "events/seasons/SeasonRewardManager.h"
#include "rewards/Counters.h"
#include "state/CurrencyManager.h"
#include "state/SeasonManager.h"

#include <fmt/format.h>

namespace Corvane
{

REGISTER_COMPONENT(SeasonForm);

void SeasonForm::Describe(engine::Fields& f)
{
    f("seasonTime1", seasonTime1);
    f("seasonTime2", seasonTime2);
    f("curLevel", curLevel);
    f("processText", processText);
    f("activateButton", activateButton);
    f("isBuy", isBuy);
    f("extraQuestObject", extraQuestObject);
    f("rewardToggle", rewardToggle);
    f("rewardScrollView", rewardScrollView);
    f("scrollAnimDuration", scrollAnimDuration);
    // The banners belong to the groups 1 to 3, hence the i + 1: countDown1Object goes with
    // Groups[1]. The first and the last group have no day to wait for. The days are set here, so
    // Describe must run before refreshQuestForm reads them.
    for (size_t i = 0; i < m_CountDowns.size(); ++i) {
        m_CountDowns[i].day = SeasonQuestManager::Groups[i + 1].OpensAfter;
        f(fmt::format("countDown{}Object", i + 1), m_CountDowns[i].banner);
        f(fmt::format("countDownTime{}", i + 1), m_CountDowns[i].time);
    }
    f("OpenSeasonActivate", &SeasonForm::OpenSeasonActivate);
    f("OpenSeasonDesc", &SeasonForm::OpenSeasonDesc);
}

void SeasonForm::OnInit(const framework::UserData& userData)
{
    UGuiForm::OnInit(userData);
    // Both lists are filled before refreshQuestForm first moves a row, so they keep the order in
    // which the scene holds the rows. Later code uses a level or a slot as the index, so the scene
    // must hold them in that order.
    Object().ForEachBelow<SeasonRewardItem>([this](SeasonRewardItem& row) { seasonItemList.emplace_back(&row); });
    Object().ForEachBelow<SeasonQuestItem>([this](SeasonQuestItem& row) { questItemList.emplace_back(&row); });
    rewardToggle->OnChanged.Add(this, &SeasonForm::OnToggleValueChanged);
}

void SeasonForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    UISoundManager::PlayButtonClickSound();
    seasonTime1->Fill(std::to_string(SeasonManager::CaculateCycleNum()));
    refreshForm();
    RedPointManager::SetRedPointVisible(RedPointId::Season, false);

    // Set hands back the object that was registered before. It is kept so that OnClose can
    // register it again.
    m_BottlesBefore = Counters::Set(Counter::SeasonBottles, &processText->Object());
    for (auto* changed : {&SeasonRewardItem::OnSeasonRewardGetInSuccess, &SeasonActivateForm::OnSeasonPayInSuccess,
                          &CurrencyManager::OnDovelBottle})
        m_WhileOpen += changed->Subscribe(this, &SeasonForm::GetRewardSuccess);
    StartRoutine(ScrollToCurrentProgressDirect());
}

void SeasonForm::OnClose(bool isShutdown, const framework::UserData& userData)
{
    UGuiForm::OnClose(isShutdown, userData);
    m_WhileOpen.Release();
    Counters::Set(Counter::SeasonBottles, m_BottlesBefore);
}

// Once what was taken has begun to fly.
void SeasonForm::GetRewardSuccess()
{
    constexpr double Delay = 0.3;
    // A signal that comes during the wait drops the pending refresh and starts a new wait, so a
    // burst of signals ends in one redraw.
    StopRoutine(m_Refreshing);
    m_Refreshing = CallAfter(Delay, [this] { refreshForm(); });
}

void SeasonForm::OnToggleValueChanged(bool)
{
    UISoundManager::PlayButtonClickSound();
    refreshForm();
}

void SeasonForm::refreshForm()
{
    seasonTime2->SetContent(SeasonManager::CalculateTimeDifference(SeasonManager::seasonTime).value_or(""));
    refreshRewardForm();
    refreshQuestForm();
    // What the player looks at needs no badge.
    const bool showsRewards = rewardToggle->IsOn();
    // The badge of the visible tab is put out by hand, while that of the other tab is worked out
    // afresh below, since a claim may have changed it.
    RedPointManager::SetRedPointVisible(showsRewards ? RedPointId::Season_Reward : RedPointId::Season_Quest, false);
    if (showsRewards)
        RedPointManager::Refresh(RedPointId::Season_Quest);
    else
        RedPointManager::Refresh(RedPointId::Season_Reward);
}

void SeasonForm::refreshRewardForm()
{
    const auto reached = SeasonRewardManager::CalculateLevel(CurrencyManager::Instance().GetDovelBottles());
    const bool isActive = SeasonManager::GetSeasonActivate();
    activateButton->SetActive(!isActive);
    isBuy->SetActive(isActive);
    curLevel->SetContent(std::to_string(reached.Number));
    processText->SetContent(reached.Number < SeasonRewardManager::LastLevel
                                ? SeasonRewardManager::Calculate4Icon()
                                : GameEntry::Localization->GetString("Maxed"));
    for (const auto& row : seasonItemList)
        row->Refresh(reached);
}

void SeasonForm::refreshQuestForm()
{
    // This has to come first: it starts the groups that are due, so that the rows drawn below
    // already show them as open.
    SeasonQuestManager::GenerateQuestGroups();
    for (const CountDown& countDown : m_CountDowns) {
        // No value means that there is nothing left to wait for; the banner then goes and its text
        // is emptied.
        const auto left = SeasonManager::CalculateTimeDifference(countDown.day);
        countDown.banner->SetActive(left.has_value());
        countDown.time->SetContent(left.value_or(""));
    }
    // Those that are claimed go to the end of their group.
    for (const bool isClaimed : {false, true})
        for (const auto& row : questItemList)
            if (row->IsClaimed() == isClaimed)
                row->Object().MoveToFront();
    for (const auto& row : questItemList)
        row->Refresh();
    // Looks only at the rows from slot 20 on, the last group, and hides the object once each of
    // them is claimed. The list must hold at least 20 rows, or the start lies past its end.
    extraQuestObject->SetActive(std::any_of(questItemList.begin() + SeasonQuestManager::Groups.back().FirstSlot,
                                            questItemList.end(), [](const auto& row) { return !row->IsClaimed(); }));
}

void SeasonForm::OpenSeasonActivate()
{
    UIExtension::OpenUIForm(UIFormId::SeasonActivate, 1);
}

void SeasonForm::OpenSeasonDesc()
{
    UIExtension::OpenUIForm(UIFormId::SeasonDescForm, 1);
}

engine::Routine SeasonForm::ScrollToCurrentProgressDirect()
{
    rewardScrollView->SetPosition(1);
    co_await engine::Seconds(0.1);
    int level = 0; // with the first gift that waits, or the present one
    // At level 5 with an unclaimed gift at 2 the loop stops at 2; with nothing to claim below 5 it
    // stops at 5. The list therefore needs a row for level 0 and for each level up to the present
    // one.
    while (level < SeasonRewardManager::GetLevel() && !SeasonRewardManager::CanClaim(level))
        ++level;
    const engine::SceneObject& row = seasonItemList[level]->Object();
    rewardScrollView->GlideTo(rewardScrollView->PositionOf(*row.Rect()), scrollAnimDuration);
}

} // namespace Corvane
