// The leaderboard and the weekly contest among the entries of the main screen. With each reply the server also tells
// its time, without which the daily entries stay shut.

#include "shell/MainMenu.h"

#include "core/screens/UIExtension.h"
#include "daily/DailyRefreshManager.h"
#include "engine/platform/Reachability.h"
#include "engine/scene/Fields.h"
#include "guides/DailyGuideManager.h"
#include "rewards/Counters.h"
#include "state/CurrencyManager.h"
#include "state/NetworkManager.h"
#include "state/ValidateManager.h"

namespace Corvane
{
namespace
{

// Tests as false until there is a reply, so callers check it before they read through it.
const auto& LastReply()
{
    return RankingsAPIClient::GetAPIClient().Last();
}

} // namespace

void MainMenu::DescribeRankings(engine::Fields& f)
{
    f("rangkings", rangkings);
    f("rangkingsText", rangkingsText);
    f("rangkingsTime", rangkingsTime);
    f("activityRankingsButton", activityRankingsButton);
    f("OpenRankings", &MainMenu::OpenRankings);
    f("OpenActivityRankings", &MainMenu::OpenActivityRankings);
}

void MainMenu::FollowRankings()
{
    const auto submit = [] { RankingManager::SubmitCurrentUserData(false, false); };
    m_Events += CurrencyManager::OnFirebaseUserIdSet.Subscribe(submit);
    m_Events += CurrencyManager::OnKingLevelUp.Subscribe([submit](int) { submit(); });
    // The second flag is true for a change of the cups alone; the other submits here pass false
    // for both.
    m_Events += CurrencyManager::OnGoldenCupNumUpdate.Subscribe(
        [] { RankingManager::SubmitCurrentUserData(false, true); });
    m_Events += RankingManager::OnGetUserDataReady.Subscribe(this, &MainMenu::OnRankingsServerDataReady);
    m_Events += DailyGuideManager::OnRankingOpen.Subscribe(this, &MainMenu::OpenRankings);
    for (auto* news : {&ValidateManager::OnTimeTold, &DailyRefreshManager::OnDayRefreshed})
        m_Events += news->Subscribe(this, &MainMenu::RefreshDaily);
}

void MainMenu::RefreshRankings()
{
    const bool isOpen = CurrencyManager::Instance().IsRankingOpen();
    rangkings->SetActive(isOpen);
    activityRankingsButton->SetActive(isOpen);
    Counters::Set(Counter::Trophies, isOpen ? rangkings.Get() : nullptr);
    // A refresh can come while the loop still runs, so the old one has to end first, or several
    // would question the server side by side.
    StopRoutine(m_Server);
    m_Server = StartRoutine(FollowServer());
}

// A server that was silent may answer now, the week of the rankings may have turned, and the device's clock may have
// been put right.
engine::Routine MainMenu::FollowServer()
{
    // A round takes 60 seconds: the question at 0, ShowImage at 10, and after the remaining 50
    // RefreshDaily, followed at once by the next question. ForAnswer has to stay below
    // BetweenQuestions, as their difference is waited for.
    constexpr double ForAnswer = 10, BetweenQuestions = 60;
    while (true) {
        ShowRewardTime();
        AskServer();
        co_await engine::Seconds(ForAnswer);
        if (NetworkManager* network = NetworkManager::Instance())
            network->ShowImage();
        co_await engine::Seconds(BetweenQuestions - ForAnswer);
        RefreshDaily();
    }
}

void MainMenu::AskServer()
{
    if (!engine::Reachability::IsReachable())
        return;
    // One request a round at most: a submit that is due goes first, and the token is asked for
    // only while the time is not validated. Both callbacks are empty, as nothing here uses what
    // they are given.
    if (RankingManager::IsDue())
        RankingManager::SubmitCurrentUserData(false, false);
    else if (!ValidateManager::IsTimeValidated())
        RankingsAPIClient::GetAPIClient().RequestToken(
            CurrencyManager::Instance().GetRUuid(), [](const std::string&) {}, [](const std::string&) {});
}

void MainMenu::ShowRewardTime()
{
    // Without a reply the label says that it is loading and the time stays empty; it is empty too
    // when no reward time can be calculated.
    rangkingsText->SetKey(LastReply() ? "Leaderboard" : "Loading...");
    rangkingsTime->SetContent(LastReply() ? RankingManager::CalculateGetRewardTime().value_or("") : "");
}

void MainMenu::RefreshDaily()
{
    if (!IsActiveAndEnabled())
        return; // comes back with a refresh
    RefreshQuestInfo();
    // Comes by again with every round, yet a visit counts once, since CountVisit clears
    // m_IsVisitNew when it tells the deed.
    CountVisit();
    RefreshIdle();
    RefreshWheelSpin();
    RefreshDailyBonus();
}

void MainMenu::OnRankingsServerDataReady(const RankingManager::Response& response)
{
    constexpr double BeforeReward = 0.8;
    if (!IsActiveAndEnabled())
        return; // the next one counts as much
    ShowRewardTime();
    // Replies can come close together; stopping the celebration that still waits keeps them from
    // opening its form twice.
    StopRoutine(m_Celebration);
    m_Celebration = StartRoutine(CelebrateRank());
    // The two values are copied into the callback, because response is only a reference and the
    // form opens 0.8 seconds later.
    if (!response.isLoop)
        CallAfter(BeforeReward, [reset = response.goldCupReset.lastReset, rank = response.userRankLast.goldCupRank] {
            RankingManager::OpenRewardForm(reset, rank);
        });
}

engine::Routine MainMenu::CelebrateRank()
{
    const IsFree isFree{Object().FindDeep("StartBtn")};
    co_await engine::Until(isFree);
    RankingManager::OpenRankingsGoldCupLevelUpForm();
}

void MainMenu::OpenRankings()
{
    if (DailyGuideManager::HasRankingGuide())
        DailyGuideManager::ResetDailyGuide();
    if (RankingManager::IsBlacklisted())
        return;
    // Without a reply but with a connection this only asks for one; the list opens on a call after
    // it has come.
    if (LastReply())
        UIExtension::OpenUIForm(UIFormId::RankingsForm, *LastReply());
    else if (engine::Reachability::IsReachable())
        RankingManager::SubmitCurrentUserData(false, false);
    else
        UIExtension::OpenUIForm(UIFormId::NetworkNoticeForm, 1);
}

void MainMenu::OpenActivityRankings()
{
    UIExtension::OpenUIForm(UIFormId::ActivityRankingsForm);
}

} // namespace Corvane
