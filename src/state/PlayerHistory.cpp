/*
 * Keeps the record of what the player has done: battles, daily tasks, quests, seasons, his name
 * and account. Some values have a field as well as a saved entry, and their save methods set both;
 * others are read from the settings each time. Lists of claimed rewards go through Claim, and
 * battles at a stage through CountEnemyBattle. Where an event tells of a change, the entry is
 * saved first and the event raised after it.
 */
#include "state/PlayerHistory.h"

#include "core/GameEntry.h"
#include "engine/base/Clock.h"
#include "engine/base/Dates.h"
#include "engine/base/Guid.h"
#include "engine/base/Log.h"
#include "state/CurrencyManager.h"
#include "state/ValidateManager.h"

#include <algorithm>
#include <fmt/format.h>

namespace Corvane
{

using engine::Clock;
using engine::Dates;

namespace
{

constexpr double RenameDays = 7;

// Battles are counted up to 99 at a stage, in the first chapters.
constexpr int CountedBattles = 99, CountedChapters = 4;

std::string Now(const char* form)
{
    return Dates::Format(Clock::LocalNow(), form);
}

} // namespace

// --- battles fought -------------------------------------------------------------------------------------------------

int PlayerHistory::GetBattleIn() const
{
    engine::Log::Info("battleIn:{0}", battleIn);
    return battleIn;
}

// num goes to the total, while the stage count grows by one: with num 2 the total rises by 2, the
// stage by 1. The event comes last, so listeners find both counts already changed.
void PlayerHistory::AddBattleIn(int num)
{
    const framework::HoldSaves together;
    Add(Saved::BattleIn, battleIn, num);
    CountEnemyBattle(Saved::EnemyBattleInOf);
    CurrencyManager::OnBattleEntered.Raise();
}

void PlayerHistory::AddBattleFail(int num)
{
    const framework::HoldSaves together;
    Add(Saved::BattleFail, battleFail, num);
    CountEnemyBattle(Saved::EnemyBattleFailOf);
    CheckUpgradeGudie();
}

// Who lags behind in the first chapter is shown what he could buy.
void PlayerHistory::CheckUpgradeGudie()
{
    // A building behind in chapter 1 sets the flag; nothing here clears it.
    if (playerChapter == 1 && playerBuilding < enemyBuilding)
        upgradeGuide = true;
}

void PlayerHistory::RestoreBattleIn(int num)
{
    Set(Saved::BattleIn, battleIn, num);
    CountEnemyBattle(Saved::EnemyBattleInOf);
}

void PlayerHistory::CountEnemyBattle(const SavedEntry<int>& entry)
{
    const int stage = GetEnemyBattleNum();
    // The stored number starts at the stage itself, not at 0: at stage 204 the first battle stores
    // 205, and counting stops at 303, which is 99 battles.
    const int value = LoadOf(entry, stage, stage);
    if (enemyChapter <= CountedChapters && value - stage < CountedBattles)
        SaveOf(entry, stage, value + 1);
}

void PlayerHistory::RestoreEnemyBattleIn(int stage, int value)
{
    // Written as given. CountEnemyBattle takes the stage off again, so three battles at stage 204
    // have to come as 207.
    SaveKey(KeyOf(Saved::EnemyBattleInOf.key, stage), value);
}

void PlayerHistory::RestoreEnemyBattleFail(int stage, int value)
{
    SaveKey(KeyOf(Saved::EnemyBattleFailOf.key, stage), value);
}

// --- every day ------------------------------------------------------------------------------------------------------

// Marks the record with that id as claimed; there may be none yet.
template <class T>
void PlayerHistory::Claim(const SavedRecord<std::vector<T>>& entry, int id)
{
    std::vector<T> records = Load(entry);
    auto record = std::ranges::find(records, id, &T::id);
    if (record == records.end()) {
        records.emplace_back().id = id;
        // emplace_back may have moved the records and made the old iterator invalid, so it is
        // taken anew.
        record = records.end() - 1;
    }
    record->getReward = true;
    Save(entry, records);
}

std::vector<DailyTask> PlayerHistory::GetDailyTasks()
{
    return dailyTasks = Load(Saved::DailyTasks);
}

void PlayerHistory::SaveDailyTasks(const std::vector<DailyTask>& tasks)
{
    dailyTasks = tasks;
    Save(Saved::DailyTasks, dailyTasks);
}

void PlayerHistory::CleanDailyTasks()
{
    // Removes the saved list; the field keeps its tasks until GetDailyTasks or SaveDailyTasks is
    // called.
    GameEntry::Setting->RemoveSetting(Saved::DailyTasks.key);
}

std::string PlayerHistory::GetTodayDateStringForDailyTask()
{
    return Now(Dates::Day);
}

void PlayerHistory::SaveDailyTaskRefeshTime()
{
    const std::string today = GetTodayDateStringForDailyTask();
    // One write a day: later calls on the same date change nothing.
    if (GetDailyTaskRefreshTime() != today)
        Save(Saved::DailyTaskRefreshTime, dailyTaskRefreshTime = today);
}

void PlayerHistory::SaveDailyBonus7Days(const DailyBonusDays& days)
{
    dailyBouns7DaysSign = days;
    Save(Saved::DailyBonus7Days, dailyBouns7DaysSign);
}

void PlayerHistory::SaveDailyBonus30Days(const DailyBonusDays& days)
{
    dailyBouns30DaysSign = days;
    Save(Saved::DailyBonus30Days, dailyBouns30DaysSign);
}

void PlayerHistory::SaveWheelSpinTodayRecord(const WheelSpinTodayRecord& record)
{
    wheelSpinTodayRecord = record;
    Save(Saved::WheelSpinToday, wheelSpinTodayRecord);
}

void PlayerHistory::SaveQuestDailys(const std::vector<QuestDO>& quests, bool isWeekly)
{
    Save(Quests(isWeekly).quests, quests);
}

void PlayerHistory::SaveQuestDailyBoxs(const std::vector<QuestDO>& boxes, bool isWeekly)
{
    Save(Quests(isWeekly).boxes, boxes);
}

// --- seasons and offers ---------------------------------------------------------------------------------------------

void PlayerHistory::addOrUpdateQuestDailyBox(int id, bool isWeekly)
{
    Claim(Quests(isWeekly).boxes, id);
}

void PlayerHistory::SaveSeasonStartTime()
{
    // The first start time stays; to set another the entry must be removed first.
    if (GameEntry::Setting->HasSetting(Saved::SeasonStartTime.key))
        return;
    const framework::HoldSaves together;
    Save(Saved::SeasonStartTime, Now(Dates::Minute));
    // The time comes from the device, so it is saved with a mark that it is not yet confirmed.
    Save(Saved::SeasonStartUnconfirmed, true);
}

void PlayerHistory::ResetSeasonBO(int level)
{
    GameEntry::Setting->RemoveSetting(KeyOf(Saved::SeasonRewardOf.key, level));
}

void PlayerHistory::ResetSeasonQuestBO(int id)
{
    GameEntry::Setting->RemoveSetting(KeyOf(Saved::SeasonQuestOf.key, id));
}

void PlayerHistory::SaveSeasonInfoBO(const SeasonInfoBO& info)
{
    // The cycles lie in one map, so it is loaded, one entry is added or replaced, and all is
    // saved; the other cycles stay.
    auto cycles = GetSeasonInfoBOs();
    cycles[std::to_string(info.sessonCycleIndex)] = info;
    Save(Saved::SeasonInfo, cycles);
}

// --- identity and account -------------------------------------------------------------------------------------------

BuildingPackBoxDO PlayerHistory::GetBuildingPackBox(int building, int box) const
{
    return LoadOf(Saved::BuildingPackBoxOf, std::to_string(building) + std::to_string(box));
}

void PlayerHistory::SaveBuildingPackBox(int building, int box, const BuildingPackBoxDO& record)
{
    SaveOf(Saved::BuildingPackBoxOf, std::to_string(building) + std::to_string(box), record);
}

void PlayerHistory::addOrUpdatePayMoreItems(int id)
{
    Claim(Saved::PayMoreItems, id);
}

void PlayerHistory::SaveFirebaseLoginUserId(const std::string& id)
{
    Save(Saved::FirebaseUserId, id);
    CurrencyManager::OnFirebaseUserIdSet.Raise();
}

void PlayerHistory::SaveSyncDataTime()
{
    Save(Saved::SyncDataTime, Now(Dates::Minute));
}

void PlayerHistory::ResetSyncDataTime()
{
    GameEntry::Setting->RemoveSetting(Saved::SyncDataTime.key);
    GameEntry::Setting->RemoveSetting(Saved::CopyIsComplete.key);
    // RemoveSetting above works on the settings directly, so they are saved here at the end, once
    // for both.
    GameEntry::Setting->Save();
}

void PlayerHistory::BeginCopyLine()
{
    Save(Saved::CopyLine, engine::NewGuid());
}

std::string PlayerHistory::GetRUuid()
{
    // Made on first use, then kept: later calls return the same id.
    if (LoadText(Saved::RUuid.key).empty())
        SaveRUuid(engine::NewGuid());
    return Load(Saved::RUuid);
}

void PlayerHistory::SaveLoginRewardClaimed()
{
    Save(Saved::LoginRewardClaimed, true);
    CurrencyManager::OnLoginRewardClaimed.Raise();
}

void PlayerHistory::SaveGiftRedemptionCode(const std::string& code)
{
    std::vector<std::string> codes = GetGiftRedemptionList();
    if (std::ranges::find(codes, code) != codes.end())
        return;
    codes.push_back(code);
    Save(Saved::GiftRedemption, codes);
}

std::string PlayerHistory::GetPlayerName(std::string_view otherwise) const
{
    return GameEntry::Setting->GetString(Saved::PlayerName.key, otherwise);
}

bool PlayerHistory::CanModifyPlayerName() const
{
    const auto last = Dates::Parse(GetPlayerNameModifiedTime(), Dates::Invariant);
    // A missing or unreadable date does not block a rename, nor does one laid to a wrong clock.
    // Otherwise a date from a clock set ahead would give negative days and lock the name.
    if (!last || ValidateManager::IsOfWrongClock(*last))
        return true;
    // Both times are in seconds: 561600 are 6.5 days, too few, and 604800 are 7, enough.
    const double days = (Clock::LocalNow() - *last) / 86400;
    engine::Log::Debug("Renamed {0}, now {1}: {2:.1f} days", GetPlayerNameModifiedTime(), Now(Dates::Invariant), days);
    return days >= RenameDays;
}

void PlayerHistory::SavePlayerName(const std::string& name)
{
    // A refused name is dropped without a word, so callers should ask CanModifyPlayerName first.
    if (!CanModifyPlayerName())
        return;
    const framework::HoldSaves together;
    Save(Saved::PlayerName, name);
    // Starts the next wait. The form must stay the one CanModifyPlayerName parses.
    Save(Saved::PlayerNameModifiedTime, Now(Dates::Invariant));
}

double PlayerHistory::GetAccountPopLastTime() const
{
    return Dates::ParseIso(Load(Saved::AccountPopLastTime)).value_or(0);
}

void PlayerHistory::SaveAccountPopLastTime()
{
    const framework::HoldSaves together;
    Save(Saved::AccountPopLastTime, Dates::FormatIso(Clock::UtcNow()));
    Save(Saved::AccountPopBattleCount, 0);
}

void PlayerHistory::SaveNetworkCheckLastTime()
{
    // UTC here, unlike the name's date, which is local.
    Save(Saved::NetworkNotice, Dates::Format(Clock::UtcNow(), Dates::Invariant));
}

} // namespace Corvane
