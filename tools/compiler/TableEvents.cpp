// Seasons, rankings, the holiday and mail.

#include "compiler/TableSet.h"
#include "events/seasons/SeasonQuestType.h"

#include <ctime>
#include <iomanip>
#include <set>
#include <sstream>

namespace content
{

using namespace Corvane;

namespace
{

void CheckSeason(const TableSet& t)
{
    // ExpectOneOf looks for a word between spaces, so the list must keep single spaces, also where
    // the literal is broken: without the one after Skill3 the two halves would join to
    // "Skill3Skill4".
    static constexpr std::string_view granted =
        "Diamond Coin BlueBottle RedBottle Key Card101 Card151 Card201 Card202 Card301 Card401 Skill1 Skill2 Skill3 "
        "Skill4 Skill5 Skill6 Skill7 Skill8";
    // Both ends belong to the run, so there are 31 rows, and level 0 is one of them.
    t.ExpectOnlyRows<DRSeasonReward>({{0, 30}});
    for (const DRSeasonReward& level : t.Rows<DRSeasonReward>()) {
        t.ExpectOneOf(level, "FreeRewardType", level.FreeRewardType, granted);
        t.ExpectOneOf(level, "PayRewardType", level.PayRewardType, granted);
        t.Expect(level.FreeRewardNum > 0 && level.PayRewardNum > 0, level, "a reward is at least 1");
        t.Expect(level.LevelUpNum > 0 || level.Id == 0, level, "LevelUpNum: a level costs something");
    }

    std::map<int, int> quests; // by reward
    for (const DRSeasonQuest& quest : t.Rows<DRSeasonQuest>()) {
        // The lookup here ignores case, but the ExpectMemberOf below does not, so a name in the
        // wrong case is counted and still complained about.
        const auto type = engine::EnumNames::FindAnyCase<SeasonQuestType>(quest.Type);
        // The condition adds 0 or 1. Unknown types and those of the story leave the count as it
        // is.
        quests[quest.RewardNum] += type && !IsOfStory(*type);
        t.ExpectMemberOf<SeasonQuestType>(quest, "Type", quest.Type);
        t.ExpectFilledText(quest, "Name", quest.Name);
        int least = 0, most = 0;
        char separator = 0;
        // "3;7" reads as 3, the separator and 7. A single number or a word makes the stream fail,
        // which is asked before the values are trusted.
        const bool reads = static_cast<bool>(std::istringstream(quest.ValueRange) >> least >> separator >> most);
        t.Expect(reads && separator == ';' && least >= 1 && most >= least, quest, "ValueRange: '{}' is no \"min;max\"",
                 quest.ValueRange);
        t.Expect(quest.Type != "battleOnDays" || most <= 5, quest, "ValueRange: a week has five days left at most");
    }
    // A reward that no quest has counts as 0. The minimum is therefore 11 + 7 + 7 = 25 quests
    // outside the story.
    for (const auto& [reward, count] : {std::pair(30, 11), {50, 7}, {70, 7}})
        t.Expect(quests[reward] >= count, t.Rows<DRSeasonQuest>().back(),
                 "{} quests for everybody give {} season bottles; the draw needs {}", quests[reward], reward, count);
}

// Each bracket is compared only with the row before it, which is enough to prove the order of the
// whole table.
void CheckRankings(const TableSet& t)
{
    const DRRankings* before = nullptr;
    for (const DRRankings& bracket : t.Rows<DRRankings>()) {
        t.ExpectOneOf(bracket, "RewardType", bracket.RewardType, "king goldCup");
        const bool follows = before && before->RewardType == bracket.RewardType;
        // Within one type the range must rise, so equal ranges fail. Where the type changes, the
        // row before must be of the king, which rules out a way back from goldCup. The first row
        // has nothing before it and passes.
        t.Expect(follows ? bracket.RewardRange > before->RewardRange : !before || before->RewardType == "king", bracket,
                 "first come all brackets of the king, then those of the gold cup, each from the best rank down");
        before = &bracket;
    }
}

void CheckHoliday(const TableSet& t)
{
    t.ExpectOnlyRows<DRActivityConfig>({{1, 1}});
    for (const DRActivityConfig& holiday : t.Rows<DRActivityConfig>()) {
        // The zeros matter: no month has a day 0, so a text that can not be read as far as its day
        // is recognised by tm_mday being 0.
        std::tm start{}, end{};
        std::istringstream(holiday.StartTime) >> std::get_time(&start, "%Y-%m-%d %H:%M:%S");
        std::istringstream(holiday.EndTime) >> std::get_time(&end, "%Y-%m-%d %H:%M:%S");
        // Both times are taken as local ones, so the offset of the zone drops out of the
        // difference. The result has fractions: 36 hours are 1.5 days.
        const double days = std::difftime(std::mktime(&end), std::mktime(&start)) / (24 * 3600);
        t.Expect(start.tm_mday && end.tm_mday && days > 0 && days < 180, holiday,
                 "StartTime and EndTime read yyyy-MM-dd HH:mm:ss, one after the other and within half a year");
    }
    t.ExpectOnlyRows<DRActivityDifficultyConfig>({{1, 3}});
    for (const DRActivityDifficultyConfig& difficulty : t.Rows<DRActivityDifficultyConfig>()) {
        t.ExpectRowOf<DRActivityConfig>(difficulty, "ActivityId", difficulty.ActivityId);
        t.ExpectText(difficulty, "Name", difficulty.Name);
        t.Expect(difficulty.MinBells <= difficulty.MaxBells, difficulty, "MinBells is above MaxBells");
    }

    // The pool is read before the boxes, because a box can be called empty only after all rewards
    // have been seen.
    std::set<int> filled;
    for (const DRActivityRewardPoolConfig& reward : t.Rows<DRActivityRewardPoolConfig>()) {
        filled.insert(reward.GiftBoxId);
        t.ExpectRowOf<DRActivityGiftBoxConfig>(reward, "GiftBoxId", reward.GiftBoxId);
        // RewardId 1 to 12 needs no row elsewhere; any other number must be the id of a piece of
        // equipment.
        if (reward.RewardId < 1 || reward.RewardId > 12)
            t.ExpectRowOf<DRHeroEquipmentInfo>(reward, "RewardId", reward.RewardId);
        t.Expect(reward.Amount > 0 && reward.Weight > 0, reward, "Amount and Weight are at least 1");
    }
    t.Expect(t.Rows<DRActivityGiftBoxConfig>().size() <= 3, t.Rows<DRActivityGiftBoxConfig>().back(),
             "the screen has room for three boxes");
    for (const DRActivityGiftBoxConfig& box : t.Rows<DRActivityGiftBoxConfig>()) {
        t.ExpectRowOf<DRActivityConfig>(box, "ActivityId", box.ActivityId);
        t.ExpectText(box, "Name", box.Name);
        t.Expect(filled.contains(box.Id), box, "the box is empty: ActivityRewardPoolConfig has no row for it");
    }
}

void CheckMail(const TableSet& t)
{
    std::set<std::string> kinds;
    for (const DRMailTemplate& mail : t.Rows<DRMailTemplate>()) {
        t.ExpectOneOf(mail, "MailType", mail.MailType, "firstLogin rankings activityStart activityRankReward");
        kinds.insert(mail.MailType);
    }
    // Both counts are needed: with four rows and four different kinds, none can be there twice. An
    // unknown kind also enters the set, but ExpectOneOf has complained about it by then.
    t.Expect(kinds.size() == 4 && t.Rows<DRMailTemplate>().size() == 4, t.Rows<DRMailTemplate>().back(),
             "there is one row for each kind of mail");
}

} // namespace

void CheckEvents(const TableSet& t)
{
    CheckSeason(t);
    CheckRankings(t);
    CheckHoliday(t);
    CheckMail(t);
}

} // namespace content
