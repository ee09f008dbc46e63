// Daily records, seasons, offers, the account and its mail.

#include "state/CurrencyManager.h"

#include "core/GameEntry.h"
#include "engine/base/Clock.h"
#include "engine/base/Dates.h"
#include "engine/base/Log.h"

#include <fmt/format.h>
#include <random>

namespace Corvane
{

using engine::Clock;
using engine::Dates;

namespace
{

constexpr double RenameDays = 7;

// Formats the device's local time. Where UTC is wanted, the methods below call Clock::UtcNow
// themselves.
std::string Now(const char* form)
{
    return Dates::Format(Clock::LocalNow(), form);
}

// A random UUID of version 4.
std::string NewUuid()
{
    std::random_device random;
    uint32_t words[4] = {random(), random(), random(), random()};
    // The third group has to begin with 4, the version, and the fourth with the bits 10, the
    // variant, which leaves 8, 9, a or b as its first digit. The other bits remain random.
    words[1] = (words[1] & 0xffff0fff) | 0x4000;
    words[2] = (words[2] & 0x3fffffff) | 0x80000000;
    // Four words of 32 bits fill groups of 8, 4, 4, 4 and 12 digits: the middle two are cut into
    // halves, and the last group joins half of words[2] with words[3].
    return fmt::format("{:08x}-{:04x}-{:04x}-{:04x}-{:04x}{:08x}", words[0], words[1] >> 16, words[1] & 0xffff,
                       words[2] >> 16, words[2] & 0xffff, words[3]);
}

} // namespace

// --- every day ------------------------------------------------------------------------------------------------------

void CurrencyManager::SaveDailyTasks(const std::vector<DailyTask>& tasks, bool syncNow)
{
    dailyTasks = tasks;
    Save(Saved::DailyTasks, dailyTasks, syncNow);
}

void CurrencyManager::CleanDailyTasks()
{
    // Removes the stored entry; the list in dailyTasks is left as it is.
    GameEntry::Setting->RemoveSetting(Saved::DailyTasks.key);
}

std::string CurrencyManager::GetTodayDateStringForDailyTask()
{
    return Now(Dates::Day);
}

void CurrencyManager::SaveDailyTaskRefeshTime()
{
    // The day is written once: further calls on the same date find it there and save nothing.
    const std::string today = GetTodayDateStringForDailyTask();
    if (GetDailyTaskRefreshTime() != today)
        Save(Saved::DailyTaskRefreshTime, dailyTaskRefreshTime = today);
}

void CurrencyManager::RestoreDailyTaskRefeshTime(const std::string& day)
{
    Save(Saved::DailyTaskRefreshTime, dailyTaskRefreshTime = day, Local);
}

void CurrencyManager::SaveDailyBonus7Days(const DailyBonusDays& days, bool syncNow)
{
    dailyBouns7DaysSign = days;
    Save(Saved::DailyBonus7Days, dailyBouns7DaysSign, syncNow);
}

void CurrencyManager::SaveDailyBonus30Days(const DailyBonusDays& days, bool syncNow)
{
    dailyBouns30DaysSign = days;
    Save(Saved::DailyBonus30Days, dailyBouns30DaysSign, syncNow);
}

void CurrencyManager::SaveWheelSpinTodayRecord(const WheelSpinTodayRecord& record, bool syncNow)
{
    wheelSpinTodayRecord = record;
    Save(Saved::WheelSpinToday, wheelSpinTodayRecord, syncNow);
}

void CurrencyManager::SaveQuestDailys(const std::vector<QuestDO>& quests, bool isWeekly, bool syncNow)
{
    Save(Quests(isWeekly).quests, quests, syncNow);
}

void CurrencyManager::SaveQuestDailyBoxs(const std::vector<QuestDO>& boxes, bool isWeekly, bool syncNow)
{
    Save(Quests(isWeekly).boxes, boxes, syncNow);
}

// --- seasons and offers ---------------------------------------------------------------------------------------------

void CurrencyManager::SaveSeasonStartTime()
{
    // The first start stands. Later calls find the entry and leave it, so the season's beginning
    // does not move.
    if (!GameEntry::Setting->HasSetting(Saved::SeasonStartTime.key))
        Save(Saved::SeasonStartTime, Now(Dates::Minute));
}

void CurrencyManager::ResetSeasonBO(int level)
{
    // Each level has a key of its own, so the rewards of the other levels stay.
    GameEntry::Setting->RemoveSetting(KeyOf(Saved::SeasonRewardOf.key, level));
}

void CurrencyManager::ResetSeasonQuestBO(int id)
{
    GameEntry::Setting->RemoveSetting(KeyOf(Saved::SeasonQuestOf.key, id));
}

void CurrencyManager::SaveSeasonInfoBO(const SeasonInfoBO& info)
{
    // The cycles are read, changed and written back as a whole, keyed by their index as text.
    // Saving a cycle again replaces its entry and keeps the others.
    auto cycles = GetSeasonInfoBOs();
    cycles[std::to_string(info.sessonCycleIndex)] = info;
    Save(Saved::SeasonInfo, cycles);
}

void CurrencyManager::SaveStarterPackTodayOpen()
{
    Save(Saved::StarterPackTodayOpen, Now(Dates::PlainDay));
}

void CurrencyManager::SaveBuyCoinTodayOpen()
{
    Save(Saved::BuyCoinTodayOpen, Now(Dates::PlainDay));
}

void CurrencyManager::SaveStarterPackBuyInfo()
{
    // Keeps the moment of the first call; an entry that is already there is not overwritten.
    if (GetStarterPackBuyInfo().empty())
        Save(Saved::StarterPackBuy, Now(Dates::Second));
}

void CurrencyManager::RestoreBuildingPackBox(const std::string& key, const BuildingPackBoxDO& record)
{
    SaveRecord(key, RecordText<BuildingPackBoxDO>::Write(record), false, true);
}

// --- identity and account -------------------------------------------------------------------------------------------

void CurrencyManager::SaveFirebaseLoginUserId(const std::string& id)
{
    Save(Saved::FirebaseUserId, id);
    OnFirebaseUserIdSet.Raise();
}

void CurrencyManager::SaveSyncDataTime()
{
    Save(Saved::SyncDataTime, Now(Dates::Minute));
}

void CurrencyManager::ResetSyncDataTime()
{
    GameEntry::Setting->RemoveSetting(Saved::SyncDataTime.key);
    GameEntry::Setting->Save();
}

// The id is made on the first request and saved, so later calls return the same one. That is why a
// getter writes here and is not const.
std::string CurrencyManager::GetRUuid()
{
    if (LoadText(Saved::RUuid.key).empty())
        SaveRUuid(NewUuid());
    return Load(Saved::RUuid);
}

void CurrencyManager::SaveLoginRewardClaimed()
{
    // The claim is stored before it is pushed and announced, so a listener that reads it back
    // finds it set.
    Save(Saved::LoginRewardClaimed, true);
    Sync2Firebase(Saved::PushedLoginRewardClaimed, true);
    OnLoginRewardClaimed.Raise();
}

void CurrencyManager::SaveGiftRedemptionCode(const std::string& code)
{
    std::vector<std::string> codes = GetGiftRedemptionList();
    // A code that is already listed ends the call without a save, so repeated redemptions do not
    // lengthen the list.
    if (std::ranges::find(codes, code) != codes.end())
        return;
    codes.push_back(code);
    Save(Saved::GiftRedemption, codes);
}

std::string CurrencyManager::GetPlayerName() const
{
    return GameEntry::Setting->GetString(Saved::PlayerName.key, "King");
}

bool CurrencyManager::CanModifyPlayerName() const
{
    // A date that is empty or cannot be read counts as never renamed, so the first name can be
    // chosen at once.
    const auto last = Dates::Parse(GetPlayerNameModifiedTime(), Dates::Invariant);
    if (!last)
        return true;
    // The difference is in seconds, and 86400 of them make a day. After 6.9 days the answer is no,
    // from 7.0 on it is yes. A clock set back behind the last renaming gives a negative number and
    // so a no.
    const double days = (Clock::LocalNow() - *last) / 86400;
    engine::Log::Debug("Renamed {0}, now {1}: {2:.1f} days", GetPlayerNameModifiedTime(), Now(Dates::Invariant), days);
    return days >= RenameDays;
}

void CurrencyManager::SavePlayerName(const std::string& name)
{
    // A name that comes too early is dropped without a word to the caller; ask CanModifyPlayerName
    // first to tell the player.
    if (!CanModifyPlayerName())
        return;
    // Name and time belong together: a name stored without its time would leave the waiting period
    // unstarted. The time has to keep the form that CanModifyPlayerName parses.
    const framework::HoldSaves together;
    Save(Saved::PlayerName, name);
    Save(Saved::PlayerNameModifiedTime, Now(Dates::Invariant));
}

double CurrencyManager::GetAccountPopLastTime() const
{
    // No readable time gives 0, the start of the epoch, so the last popup seems long past.
    return Dates::ParseIso(Load(Saved::AccountPopLastTime)).value_or(0);
}

void CurrencyManager::SaveAccountPopLastTime()
{
    // The battle count runs from the last popup, so it goes back to 0 under the same hold as the
    // new time.
    const framework::HoldSaves together;
    Save(Saved::AccountPopLastTime, Dates::FormatIso(Clock::UtcNow()));
    Save(Saved::AccountPopBattleCount, 0);
}

void CurrencyManager::SaveNetworkCheckLastTime()
{
    // Stored in UTC, unlike the time of renaming, so whoever reads it has to compare it with UTC.
    Save(Saved::NetworkNotice, Dates::Format(Clock::UtcNow(), Dates::Invariant));
}

} // namespace Corvane
