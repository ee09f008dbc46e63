/*
 * Draws the quests of the day and of the week as two pages, with medal bar, chests, rows and
 * countdown for either. Opening the form subscribes it to claims, quest progress and the new day,
 * and those events lead to UiUpdate, which redraws both groups from QuestManager. A routine
 * started at the end of OnOpen ticks once a second and redraws too when a list's time is over. The
 * subscriptions and the borrowed medal counter last from OnOpen to OnClose.
 */
#include "daily/quests/QuestSystemForm.h"

#include "badges/RedPointManager.h"
#include "core/GameEntry.h"
#include "core/LocalStringUtils.h"
#include "daily/DailyRefreshManager.h"
#include "daily/quests/QuestBox.h"
#include "daily/quests/QuestManager.h"
#include "engine/base/Clock.h"
#include "engine/scene/Fields.h"
#include "rewards/Counters.h"

#include <fmt/format.h>

namespace Corvane
{

REGISTER_COMPONENT(QuestSystemForm);

namespace
{

constexpr int PageOpens = 10003;
constexpr float RowHeight = 205, Margin = 30;

// Whole days are split off and the rest is shown as a clock: 93784 seconds give 1 day and
// 02:03:04. Under a day the clock stands alone.
std::string TimeText(int64_t seconds)
{
    constexpr int64_t Day = 24 * 3600;
    const std::string time = fmt::format("{:02}:{:02}:{:02}", seconds % Day / 3600, seconds % 3600 / 60, seconds % 60);
    if (seconds < Day)
        return time;
    const std::string days = std::to_string(seconds / Day) + GameEntry::Localization->GetString("short4d");
    return LocalStringUtils::TrimSpacesAndHtmlTags(days) + " " + time;
}

} // namespace

void QuestSystemForm::Describe(engine::Fields& f)
{
    // Both groups register the same fields under their own prefix. The countdown of the day breaks
    // the pattern, so its name is picked separately.
    for (QuestGroup* group : {&m_Daily, &m_Weekly}) {
        const std::string name = group->IsWeekly ? "weekly" : "daily";
        f(name + "ScrollRectObject", group->scrollRect);
        f(name + "QuestBoxObject", group->BoxObject);
        f(name + "QuestListObject", group->ListObject);
        f(name + "QuestAllCompleteObject", group->AllCompleteObject);
        f(name + "ProcessMedalText", group->ProcessText);
        f(name + "ProcessMedal", group->ProcessImage);
        f(group->IsWeekly ? "weeklyCountdownText" : "todayCountdownText", group->CountdownText);
    }
    f("dailyQuestToggleObject", dailyQuestToggleObject);
    f("questDailyTemplate", questDailyTemplate);
    f("medalObject", medalObject);
}

void QuestSystemForm::OnInit(const framework::UserData& userData)
{
    UGuiForm::OnInit(userData);
    dailyQuestToggleObject->OnChanged.Add(this, &QuestSystemForm::OnToggleValueChanged);
}

void QuestSystemForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    PlayUISound(PageOpens);
    // Set hands back the previous target, which OnClose needs to restore it.
    m_MedalsBefore = Counters::Set(Counter::QuestMedals, medalObject);

    dailyQuestToggleObject->SetOn(true);
    m_Daily.scrollRect->SetPosition(1);
    m_WhileOpen += QuestDaily::OnGetRewardUpgrade.Subscribe(this, &QuestSystemForm::UiUpdate);
    m_WhileOpen += QuestBox::OnGetRewardUpgrade.Subscribe(this, &QuestSystemForm::UiUpdate);
    m_WhileOpen += QuestManager::OnTargetNumUpgradeSuccess.Subscribe(this, &QuestSystemForm::UiUpdate);
    m_WhileOpen += DailyRefreshManager::OnDayRefreshed.Subscribe([this] { // later, on a day that began offline
        QuestManager::RefreshQuestByDate();
        UiUpdate();
    });
    // The lists are emptied before the first drawing, so that quests of a past day or week don't
    // appear.
    QuestManager::RefreshQuestByDate();
    UiUpdate();
    // The ends must stand before the countdown starts: a group still at 0 would count as over on
    // its first tick.
    for (QuestGroup* group : {&m_Daily, &m_Weekly})
        group->end = QuestManager::EndOf(group->IsWeekly);
    StartRoutine(CountDown());
}

