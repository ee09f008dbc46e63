/*
 * Declares the screen of the weekly contest, which is driven by the board it receives. The week
 * fixed at opening filters the boards, and the entries and the end time of the last accepted one
 * feed the list and the countdown.
 */
#pragma once

#include "core/screens/UGuiForm.h"
#include "engine/ui/Image.h"
#include "engine/ui/ListView.h"
#include "engine/ui/Text.h"
#include "events/rankings/ActivityRankingsManager.h"

#include <optional>

namespace Corvane
{

// This week's contest: its theme, who leads it, and how long it still goes on.
class ActivityRankingsForm : public UGuiForm
{
public:
    void Describe(engine::Fields& f) override;
    void OnInit(const framework::UserData& userData) override;
    void OnOpen(const framework::UserData& userData) override;

private:
    void OnRankDataReady(const ActivityRankingsManager::Board& board);
    void OnGetItemByIndex(size_t index, engine::SceneObject& row) const;
    engine::Routine CountDown();
    static std::string FormatRemainTime(double seconds);

    engine::Ref<engine::Image> themeImage;
    engine::Ref<engine::Text> themeText, countdownText, totalUsersText, emptyText;
    engine::Ref<engine::Text> playerRankText, playerNameText, playerScoreText;
    engine::Ref<engine::SceneObject> exampleHint; // above invented players
    engine::Ref<engine::ListView> rankingListView;

    std::string m_Week;
    // A copy of the board's players, read by OnGetItemByIndex whenever the list fills a row.
    std::vector<ActivityRankingsAPIClient::ActivityLeaderboardEntry> m_Entries;
    double m_End = 0; // UTC
    // Kept so that a new board can stop the countdown of the one before.
    engine::RoutineHandle m_Countdown;
};

} // namespace Corvane
