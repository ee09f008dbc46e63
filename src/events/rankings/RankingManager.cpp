/*
 * Sends the player's figures to the rankings server and keeps what its replies tell.
 * SubmitCurrentUserData builds the request as late as possible, and Take notes the places before
 * it raises OnGetUserDataReady for the screens. OpenRankingsGoldCupLevelUpForm compares the noted
 * places, and OpenRewardForm uses the stored goldCupGetDay to send one mail per week. AskServer
 * submits only if this week's answer is missing, and otherwise asks for a token if the time is.
 */
#include "events/rankings/RankingManager.h"

#include "core/GameEntry.h"
#include "core/screens/UIExtension.h"
#include "daily/mail/MailTemplateManager.h"
#include "daily/mail/MailTriggerHelper.h"
#include "engine/base/Clock.h"
#include "engine/base/Dates.h"
#include "engine/base/Log.h"
#include "engine/platform/Reachability.h"
#include "framework/settings/SettingComponent.h"
#include "services/AnalyticsService.h"
#include "state/CurrencyManager.h"
#include "state/PlayerRun.h"
#include "state/SeasonManager.h"
#include "state/ValidateManager.h"

#include <cmath>

namespace Corvane
{

using engine::Clock;
using engine::Dates;
using engine::Log;

namespace
{

// When trophies began to count by weeks. In the first of them those who were ranked before kept their old name.
constexpr double WeeksBegin = 1778371200, OldNamesEnd = WeeksBegin + 7 * Clock::Day; // 2026-05-10 00:00 UTC

std::string DeviceId()
{
    const engine::Task<std::string> id = services::AnalyticsService::Current->InstallationId();
    // Doesn't wait: as long as the id is still being fetched, the request goes out with an empty
    // one.
    return id.IsDone() ? id.Result() : "";
}

// As long as our server is silent, the device's clock tells the week. Trophies of one that has yet to come count now.
void BringTrophiesBack()
{
    // Week names are compared as text behind a common stem, so they have to sort like dates.
    const std::string stem = Saved::RankingTrophyOf.key, thisWeek = stem + ValidateManager::GetCurrentWeekString();
    const framework::HoldSaves together;
    for (const std::string& week : GameEntry::Setting->GetAllSettingNames())
        if (week.starts_with(stem) && week > thisWeek) {
            // Saved under the present week first and then removed, so that the next submit doesn't
            // bring the same trophies again.
            Store().SaveTrophyByRankingWeekly(SavedState::LoadKey(week, int64_t(0)));
            GameEntry::Setting->RemoveSetting(week);
        }
}

// Initialising this constant is what registers the hook. Nothing reads it, but without it Forget
// would not be called at the end of a player's run.
const auto s_AtEnd = PlayerRun::AtEnd([] { RankingsAPIClient::GetAPIClient().Forget(); });

} // namespace

// --- submit ---------------------------------------------------------------------------------------------------------

void RankingManager::SubmitCurrentUserData(bool isLoop, bool isOpenGoldCupUpForm)
{
    Log::Info("ranking submit, SubmitCurrentUserData invoke");
    if (isInBlacklist)
        return Log::Info("ranking submit, user is in blacklist, skip submit");
    if (!Store().IsRankingOpen())
        return Log::Info("ranking submit, ranking not open");
    const std::string userId = UserId();
    Log::Info("ranking submit, userId: {0}", RankingsAPIClient::Hidden(userId));
    // Shared by two callbacks that may run after this method has returned. The first one fills it
    // and the second one reads it.
    const auto week = std::make_shared<std::string>(); // of the trophies that are sent
    RankingsAPIClient::GetAPIClient().SubmitLevel(
        [=] {
            // Has to run before Snapshot, which reads the trophies of the present week.
            BringTrophiesBack();
            *week = ValidateManager::GetCurrentWeekString();
            return Snapshot(userId);
        },
        [=](const Response& reply) {
            // The week at sending, not at the answer. If a request leaves in week A and is
            // answered in week B, week A is noted, and IsDue asks again for B. It is set before
            // Take, whose subscribers may already call AskServer.
            s_SubmittedWeek = *week;
            Take(reply, isLoop, isOpenGoldCupUpForm);
        },
        [](const std::string& error) {
            // The server tells of the ban in the text of an error. The match is literal, with no
            // blank after the colon. From then on SubmitCurrentUserData and IsDue both stop early.
            if (error.find(R"("isBlacklisted":true)") != error.npos)
                isInBlacklist = true;
        });
}

// Reads everything at the moment of the call. The fields have to stay in the order in which the
// request declares them, as designated initialisers demand.
RankingsAPIClient::SubmitLevelRequest RankingManager::Snapshot(const std::string& userId)
{
    return {
        .userId = userId,
        .goldCup = Store().GetTrophyByRankingWeekly(true),
        .userName = Store().GetPlayerName(),
        .kingLv = Store().GetKingLev(),
        .diamondNum = Store().GetDiamonds(),
        .coinNum = Store().GetCoins(),
        .rUuid = Store().GetRUuid(),
        .deviceUid = DeviceId(),
        .clientTime = Dates::FormatIso(Clock::UtcNow()),
    };
}

bool RankingManager::IsDue()
{
    // A reply alone is not enough: it must also be about the week that is running now, so a new
    // week makes a submit due again.
    const bool isKnown =
        RankingsAPIClient::GetAPIClient().Last() && s_SubmittedWeek == ValidateManager::GetCurrentWeekString();
    return Store().IsRankingOpen() && !isInBlacklist && !isKnown;
}

// With each reply the server also tells its time, without which the daily entries stay shut.
void RankingManager::AskServer()
{
    if (!engine::Reachability::IsReachable())
        return;
    // A submit brings the time along, so the bare token request is only for when no submit is due.
    // Its callbacks are empty because just the time is wanted.
    if (IsDue())
        SubmitCurrentUserData(false, false);
    else if (!ValidateManager::IsTimeValidated() || SeasonManager::IsWaitingForTime())
        RankingsAPIClient::GetAPIClient().RequestToken(
            Store().GetRUuid(), [](const std::string&) {}, [](const std::string&) {});
}

std::string RankingManager::UserId()
{
    const std::string account = NewVersionStart() ? "" : Store().GetFirebaseLoginUserId();
    if (!account.empty())
        return account;
    Log::Info("ranking submit, firebase user not login");
    return Store().GetRUuid();
}

// Whether the player is ranked under the name of his installation.
bool RankingManager::NewVersionStart()
{
    const auto settled = Dates::Parse(Store().GetGoldCupReward().goldCupGetDay, Dates::Day);
    const double now = Clock::UtcNow();
    // False only for who was settled before WeeksBegin, and only during that first week. With a
    // stored 2026-05-03, on 2026-05-12 this is false and UserId takes the account; from 2026-05-17
    // on it is true and UserId takes the RUuid. An empty or unreadable day gives true as well.
    return !(settled && *settled < WeeksBegin && now > WeeksBegin && now <= OldNamesEnd);
}

void RankingManager::Take(Response reply, bool isLoop, bool isOpenGoldCupUpForm)
{
    reply.isLoop = isLoop;
    if (s_Week != reply.goldCupReset.lastReset) { // places of two weeks don't compare
        s_Week = reply.goldCupReset.lastReset;
        oldGoldCupRanking = newGoldCupRanking = -1;
    }
    const int rank = reply.userRank.goldCupRank;
    // The first place of a week becomes the one to beat. Say 12 comes first and 9 after a win: old
    // is 12 and new is 9, which can be celebrated. A rank of 0 changes neither.
    if (rank > 0 && oldGoldCupRanking == -1)
        oldGoldCupRanking = rank;
    if (rank > 0 && isOpenGoldCupUpForm)
        newGoldCupRanking = rank;
    // Raised last, so that subscribers find the places already up to date.
    OnGetUserDataReady.Raise(reply);
}

void RankingManager::OpenRankingsGoldCupLevelUpForm()
{
    // Covers both no new place and one that is not better. After 12 and 15 nothing opens, and 12
    // stays the one to beat.
    if (newGoldCupRanking == -1 || newGoldCupRanking >= oldGoldCupRanking)
        return;
    // The new place becomes the old one before the form opens, so a second call finds both equal
    // and does nothing. The explicit int makes exchange work on the value inside the PerPlayer.
    const int old = std::exchange<int>(oldGoldCupRanking, newGoldCupRanking);
    UIExtension::OpenUIForm(UIFormId::RankingsGoldCupLevelUpForm, RankingGoldCupUpBO{old, newGoldCupRanking});
}

// --- the week's reward ----------------------------------------------------------------------------------------------

void RankingManager::OpenRewardForm(const std::string& lastReset, int previousRank)
{
    const auto reset = Dates::ParseIso(lastReset);
    if (!reset || previousRank < 0 || !Store().IsMailFirstLoginOpen())
        return; // it waits for an answer that can be read, and for the mailbox
    RankingRewardDO reward = Store().GetGoldCupReward();
    const std::string day = Dates::Format(*reset, Dates::Day);
    const auto settled = Dates::Parse(reward.goldCupGetDay, Dates::Day);
    // Compared by whole days: a stored 2026-05-10 ends it for a reset on that day, 2026-05-03 lets
    // it go on.
    if (settled && *settled >= *Dates::Parse(day, Dates::Day))
        return;

    const framework::HoldSaves together;
    // Who was settled before gets mail even without a place. With an empty day it takes a rank
    // above 0. A day that is there but can't be read gives no mail.
    if (settled || (previousRank > 0 && reward.goldCupGetDay.empty())) // before, he has known of no contest
        MailTriggerHelper::OnRankSettled(previousRank);
    // Noted whether or not a mail went out, so each reset is handled once.
    reward.goldCupGetDay = day;
    Store().SaveGoldCupReward(reward);
}

int RankingManager::GetGoldCupRewardNum(int rank)
{
    return MailTemplateManager::GetGoldCupDiamond(rank);
}

// Weeks begin on Sunday, 00:00 UTC. 1970 began on a Thursday.
std::optional<std::string> RankingManager::CalculateGetRewardTime()
{
    // The four days make the remainder 0 on Sundays. Wednesday noon gives 3.5 days into the week,
    // which leaves 3.5. At exactly 0 there is no text, rather than a full seven days.
    const double inWeek = std::fmod(Clock::UtcNow() + 4 * Clock::Day, 7 * Clock::Day);
    return inWeek == 0 ? std::nullopt : SeasonManager::FormatTimeDifference(7 * Clock::Day - inWeek);
}

} // namespace Corvane
