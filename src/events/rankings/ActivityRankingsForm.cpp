/*
 * Shows the contest of the current week: its theme, the ranked players, the player's own place and
 * the time left. OnOpen settles which week is meant and asks ActivityRankingsManager for the
 * board, which comes back through an event and not through the callback. OnRankDataReady then
 * fills the texts, hands the rows to the list and starts the countdown anew.
 */
#include "events/rankings/ActivityRankingsForm.h"

#include "core/GameEntry.h"
#include "core/NumberUtility.h"
#include "core/utils/AssetUtility.h"
#include "engine/base/Clock.h"
#include "engine/base/Dates.h"
#include "engine/base/Log.h"
#include "engine/scene/Fields.h"
#include "events/rankings/RankingInformationForm.h"
#include "king/KingName.h"

namespace Corvane
{

REGISTER_COMPONENT(ActivityRankingsForm);

using engine::Log;

void ActivityRankingsForm::Describe(engine::Fields& f)
{
    f("themeImage", themeImage);
    f("themeText", themeText);
    f("countdownText", countdownText);
    f("exampleHint", exampleHint);
    f("Empty", emptyText);
    f("totalUsersText", totalUsersText);
    f("playerRankText", playerRankText);
    f("playerNameText", playerNameText);
    f("playerScoreText", playerScoreText);
    f("rankingListView", rankingListView);
}

void ActivityRankingsForm::OnInit(const framework::UserData& userData)
{
    UGuiForm::OnInit(userData);
    // Has to stand before the first request in OnOpen, since the board arrives by this event.
    m_Events += ActivityRankingsManager::OnActivityRankDataReady.Subscribe(this, &ActivityRankingsForm::OnRankDataReady);
}

void ActivityRankingsForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    // Kept for as long as the form is open, so that the boards that arrive can be compared with
    // the week that was asked for.
    m_Week = ActivityRankingsManager::GetCurrentActivityStartDate();
    const int activityId = ActivityRankingsManager::GetCurrentActivityId(m_Week);
    themeText->SetContent(ActivityRankingsManager::GetThemeName(activityId));
    AssetUtility::SetAttributeIcon(
        AssetUtility::GetUISpritesSpritesAsset(fmt::format("contests/theme{}", activityId)), themeImage.Get());
    // The success callback stays empty because the event already brings the board. If another
    // request is under way this one is refused, but a board of the same week from that request is
    // shown all the same.
    ActivityRankingsManager::RefreshRankings(
        activityId, m_Week, [](const auto&) {},
        [](const std::string& error) { Log::Debug("[ActivityRankForm] 拉取排行失败: {0}", error); });
    Log::Info("活动排行榜界面已打开: 主题={0}, 周期={1}", activityId, m_Week);
}

void ActivityRankingsForm::OnRankDataReady(const ActivityRankingsManager::Board& board)
{
    if (board.week != m_Week)
        return; // a settlement looks at it
    exampleHint->SetActive(!board.isReal);
    // The list asks for its rows by index, so the entries are copied here before Show is given
    // their number.
    m_Entries = board.leaderboard;
    rankingListView->Show(m_Entries.size(),
                          [this](size_t index, engine::SceneObject& row) { OnGetItemByIndex(index, row); });
    // A rank of 0 or less means no place on the board and is shown as dashes.
    playerRankText->SetContent(board.userRank.rank > 0 ? std::to_string(board.userRank.rank) : "--");
    playerNameText->SetContent(board.userData.userName.empty() ? "--" : KingName::OnBoard(board.userData.userName));
    playerScoreText->SetContent(NumberUtility::SimplifyAndRoundNumber(board.userData.score));
    totalUsersText->SetContent(std::to_string(board.userRank.totalUsers));
    // Each board starts a countdown of its own, so the former must end first, or two would write
    // the same text. If settleTime can't be read, none is started.
    StopRoutine(m_Countdown);
    if (const auto end = engine::Dates::ParseIso(board.settleTime)) {
        m_End = *end;
        m_Countdown = StartRoutine(CountDown());
    }
}

engine::Routine ActivityRankingsForm::CountDown()
{
    while (true) {
        const double left = m_End - engine::Clock::UtcNow();
        countdownText->SetContent(left > 0 ? FormatRemainTime(left)
                                           : GameEntry::Localization->GetString("activitySettled"));
        emptyText->SetKey(left > 0 ? "Rankings.Nobody" : "Contest.Nobody");
        // The text is exact to the minute while time remains, so a minute's wait is enough.
        // Afterwards it hardly changes.
        co_await engine::Seconds(left > 0 ? 60 : 3600);
    }
}

std::string ActivityRankingsForm::FormatRemainTime(double seconds)
{
    const auto& texts = *GameEntry::Localization;
    // 93780 seconds are 1563 minutes, 26 hours and 1 day, shown as 1 day and 26 % 24 = 2 hours.
    // Under a minute it reads 0 minutes.
    const int minutes = static_cast<int>(seconds / 60), hours = minutes / 60, days = hours / 24;
    if (days > 0)
        return texts.GetString("{0}天{1}时", days, hours % 24);
    if (hours > 0)
        return texts.GetString("{0}时{1}分", hours, minutes % 60);
    return texts.GetString("{0}分", minutes);
}

void ActivityRankingsForm::OnGetItemByIndex(size_t index, engine::SceneObject& row) const
{
    const auto& entry = m_Entries[index];
    // An entry without a rank takes its place in the list: index 0 becomes 1.
    const int rank = entry.rank > 0 ? entry.rank : static_cast<int>(index) + 1;
    row.Get<RankingInformationForm>()->Show(
        {index, rank, entry.userName, NumberUtility::SimplifyAndRoundNumber(entry.score)},
        RankingInformationForm::Cups);
}

} // namespace Corvane
