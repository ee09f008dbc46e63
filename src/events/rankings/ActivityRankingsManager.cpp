/*
 * Works out which contest week and theme apply, and fetches the board for them. Weeks are named by
 * their Sunday, and the theme follows from the number of weeks since FirstWeek. A refresh sends
 * one request under the flag s_IsBusy; the server's reply, or an invented board after an error,
 * goes through Deliver, which frees the flag, raises the event and calls the caller back.
 */
#include "events/rankings/ActivityRankingsManager.h"

#include "core/GameEntry.h"
#include "engine/base/Clock.h"
#include "engine/base/Dates.h"
#include "engine/base/Log.h"
#include "state/CurrencyManager.h"
#include "state/PlayerRun.h"

#include <cmath>

namespace Corvane
{

using engine::Clock;
using engine::Dates;
using engine::Log;

namespace
{

constexpr int Themes = 4;
// Must be a Sunday, as whole weeks are counted from it.
constexpr const char* FirstWeek = "2026-06-14"; // of the first theme

// Who stands on the board when the server can't be asked.
struct Player
{
    const char* name;
    int score;
};
// Keep the scores falling, because Invented gives out ranks by position alone.
constexpr Player Players[] = {
    {"LegendKing", 999999},   {"DarkKnight99", 888888}, {"ShadowBlade", 777777}, {"FireMage_X", 666666},
    {"IceQueen", 555555},     {"ThunderGod", 500000},   {"WindWalker", 480000},  {"EarthShaker", 450000},
    {"WaterPriest", 420000},  {"LightBringer", 400000}, {"DragonSlayer", 380000}, {"PhoenixRise", 360000},
    {"StormCaller", 340000},  {"MoonGuard", 320000},    {"StarFury", 300000},    {"VoidWalker", 280000},
    {"CrystalMage", 260000},  {"IronFortress", 240000}, {"SilverArrow", 220000}, {"GoldenLion", 200000},
    {"NightRaven", 180000},   {"DawnBreaker", 160000},  {"FrostGiants", 140000}, {"FlameDancer", 120000},
    {"OceanTide", 100000},    {"SkyHunter", 90000},     {"SoulReaper", 80000},   {"BladeMaster", 70000},
    {"ArcaneWiz", 60000},     {"WildBerserk", 50000},
};

} // namespace

// Stopped requests no longer call back, so Deliver can't free the flag. It is freed here, or the
// next player's refreshes would be refused.
const engine::Subscriptions ActivityRankingsManager::s_ForgetWithPlayer = PlayerRun::AtEnd([] {
    ActivityRankingsAPIClient::GetAPIClient().StopAllRoutines();
    s_IsBusy = false;
});

// 1970 began on a Thursday.
double ActivityRankingsManager::Sunday(double local)
{
    // The remainder is the time since Sunday began. The first day of 1970 gives 4 days, which
    // leads back to the Sunday before it, and a Sunday at midnight gives 0 and stays.
    return local - std::fmod(local + 4 * Clock::Day, 7 * Clock::Day);
}

std::string ActivityRankingsManager::WeekOf(double local, int weeksAgo)
{
    return Dates::Format(Sunday(local) - weeksAgo * 7 * Clock::Day, Dates::Day);
}

std::string ActivityRankingsManager::GetCurrentActivityStartDate()
{
    // Looks at the calendar half a day late: Sunday at 11:00 counts as Saturday 23:00 and still
    // belongs to the old week, while 12:00 counts as the new Sunday.
    return WeekOf(Clock::LocalNow() - Clock::Day / 2);
}

int ActivityRankingsManager::GetCurrentActivityId(const std::string& week)
{
    const double passed = Dates::Parse(week, Dates::Day).value_or(0) - *Dates::Parse(FirstWeek, Dates::Day);
    const int weeks = static_cast<int>(passed / (7 * Clock::Day)) % Themes;
    // Keeps weeks before FirstWeek in range, where the remainder is negative. One week earlier
    // gives -1, then (-1 + 4) % 4 + 1 = 4; three weeks later gives 3 and also theme 4.
    return (weeks + Themes) % Themes + 1;
}

std::string ActivityRankingsManager::GetThemeName(int activityId)
{
    const bool isTheme = activityId >= 1 && activityId <= Themes;
    return isTheme ? GameEntry::Localization->GetString("activityTheme" + std::to_string(activityId)) : "";
}

std::string ActivityRankingsManager::GetUserId()
{
    const std::string account = CurrencyManager::Instance().GetFirebaseLoginUserId();
    // Without a login the player goes by the id from GetRUuid.
    return account.empty() ? CurrencyManager::Instance().GetRUuid() : account;
}

void ActivityRankingsManager::RefreshRankings(int activityId, const std::string& week, OnBoard onSuccess,
                                              ActivityRankingsAPIClient::OnError onError)
{
    if (s_IsBusy) {
        Log::Debug("[ActivityRank] 已在请求中，跳过刷新");
        // A refusal goes to this caller alone and raises no event.
        return onError("已在请求中");
    }
    s_IsBusy = true;
    ActivityRankingsAPIClient::GetAPIClient().SubmitActivityScore(
        {.userId = GetUserId(), .activityId = activityId, .activityStartDate = week, .onlyRankingsData = true},
        [=](const ActivityRankingsAPIClient::ActivityRankResponse& reply) {
            Deliver({reply, week, true}, onSuccess);
        },
        [=](const std::string& error) {
            Log::Warning("[ActivityRank] 刷新排行失败，回退Mock: {0}", error);
            Log::Info("[ActivityRank] 🧪 使用Mock排行榜数据, activityId={0}, playerScore={1}", activityId, 0);
            // A failed request still ends in onSuccess. Callers can tell by isReal, which stays
            // false here.
            Deliver(Invented(week), onSuccess);
        });
}

void ActivityRankingsManager::Deliver(const Board& board, const OnBoard& onSuccess)
{
    // Freed before anyone is told, so that a listener may ask for another board at once.
    s_IsBusy = false;
    OnActivityRankDataReady.Raise(board);
    onSuccess(board);
}

ActivityRankingsManager::Board ActivityRankingsManager::Invented(const std::string& week)
{
    Board board;
    board.week = week;
    board.userRank.totalUsers = static_cast<int>(std::size(Players));
    board.userData = {GetUserId(), CurrencyManager::Instance().GetPlayerName()};
    for (const Player& player : Players) {
        const int rank = static_cast<int>(board.leaderboard.size()) + 1;
        // Ids count from 0 and ranks from 1: the first player is mock_user_000 with rank 1.
        board.leaderboard.push_back({fmt::format("mock_user_{:03}", rank - 1), player.name, player.score, rank});
    }
    // The last moment of the coming Saturday. On a Saturday that is the next one.
    const double now = Clock::LocalNow(), end = Sunday(now + Clock::Day) + 7 * Clock::Day - 1;
    // Turns local time into UTC, which the trailing Z promises: at two hours ahead, 23:59:59
    // becomes 21:59:59. The offset is the one at the end, as the clocks may change before then.
    board.settleTime = Dates::Format(end - Clock::ZoneOffset(end), "%Y-%m-%dT%H:%M:%S.000Z");
    return board;
}

} // namespace Corvane