void QuestSystemForm::OnClose(bool isShutdown, const framework::UserData& userData)
{
    UGuiForm::OnClose(isShutdown, userData);
    m_WhileOpen.Release();
    Counters::Set(Counter::QuestMedals, m_MedalsBefore);
}

void QuestSystemForm::UiUpdate()
{
    RefreshQuestGroup(m_Daily);
    RefreshQuestGroup(m_Weekly);
    MarkAsSeen();
}

void QuestSystemForm::RefreshQuestGroup(QuestGroup& group)
{
    const int medals = QuestManager::GetMedalNum(group.IsWeekly);
    group.ProcessText->SetContent(std::to_string(medals));
    // The cast keeps the division from being one of integers: 120 medals fill 0.6 of the bar, not
    // 0.
    group.ProcessImage->SetFillAmount(static_cast<float>(medals) / MEDAL_MAX);
    group.BoxObject->ForEachBelow<QuestBox>([&](QuestBox& chest) { chest.Refresh(group.IsWeekly); });

    const std::vector<QuestInfo> quests = QuestManager::GetNextQuests(group.IsWeekly);
    group.AllCompleteObject->SetActive(quests.empty());
    group.scrollRect->Object().SetActive(!quests.empty());
    // Rows are copied from the template when there are too few and then kept for reuse. The loop
    // below hides those beyond the number of quests.
    while (group.rows.size() < quests.size())
        group.rows.emplace_back(questDailyTemplate->Copy(group.ListObject.Get()).Get<QuestDaily>());
    for (size_t i = 0; i < group.rows.size(); ++i) {
        group.rows[i]->Object().SetActive(i < quests.size());
        if (i < quests.size())
            group.rows[i]->Show(quests[i]);
    }
    // Three quests need 205 * 3 + 30 = 645.
    group.scrollRect->SetContentHeight(RowHeight * static_cast<float>(quests.size()) + Margin);
}

void QuestSystemForm::OnToggleValueChanged(bool isDaily)
{
    PlayUISound(PageOpens);
    (isDaily ? m_Daily : m_Weekly).scrollRect->SetPosition(1);
    MarkAsSeen();
}

// What the player has before his eyes is no news.
void QuestSystemForm::MarkAsSeen()
{
    // The page that is not in front keeps its red point until the player turns to it.
    const bool isDaily = dailyQuestToggleObject->IsOn();
    RedPointManager::SetRedPointVisible(isDaily ? RedPointId::Quest_Daily : RedPointId::Quest_Weekly, false);
}

engine::Routine QuestSystemForm::CountDown()
{
    while (true) {
        // The single bar is needed: it evaluates both sides, while a double one would leave the
        // weekly text untouched in the second in which the day ends.
        if (ShowTimeLeft(m_Daily) | ShowTimeLeft(m_Weekly)) {
            QuestManager::RefreshQuestByDate();
            UiUpdate();
        }
        co_await engine::Seconds(1);
    }
}

// A passed end is replaced at once by the next one, so the text already counts towards the new end
// and the caller hears of the change once, not on each later tick.
bool QuestSystemForm::ShowTimeLeft(QuestGroup& group)
{
    const double now = engine::Clock::LocalNow();
    const bool isOver = now >= group.end;
    if (isOver)
        group.end = QuestManager::EndOf(group.IsWeekly);
    group.CountdownText->SetContent(TimeText(static_cast<int64_t>(group.end - now)));
    return isOver;
}

} // namespace Corvane
