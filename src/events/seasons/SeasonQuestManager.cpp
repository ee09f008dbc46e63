/*
 * Draws the season's quests, counts the player's deeds in them and pays out their bottles. A new
 * season calls InitSeasonQuest, which fills the slots from the quest table. Deeds and earned
 * diamonds then reach ProcessQuest through the subscriptions set up in this file, and
 * GetDovelBottleReward turns a finished quest into bottles. All of them work on the one set of
 * records behind Quests(), where the index is the slot. A quest counts nothing until its
 * processStart is set, by the draw for the first group and by GenerateQuestGroups for the others.
 */
#include "events/seasons/SeasonQuestManager.h"

#include "badges/RedPointManager.h"
#include "core/reports/SysEventLogger.h"
#include "datatables/EventTables.h"
#include "engine/base/Clock.h"
#include "engine/base/Dates.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "state/CurrencyManager.h"
#include "state/Deeds.h"
#include "state/KeptRecord.h"
#include "state/SeasonManager.h"
#include "state/ValidateManager.h"

#include <algorithm>
#include <deque>
#include <set>

namespace Corvane
{

// First slot, count and days to wait. The slots must follow on without a gap and add up to
// QuestCount: 8 + 4 + 4 + 4 + 5 = 25. The last group has no day, so the first call of
// GenerateQuestGroups after the draw starts it.
const std::array<SeasonQuestManager::Group, 5> SeasonQuestManager::Groups = {{
    {0, 8, 0},
    {8, 4, SeasonManager::intervalTime1},
    {12, 4, SeasonManager::intervalTime2},
    {16, 4, SeasonManager::intervalTime3},
    {20, 5, 0},
}};

namespace
{

constexpr int Tiers[] = {30, 50, 70}; // bottles; each group has so many of each, and so many that need the second track

struct Mix
{
    int ofTier[3];
    int locked;
};
// One entry for each of the Groups, in the same order. The three tier counts must add up to that
// group's Count, as 4 + 2 + 2 = 8 for the first. In the last group all 5 quests need the second
// track.
constexpr Mix Mixes[] = {{{4, 2, 2}, 2}, {{2, 1, 1}, 1}, {{2, 1, 1}, 1}, {{2, 1, 1}, 1}, {{1, 2, 2}, 5}};

using Quest = KeptRecord<SeasonQuestBO>;

// A battle counts in some of them at every kill, so each is kept and saved by itself.
std::deque<Quest>& Quests()
{
    static std::deque<Quest> quests;
    // Fills the deque on the first call only; later the size already equals QuestCount and the
    // loop does nothing. The slot is captured by value, so each record goes on loading its own
    // quest.
    for (int slot = static_cast<int>(quests.size()); slot < SeasonQuestManager::QuestCount; ++slot)
        quests.emplace_back([slot] { return CurrencyManager::Instance().GetSeasonQuestBO(slot); },
                            [](const SeasonQuestBO& quest) { CurrencyManager::Instance().SaveSeasonQuestBO(quest); });
    return quests;
}

// None for a record that was damaged or never written. The log hears of it once.
std::optional<SeasonQuestType> TypeOf(const SeasonQuestBO& quest)
{
    // Kept between calls, so that a bad type is logged once and not at each deed that is counted.
    static std::set<std::string> reported;
    const auto type = engine::EnumNames::FindAnyCase<SeasonQuestType>(quest.type);
    if (!type && reported.insert(quest.type).second)
        engine::Log::Warning("Invalid task type: {0}", quest.type);
    return type;
}

// One deed may feed several types: a beaten house counts for battles and for battleOnDays.
// Diamonds are not in the list, as they come from OnEarned below.
constexpr std::pair<Deed, SeasonQuestType> Counted[] = {
    {Deed::EnemyBeaten, SeasonQuestType::enemies},     {Deed::WaveOutlived, SeasonQuestType::waves},
    {Deed::HouseBeaten, SeasonQuestType::battles},     {Deed::HouseBeaten, SeasonQuestType::battleOnDays},
    {Deed::SkillUsed, SeasonQuestType::useSkills},     {Deed::CardsDrawn, SeasonQuestType::drawCards},
    {Deed::CardRaised, SeasonQuestType::upCards},      {Deed::SkillsDrawn, SeasonQuestType::drawSkills},
    {Deed::SkillRaised, SeasonQuestType::upSkills},    {Deed::SoldierUnlocked, SeasonQuestType::unlockUnits},
    {Deed::HouseReached, SeasonQuestType::evolveAges}, {Deed::AgeReached, SeasonQuestType::travelTimeline},
    {Deed::TaskClaimed, SeasonQuestType::dailyTask},
};

const auto s_Done = Deeds::CountBy(Counted, [](SeasonQuestType type, double amount) {
    SeasonQuestManager::ProcessQuest(type, static_cast<int>(amount));
});

const auto s_NewQuests = SeasonManager::OnNewSeason.Subscribe(&SeasonQuestManager::InitSeasonQuest);

const auto s_Earned = CurrencyManager::OnEarned.Subscribe([](Income what, double amount, bool) {
    if (what == Income::Diamonds)
        SeasonQuestManager::ProcessQuest(SeasonQuestType::diamonds, static_cast<int>(amount));
});

const Badge s_QuestBadge{RedPointId::Season_Quest, &SeasonQuestManager::GetRedPointStatus4SeasonQuest};

} // namespace

// --- the draw -------------------------------------------------------------------------------------------------------

void SeasonQuestManager::InitSeasonQuest()
{
    // One pool of table rows for each tier. Rows with a reward outside Tiers are left out, and so
    // are the story quests once there is no next chapter, since they could not be finished.
    std::array<Rows, std::size(Tiers)> tiers;
    const bool goesOn = CurrencyManager::Instance().HasNextChapter();
    for (const DRSeasonQuest& row : GameEntry::DataTable->GetDataTable<DRSeasonQuest>()->Rows()) {
        const auto* tier = std::ranges::find(Tiers, row.RewardNum);
        const auto type = engine::EnumNames::FindAnyCase<SeasonQuestType>(row.Type);
        if (tier != std::end(Tiers) && (goesOn || !type || !IsOfStory(*type)))
            tiers[tier - Tiers].push_back(&row);
    }

    const framework::HoldSaves together;
    // The pools are shared by all groups and a drawn row leaves its pool, so no table row comes
    // twice in a season.
    for (size_t group = 0; group < Groups.size(); ++group) {
        Rows drawn;
        for (size_t tier = 0; tier < tiers.size(); ++tier)
            std::ranges::copy(GetRandomQuests(tiers[tier], Mixes[group].ofTier[tier]), std::back_inserter(drawn));

        std::vector<int> places; // a random order, of which the first ones need the second track
        // Each place goes in at a random position among those before it. Four places may end as 2,
        // 0, 3, 1; with one locked quest, place 2 gets the lock. This spreads the locks over the
        // tiers, which stand in order in drawn.
        for (int place = 0; place < Groups[group].Count; ++place)
            places.insert(places.begin() + engine::Random::Range(0, place), place);
        const auto isLocked = [&](int place) {
            return std::ranges::find(places, place) - places.begin() < Mixes[group].locked;
        };
        for (int place = 0; place < static_cast<int>(drawn.size()); ++place) {
            const int slot = Groups[group].FirstSlot + place;
            const DRSeasonQuest& row = *drawn[place];
            // The whole record is replaced, so the fields not named here, such as processNum and
            // getReward, go back to their defaults and nothing of the old quest remains.
            Quests()[slot].Change([&](SeasonQuestBO& quest) {
                quest = {.id = row.Id,
                         .indexId = slot,
                         .type = row.Type,
                         .name = row.Name,
                         .payLock = isLocked(place),
                         .rewardNum = row.RewardNum,
                         .totalNum = GetRandomValueFromRange(row.ValueRange),
                         .processStart = group == 0};
            });
        }
    }
}

SeasonQuestManager::Rows SeasonQuestManager::GetRandomQuests(Rows& from, int count)
{
    Rows drawn;
    // Ends early when the pool runs dry, so the result may be shorter than count.
    for (; count > 0 && !from.empty(); --count) {
        const auto next = from.begin() + engine::Random::Range(0, static_cast<int>(from.size()) - 1);
        drawn.push_back(*next);
        from.erase(next);
    }
    return drawn;
}

int SeasonQuestManager::GetRandomValueFromRange(const std::string& range)
{
    // For "10;20" the first stoi stops at the semicolon and gives 10, the second reads 20. Without
    // a semicolon find gives npos, npos + 1 wraps to 0, and the same number serves as both ends.
    // Text that does not begin with a number makes stoi throw.
    return engine::Random::Range(std::stoi(range), std::stoi(range.substr(range.find(';') + 1)));
}

// --- progress and reward --------------------------------------------------------------------------------------------

void SeasonQuestManager::ProcessQuest(SeasonQuestType type, int amount)
{
    if (!SeasonManager::SeasonOpen())
        return;
    const framework::HoldSaves together;
    bool hasCounted = false;
    for (Quest& record : Quests()) {
        const SeasonQuestBO& quest = record.Get();
        // A full quest is passed over even before it is claimed, so its completion below is logged
        // once.
        if (!quest.processStart || quest.processNum >= quest.totalNum || TypeOf(quest) != type)
            continue;
        std::string today;
        // Such a quest moves at most once a day: the date of its last count is kept, and until
        // that day is over further battles are skipped. For the other types the date stays empty.
        if (type == SeasonQuestType::battleOnDays) {
            if (!ValidateManager::IsDayOver(quest.lastfreshDate, engine::Dates::Day))
                continue;
            today = engine::Dates::Format(engine::Clock::LocalNow(), engine::Dates::Day);
        }
        record.Change([&](SeasonQuestBO& now) {
            // Adds no more than is missing: at 8 of 10 an amount of 5 gives min(2, 5) + 8 = 10.
            // Taking the minimum before the sum also keeps a huge amount from overflowing.
            now.processNum = std::min(now.totalNum - now.processNum, amount) + now.processNum;
            now.lastfreshDate = today;
        });
        hasCounted = true;
        // quest refers to the record itself, so it already shows the new count here.
        if (quest.processNum == quest.totalNum)
            SysEventLogger::LogEvent({.Function = SysLogEnum::FunctionNameFirst::Season,
                                      .Action = SysLogEnum::ActionType::SeasonQuestComplete,
                                      .FunctionSecond = SysLogEnum::FunctionNameSecond::SeasonQuest,
                                      .ActionObject = SysLogEnum::ActionObject::SeasonQuest,
                                      .ActionObjectId = quest.id});
    }
    if (hasCounted)
        RedPointManager::Refresh(RedPointId::Season_Quest);
}

const SeasonQuestBO& SeasonQuestManager::GetQuest(int slot)
{
    // at() throws for a slot outside 0 to 24.
    return Quests().at(slot).Get();
}

void SeasonQuestManager::GenerateQuestGroups()
{
    for (const Group& group : Groups) {
        // A group waits only while it has a day and time is left until then. Groups without a day
        // go straight on.
        if (group.OpensAfter > 0 && SeasonManager::CalculateTimeDifference(group.OpensAfter))
            continue;
        for (int slot = group.FirstSlot; slot < group.FirstSlot + group.Count; ++slot)
            if (!GetQuest(slot).processStart)
                Quests()[slot].Change([](SeasonQuestBO& quest) { quest.processStart = true; });
    }
}

bool SeasonQuestManager::CanClaim(const SeasonQuestBO& quest)
{
    // The lock bars only the claim: a locked quest still counts, and can be claimed as soon as the
    // second track is active.
    return !quest.getReward && quest.processStart && quest.processNum >= quest.totalNum &&
           (!quest.payLock || SeasonManager::GetSeasonActivate());
}

bool SeasonQuestManager::GetDovelBottleReward(int slot)
{
    const SeasonQuestBO& quest = GetQuest(slot);
    if (!CanClaim(quest))
        return false;
    const framework::HoldSaves together;
    // Marked before the bottles are added, so that whatever runs from AddDovelBottles already
    // finds the quest claimed and cannot pay it twice.
    Quests()[slot].Change([](SeasonQuestBO& done) { done.getReward = true; });
    CurrencyManager::Instance().AddDovelBottles(quest.rewardNum);
    SysEventLogger::LogEvent({.Function = SysLogEnum::FunctionNameFirst::Season,
                              .Action = SysLogEnum::ActionType::SeasonQuestClaim,
                              .FunctionSecond = SysLogEnum::FunctionNameSecond::SeasonQuest,
                              .ActionObject = SysLogEnum::ActionObject::SeasonQuest,
                              .ActionObjectId = quest.id,
                              .GainType = SysLogEnum::GainType::DovelBottle,
                              .Quantity = quest.rewardNum,
                              .Source = quest.payLock ? SysLogEnum::ChangeType::Paid : SysLogEnum::ChangeType::Free});
    return true;
}

bool SeasonQuestManager::GetRedPointStatus4SeasonQuest()
{
    // The records are looked at only while a season is open, so quests left from a finished one
    // light no badge.
    return CurrencyManager::Instance().IsSeasonOpen() && SeasonManager::SeasonOpen() &&
           std::ranges::any_of(Quests(), [](Quest& quest) { return CanClaim(quest.Get()); });
}

} // namespace Corvane
