/*
 * Settles finished weekly contests one by one against a record kept in the settings. Watch drives
 * CheckAndSettle, which picks a week whose key is not in the record and hands it to DoSettle.
 * DoSettle asks ActivityRankingsManager for the board, and its callback goes on to
 * ProcessSettlement once the board proves that the week is over. Only there is the key stored, so
 * a week whose board fails, or comes too early, is asked for again at a later check.
 */
#include "events/rankings/ActivitySettleManager.h"

#include "core/GameEntry.h"
#include "core/utils/JsonMembers.h"
#include "daily/mail/MailTriggerHelper.h"
#include "engine/base/Clock.h"
#include "engine/base/Dates.h"
#include "engine/base/Json.h"
#include "events/rankings/ActivityRankingsManager.h"
#include "framework/settings/SettingComponent.h"
#include "services/GameServer.h"
#include "state/CurrencyManager.h"
#include "state/ValidateManager.h"

#include <algorithm>

namespace Corvane
{

REGISTER_COMPONENT(ActivitySettleManager);

using engine::Clock;
using engine::Dates;
using engine::Json;
using engine::Log;

namespace
{

constexpr double BetweenChecks = 60;
constexpr const char* Key = "ActivitySettleData";

struct ActivitySettleSaveData
{
    // One entry per settled contest: activity id, underscore, week. A week that is not listed
    // counts as open.
    std::vector<std::string> settledKeys;
    std::string firstWeek; // the running one at the first check; empty in saves that were checked before this was kept

    void Members(auto&& member)
    {
        member("settledKeys", settledKeys);
        member("firstWeek", firstWeek);
    }

    // An empty setting and a text that can't be parsed both give an empty record, which
    // CheckAndSettle then treats as a new save.
    static ActivitySettleSaveData Load()
    {
        const std::string text = GameEntry::Setting->GetString(Key);
        try {
            return text.empty() ? ActivitySettleSaveData() : engine::ParseJson(text).get<ActivitySettleSaveData>();
        } catch (const Json::exception& error) {
            Log::Warning("[ActivitySettle] 加载结算记录失败: {0}", error.what());
            return {};
        }
    }
    void Save() const
    {
        GameEntry::Setting->SetString(Key, engine::JsonText(*this));
        GameEntry::Setting->Save();
    }
};

} // namespace

engine::Routine ActivitySettleManager::Watch()
{
    while (true) {
        // The wait comes before the check, so the first look is a minute after the routine starts.
        co_await engine::Seconds(BetweenChecks);
        CheckAndSettle();
    }
}

void ActivitySettleManager::CheckAndSettle()
{
    const CurrencyManager& store = CurrencyManager::Instance();
    // Without mailbox, account or server address nothing is written either: firstWeek is fixed at
    // the first check that gets past this line.
    if (!store.IsMailFirstLoginOpen() || store.GetFirebaseLoginUserId().empty() || services::GameServer::Address().empty())
        return;
    ActivitySettleSaveData data = ActivitySettleSaveData::Load();
    // A save with settled keys but no firstWeek is an older one, not a new one. It must not count
    // as new, or its player would be taken for one who has just begun.
    const bool isNew = data.firstWeek.empty() && data.settledKeys.empty();
    if (isNew || ValidateManager::IsOfWrongClock(Dates::Parse(data.firstWeek, Dates::Day).value_or(0))) {
        data.firstWeek = ActivityRankingsManager::WeekOf(Clock::LocalNow());
        data.Save();
    }
    // The older week goes first, and the newer one is not asked for until the older one's key is
    // in the record.
    for (const int weeksAgo : {2, 1}) {
        const std::string week = ActivityRankingsManager::WeekOf(Clock::LocalNow(), weeksAgo);
        const int activityId = ActivityRankingsManager::GetCurrentActivityId(week);
        const std::string key = std::to_string(activityId) + "_" + week;
        if (std::ranges::find(data.settledKeys, key) == data.settledKeys.end())
            return DoSettle(key, activityId, week); // one at a time: the other has its turn at the next check
    }
}

void ActivitySettleManager::DoSettle(const std::string& key, int activityId, const std::string& week)
{
    Log::Info("[ActivitySettle] 触发结算: activityId={0}, startDate={1}", activityId, week);
    // Captures by value, because the board may arrive after CheckAndSettle has returned and its
    // strings are gone.
    const auto settle = [=](const ActivityRankingsManager::Board& board) {
        // East of Greenwich a week ends up to 14 hours earlier than at the server.
        const auto end = Dates::ParseIso(board.settleTime);
        // The board has to be real, its end readable and past, and our own time validated. If one
        // of these is missing, nothing is recorded.
        if (board.isReal && end && Clock::UtcNow() > *end && ValidateManager::IsTimeValidated())
            ProcessSettlement(key, activityId, week, board.userRank.rank);
    };
    ActivityRankingsManager::RefreshRankings(activityId, week, settle, [](const std::string&) {});
}

void ActivitySettleManager::ProcessSettlement(const std::string& key, int activityId, const std::string& week, int rank)
{
    const std::string theme = ActivityRankingsManager::GetThemeName(activityId);
    {
        const framework::HoldSaves together;
        // Loaded afresh, as the record may have changed between the request and this answer.
        ActivitySettleSaveData data = ActivitySettleSaveData::Load();
        // With a rank the mail always goes out. Without one it needs a week no earlier than
        // firstWeek: if that is week B, an unranked week A before it is recorded without mail. An
        // empty firstWeek sorts before every week, so then both kinds get mail. The comparison is
        // of texts and relies on weeks sorting like dates.
        if (rank > 0 || week >= data.firstWeek) // before, he may not have known that there are contests
            MailTriggerHelper::OnActivityRankSettled(activityId, rank, theme);
        data.settledKeys.push_back(key);
        data.Save();
    }
    Log::Info("[ActivitySettle] 活动{0}({1})结算完成: {2}", activityId, theme,
              rank > 0 ? fmt::format("第{0}名", rank) : "未上榜");
}

} // namespace Corvane
