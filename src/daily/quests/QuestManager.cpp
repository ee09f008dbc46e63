/*
 * Counts what the player does towards daily and weekly quests, and answers which of them can be
 * claimed. Deeds and income arrive at ProcessQuest, which advances both groups, tells the
 * listeners and refreshes the red point once a quest is finished. Targets and rewards come from
 * the table DRQuest; the saved lists hold only progress and claims, joined to it by id.
 * RefreshQuestByDate empties a group when its day or week is over, so screens call it before they
 * show or pay anything that depends on the date.
 */
#include "daily/quests/QuestManager.h"

#include "badges/RedPointManager.h"
#include "core/reports/SysEventLogger.h"
#include "datatables/DailyTables.h"
#include "engine/base/Clock.h"
#include "engine/base/Dates.h"
#include "engine/base/EnumNames.h"
#include "engine/platform/Reachability.h"
#include "state/CurrencyManager.h"
#include "state/Deeds.h"
#include "state/KeptRecord.h"
#include "state/ValidateManager.h"

#include <algorithm>
#include <cmath>

namespace Corvane
{
namespace
{

using Quests = std::vector<QuestDO>;

// The daily and the weekly quests work alike and differ in this flag, which selects their table
// rows and their place in CurrencyManager. Changes to the list go through quests.Change.
struct Group
{
    explicit Group(bool weekly)
        : isWeekly(weekly),
          quests([weekly] { return CurrencyManager::Instance().GetQuestDailys(weekly); },
                 [weekly](const Quests& changed) { CurrencyManager::Instance().SaveQuestDailys(changed, weekly); })
    {
    }

    const char* Name() const { return isWeekly ? QuestManager::QuestWeeklyGroupName : QuestManager::QuestDailyGroupName; }

    bool isWeekly;
    KeptRecord<Quests> quests;
};

Group s_Daily{false}, s_Weekly{true};

Group& GroupOf(bool isWeekly)
{
    return isWeekly ? s_Weekly : s_Daily;
}

const std::vector<DRQuest>& Rows()
{
    return GameEntry::DataTable->GetDataTable<DRQuest>()->Rows();
}

// Null means that nothing was counted for the quest yet. The pointer leads into the list and
// doesn't outlive a change that adds to or empties it.
const QuestDO* Find(const Quests& quests, int id)
{
    const auto quest = std::ranges::find(quests, id, &QuestDO::id);
    return quest == quests.end() ? nullptr : &*quest;
}

bool IsFinished(const DRQuest& row, const QuestDO* quest) // and waits to be claimed
{
    return quest && !quest->getReward && quest->processNum >= row.TargetNum;
}

QuestInfo InfoOf(const DRQuest& row, const QuestDO* quest)
{
    // Progress is capped for display: a saved 12 with a target of 10 reads 10 of 10.
    return {row.Id, row.Type, quest ? std::min(quest->processNum, row.TargetNum) : 0, row.TargetNum};
}

// Answers whether a quest has just been finished.
bool Advance(Group& group, std::string_view type, int64_t amount)
{
    bool isFinished = false;
    for (const DRQuest& row : Rows()) {
        if (row.Type != type || row.Frequency != group.Name())
            continue;
        const QuestDO* known = Find(group.quests.Get(), row.Id);
        const int old = known ? known->processNum : 0;
        // The step is cut to what is still missing while it is 64 bits wide, so the cast can't
        // overflow. With 7 of 10 done, an amount of 1e18 adds 3 and gives 10.
        const int now = static_cast<int>(std::min<int64_t>(row.TargetNum - old, amount)) + old;
        // Spares a save when a quest that is already full is counted again.
        if (known && now == old)
            continue;
        // The entry is searched for again by id, because push_back may move the list and a new
        // quest had no entry before.
        group.quests.Change([&](Quests& quests) {
            if (!known)
                quests.push_back({.id = row.Id, .questType = std::string(type)});
            std::ranges::find(quests, row.Id, &QuestDO::id)->processNum = now;
        });
        // True only for the step that reaches the target, so later counts don't report the quest
        // as finished again.
        isFinished = isFinished || (old < row.TargetNum && now >= row.TargetNum);
    }
    return isFinished;
}

double StartOfWeek(double time)
{
    // 1 January 1970 was a Thursday; weeks begin on Sundays.
    const double days = std::floor(time / engine::Clock::Day);
    // Adding 4 makes Sunday 0. Day 5, a Tuesday, gives (5 + 4) mod 7 = 2 and so starts its week on
    // day 3, a Sunday.
    return (days - std::fmod(days + 4, 7)) * engine::Clock::Day;
}

// The day of its last turn.
std::optional<double> DayOf(const Group& group)
{
    return engine::Dates::Parse(CurrencyManager::Instance().GetQuestDailyRefreshDate(group.isWeekly),
                                engine::Dates::Day);
}

bool IsOver(const Group& group)
{
    // Without a readable date the group counts as current. The same holds for a date ahead of now,
    // since only an earlier day or week is over.
    const double now = engine::Clock::LocalNow(), day = DayOf(group).value_or(now);
    return group.isWeekly ? StartOfWeek(day) < StartOfWeek(now)
                          : std::floor(day / engine::Clock::Day) < std::floor(now / engine::Clock::Day);
}

void RefreshByDate(Group& group)
{
    CurrencyManager& store = CurrencyManager::Instance();
    const std::string today = engine::Dates::Format(engine::Clock::LocalNow(), engine::Dates::Day);
    const auto last = DayOf(group);
    // With no usable date there is no telling whether a turn was missed, so today is noted and the
    // quests stay as they are.
    if (!last || ValidateManager::IsOfWrongClock(*last))
        return store.SaveQuestDailyRefreshDate(today, group.isWeekly);
    if (!IsOver(group))
        return;

    // Date and lists belong in one save: the new date alone would make the old claims and chests
    // pass for those of the new day.
    const framework::HoldSaves together;
    store.SaveQuestDailyRefreshDate(today, group.isWeekly);
    group.quests.Change([](Quests& quests) { quests.clear(); });
    store.SaveQuestDailyBoxs({}, group.isWeekly);
    RedPointManager::Refresh(RedPointId::Quest);
}

// Each deed feeds one quest type. The name of the type is what ProcessQuest compares with the Type
// column of the table.
constexpr std::pair<Deed, QuestType> Counted[] = {
    {Deed::EnemyBeaten, QuestType::defeat},       {Deed::CoinsCollected, QuestType::collectCoin},
    {Deed::FoodProduced, QuestType::produceFood}, {Deed::SoldierSent, QuestType::produce},
    {Deed::HeroSent, QuestType::battleHero},      {Deed::DungeonWon, QuestType::actWin},
    {Deed::CardsDrawn, QuestType::card},          {Deed::HeroGainWon, QuestType::hero},
    {Deed::HouseReached, QuestType::ageUpgrade},  {Deed::AgeReached, QuestType::civUpgrade},
    {Deed::DayVisited, QuestType::login},         {Deed::EarningsHurried, QuestType::idleQuick},
    {Deed::WheelSpun, QuestType::wheel},          {Deed::FilmSeen, QuestType::ads},
    {Deed::ShopFilmSeen, QuestType::shopAds},     {Deed::OfferTaken, QuestType::pay},
};

const auto s_Done =
    Deeds::CountBy(Counted, [](QuestType type, double amount) { QuestManager::ProcessQuest(type, amount, true); });

// Other income is ignored here. The notify flag is passed on, so a silent gain still counts but
// doesn't raise OnTargetNumUpgradeSuccess.
const auto s_Earned = CurrencyManager::OnEarned.Subscribe([](Income what, double amount, bool notify) {
    if (what == Income::KingExp)
        QuestManager::ProcessQuest(QuestType::kingexp, amount, notify);
});

const Badge s_DailyBadge{RedPointId::Quest_Daily, [] { return QuestManager::GetRedPointStatus4Daily(false); }};
const Badge s_WeeklyBadge{RedPointId::Quest_Weekly, [] { return QuestManager::GetRedPointStatus4Daily(true); }};

} // namespace

// Does nothing until quests are open, so earlier deeds don't count later. Negative amounts count
// as 0 and fractions are cut off. InvokeNow decides about the event alone; the red point follows a
// finished quest either way.
void QuestManager::ProcessQuest(QuestType questType, double getNewTargetNum, bool InvokeNow)
{
    if (!CurrencyManager::Instance().IsQuestOpen())
        return;
    // A single drop can be worth more than any number that quests count to.
    const auto amount = static_cast<int64_t>(std::clamp(getNewTargetNum, 0.0, 1e18));
    const std::string_view type = engine::EnumNames::Of(questType);
    // A single | on purpose: with || a finished daily quest would keep the weekly ones from being
    // advanced.
    const bool isFinished = Advance(s_Daily, type, amount) | Advance(s_Weekly, type, amount);
    if (InvokeNow)
        OnTargetNumUpgradeSuccess.Raise();
    if (isFinished)
        RedPointManager::Refresh(RedPointId::Quest);
}

void QuestManager::RefreshQuestByDate()
{
    // Without a connection or a validated time nothing is turned, and the old lists stay in use
    // until a later call.
    if (!engine::Reachability::IsReachable() || !ValidateManager::IsTimeValidated())
        return;
    RefreshByDate(s_Daily);
    RefreshByDate(s_Weekly);
}

bool QuestManager::IsOfToday()
{
    return !IsOver(s_Daily);
}

double QuestManager::EndOf(bool isWeekly)
{
    const double now = engine::Clock::LocalNow();
    // Both ends are midnights of the local clock. On day 5 the day ends at the start of day 6, and
    // the week, begun on day 3, at the start of day 10.
    return isWeekly ? StartOfWeek(now) + 7 * engine::Clock::Day
                    : (std::floor(now / engine::Clock::Day) + 1) * engine::Clock::Day;
}

bool QuestManager::GetRedPointStatus4Daily(bool isWeekly)
{
    CurrencyManager& store = CurrencyManager::Instance();
    if (!store.IsQuestOpen())
        return true; // news, as soon as there are quests
    if (std::ranges::any_of(GetQuests(isWeekly), &QuestManager::CanBeClaimed, &QuestDO::id))
        return true;

    const int medals = GetMedalNum(isWeekly);
    const std::vector<QuestDO> chests = store.GetQuestDailyBoxs(isWeekly);
    // Chests are numbered from 1 in the order of ChestMedals, and they are saved under that
    // number. Changing the order would tie saved chests to other medal counts.
    for (int chest = 1; const int needed : ChestMedals) {
        const QuestDO* taken = Find(chests, chest++);
        if (medals >= needed && !(taken && taken->getReward))
            return true;
    }
    return false;
}

std::optional<QuestInfo> QuestManager::GetFirstClaimableQuestInfo()
{
    // The order is finished daily, finished weekly, open daily, open weekly, so a quest that can
    // pay goes before one that is still to be done.
    for (const bool onlyUnclaimed : {true, false})
        for (const bool isWeekly : {false, true})
            if (const auto quest = FindClaimableInGroupInfoWithPriority(isWeekly, onlyUnclaimed))
                return quest;
    return {};
}

// With `onlyUnclaimed` one that is finished, else one that isn't claimed yet, started or not.
std::optional<QuestInfo> QuestManager::FindClaimableInGroupInfoWithPriority(bool isWeekly, bool onlyUnclaimed)
{
    const DRQuest* first = nullptr;
    const auto fits = [&](const DRQuest& row) {
        const QuestDO* quest = Find(GetQuests(isWeekly), row.Id);
        return onlyUnclaimed ? IsFinished(row, quest) : !quest || !quest->getReward;
    };
    // The lowest id wins, whatever the order of the rows. The cheap tests stand first, so the
    // saved list is searched only for rows that could still win.
    for (const DRQuest& row : Rows())
        if (row.Frequency == GroupOf(isWeekly).Name() && (!first || row.Id < first->Id) && fits(row))
            first = &row;
    if (!first)
        return {};
    return InfoOf(*first, Find(GetQuests(isWeekly), first->Id));
}

std::vector<QuestInfo> QuestManager::GetNextQuests(bool isWeekly)
{
    std::vector<QuestInfo> next;
    for (const DRQuest& row : Rows()) {
        const QuestDO* quest = Find(GetQuests(isWeekly), row.Id);
        if (row.Frequency != GroupOf(isWeekly).Name() || (quest && quest->getReward))
            continue;
        // One quest is shown per type, the unclaimed one with the smallest target. Of targets 5,
        // 10 and 20 with the first claimed, that is 10, with the progress already made, as Advance
        // counts for all three at once.
        const auto same = std::ranges::find(next, row.Type, &QuestInfo::Type);
        if (same == next.end())
            next.push_back(InfoOf(row, quest));
        else if (row.TargetNum < same->TargetNum)
            *same = InfoOf(row, quest);
    }
    // False sorts before true, so finished quests come first, and within both halves the lower id.
    std::ranges::sort(next, {}, [](const QuestInfo& quest) { return std::pair(!quest.IsFinished(), quest.Id); });
    return next;
}

// Ids of 0 or less stand for no quest and give null without asking the table.
const DRQuest* QuestManager::GetFirstClaimableQuestObject(int questId)
{
    return questId > 0 ? GameEntry::DataTable->GetDataRow<DRQuest>(questId) : nullptr;
}

const std::vector<QuestDO>& QuestManager::GetQuests(bool isWeekly)
{
    return GroupOf(isWeekly).quests.Get();
}

bool QuestManager::CanBeClaimed(int questId)
{
    const DRQuest* row = GetFirstClaimableQuestObject(questId);
    // The row's frequency tells which list to search, so callers need only the id.
    return row && IsFinished(*row, Find(GetQuests(row->Frequency == QuestWeeklyGroupName), questId));
}

// Only marks the quest: it neither checks whether it is finished nor pays. QuestDaily::Pay asks
// CanBeClaimed first and credits the reward itself.
void QuestManager::Claim(int questId, bool isWeekly)
{
    GroupOf(isWeekly).quests.Change([questId](Quests& quests) {
        if (!Find(quests, questId))
            quests.push_back({.id = questId});
        std::ranges::find(quests, questId, &QuestDO::id)->getReward = true;
    });
}

int QuestManager::GetMedalNum(bool isWeekly)
{
    // Medals have no counter of their own. They are the sum over claimed quests, so emptying the
    // list at the turn of the day or week also takes them back to 0. A quest that is gone from the
    // table adds nothing.
    int medals = 0;
    for (const QuestDO& quest : GetQuests(isWeekly))
        if (const DRQuest* row = quest.getReward ? GetFirstClaimableQuestObject(quest.id) : nullptr)
            medals += row->Medal;
    return medals;
}

void QuestManager::ReportClaim(bool isWeekly)
{
    SysEventLogger::LogEvent({.Function = SysLogEnum::FunctionNameFirst::Quest,
                              .Action = SysLogEnum::ActionType::Claim,
                              .FunctionSecond = isWeekly ? SysLogEnum::FunctionNameSecond::QuestWeekly
                                                         : SysLogEnum::FunctionNameSecond::QuestDaily});
}

} // namespace Corvane
