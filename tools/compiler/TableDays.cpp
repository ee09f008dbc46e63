// What comes every day, the shop, the story, and the buff choice of a battle.

#include "battle/buffs/BattleBuffType.h"
#include "compiler/Files.h"
#include "compiler/TableSet.h"
#include "daily/quests/QuestType.h"
#include "guides/DailyGuideEnum.h"
#include "shop/Shop.h"
#include "state/DailyTaskType.h"

#include <array>
#include <bit>
#include <set>

namespace content
{

using namespace Corvane;

namespace
{

// The checks go by a row's position in the sheet, counted from 0, not by its id, so moving a row
// can break them. Like other checks here it takes back() of the rows, so it may only run when the
// table has at least one.
void CheckTasks(const TableSet& t)
{
    const std::vector<DRDailyTask>& tasks = t.Rows<DRDailyTask>();
    t.Expect(tasks.size() == 21, tasks.back(), "{} tasks; the draw counts on 21", tasks.size());
    for (size_t place = 0; place < tasks.size(); ++place) {
        const DRDailyTask& task = tasks[place];
        t.ExpectMemberOf<DailyTaskType>(task, "Type", task.Type);
        t.ExpectOneOf(task, "RewardType", task.RewardType, "Diamond");
        t.Expect(task.TargetNum > 0 && task.RewardNum > 0, task, "TargetNum and RewardNum are at least 1");
        // The text of these types has a place "{0}" for a value, which ExpectFilledText wants in
        // each translation; produceTotal and the other types do without.
        if (task.Type.starts_with("produce") && task.Type != "produceTotal")
            t.ExpectFilledText(task, "Name", task.Name);
        else
            t.ExpectText(task, "Name", task.Name);
        // Places count from 0, so these are the 8th and the 16th row. They split the 21 rows into
        // runs of 8, 8 and 5.
        if (place == 7 || place == 15)
            t.Expect(task.Type == "ads", task, "this place ends the chains, so it is ads");
        if (place >= 16)
            t.Expect(task.Type != "ads" && task.Type != "produce2" && task.Type != "produce3", task,
                     "the first day can not ask for {}", task.Type);
    }
}

// Targets are compared in the order of the rows, separately for each pair of frequency and type,
// so daily and weekly quests of one type do not disturb each other.
void CheckQuests(const TableSet& t)
{
    std::map<std::string, int> medals;
    std::map<std::pair<std::string, std::string>, int> targets;
    for (const DRQuest& quest : t.Rows<DRQuest>()) {
        t.ExpectMemberOf<QuestType>(quest, "Type", quest.Type);
        t.ExpectOneOf(quest, "Frequency", quest.Frequency, "daily weekly");
        t.ExpectFilledText(quest, "Type", quest.Type);
        medals[quest.Frequency] += quest.Medal;
        // A new pair starts at 0, so its first target must be at least 1. Targets 1, 3, 3 fail at
        // the third row, because equal ones do not rise.
        int& target = targets[{quest.Frequency, quest.Type}];
        t.Expect(quest.TargetNum > target, quest, "TargetNum: the targets of one type rise with the id");
        // The reference writes back into the map, and only after the comparison; set earlier, each
        // target would be compared with itself and fail.
        target = quest.TargetNum;
        // Together with the rising targets this leaves room for one login row per frequency, since
        // a second would need a target above 1.
        t.Expect(quest.Type != "login" || quest.TargetNum == 1, quest, "one can log in once");
        t.Expect(quest.Type != "civUpgrade" || quest.Frequency == "weekly", quest, "civUpgrade is weekly only");
    }
    // A frequency without any rows reads as 0 medals here, so it is complained about too.
    for (const char* list : {"daily", "weekly"})
        t.Expect(medals[list] >= 200, t.Rows<DRQuest>().back(),
                 "the {} quests give {} medals; the last chest is at 200", list, medals[list]);
}

// Each day pays exactly the kinds that its cell on the sign-in screen shows.
void CheckSignIn(const TableSet& t)
{
    // Each kind is a bit of its own, so the rewards of a day fit into one number that can be
    // compared or counted.
    enum Kind
    {
        Diamond = 1,
        Coin = 2,
        Skill = 4,
        Key = 8,
        Card = 16,
        AdsCard = 32,
    };
    // Only whether a reward is there counts, not how much of it.
    const auto kindsOf = [](const DRDailyBonus& day) {
        return (day.Diamond ? Diamond : 0) | (day.Coin ? Coin : 0) | (day.Skill ? Skill : 0) | (day.Key ? Key : 0) |
               (day.Card ? Card : 0) | (day.AdsCard ? AdsCard : 0);
    };

    // Pairs of loop and day. A repeated day adds nothing, so the count of 14 below is reached only
    // when 2 loops have 7 different days each.
    std::set<std::pair<int, int>> days;
    int boxesWithCoins = 0, lastBox = 0;
    for (const DRDailyBonus& day : t.Rows<DRDailyBonus>()) {
        t.ExpectRowOrNone<DRCardHero>(day, "Card", day.Card);
        t.ExpectOneOf(day, "SignType", day.SignType, "7days 30days");
        if (day.SignType == "30days") {
            boxesWithCoins += day.Coin != 0;
            // This has two uses: a value other than 0 tells later rows that the boxes have begun,
            // and after the loop it holds the day of the last box row, which must be 30.
            lastBox = day.SignDay;
            // Diamond, Skill and Key give 1 + 4 + 8 = 13, which has three bits set. A fourth kind
            // or a missing one changes that count.
            t.Expect(std::popcount(static_cast<unsigned>(kindsOf(day))) == 3 && !day.Card, day,
                     "a box holds three kinds, never a card");
            t.Expect(day.SignDay > 7 && day.SignDay <= 30, day, "SignDay: boxes stand between day 8 and day 30");
            continue;
        }
        t.Expect(lastBox == 0, day, "the rows of \"7days\" come before those of \"30days\"");
        // SignDay is the index into the array below, so a row outside the range has to leave the
        // loop here.
        if (day.SignDay < 1 || day.SignDay > 7 || day.LoopNum < 0 || day.LoopNum > 1) {
            t.Error(day, "there are days 1 to 7 in the loops 0 and 1");
            continue;
        }
        days.emplace(day.LoopNum, day.SignDay);
        const bool isFirst = day.LoopNum == 0;
        // The loops differ in these two places only: the first shows a card and coins where the
        // second shows diamonds.
        const int card = isFirst ? Card : Diamond, coin = isFirst ? Coin : Diamond;
        // The leading 0 fills index 0, so that SignDay can be used as it is. The plus signs turn
        // the enumerators into int, because the array needs one type for all its elements. Day 7
        // is 8 + 4 + 16 = 28 in loop 0 and 8 + 4 + 1 = 13 in loop 1.
        const std::array shown = {0, +Diamond, +Skill, card, +Key, coin, +AdsCard, Key | Skill | card};
        t.Expect(kindsOf(day) == shown[static_cast<size_t>(day.SignDay)], day,
                 "the screen shows other kinds of rewards for this day");
    }
    const DRDailyBonus& last = t.Rows<DRDailyBonus>().back();
    t.Expect(days.size() == 14, last, "both loops have seven days");
    t.Expect(boxesWithCoins <= 4, last, "{} boxes hold coins; amounts exist for four", boxesWithCoins);
    t.Expect(lastBox == 30, last, "the box of day 30 is missing");
}

// Position, number and kind of reward are tied together: the row at place 0 has to be segment 1,
// and the number then decides between coins and diamonds.
void CheckWheel(const TableSet& t)
{
    const std::vector<DRWheelSpinAward>& segments = t.Rows<DRWheelSpinAward>();
    int chances = 0;
    for (size_t place = 0; place < segments.size(); ++place) {
        const DRWheelSpinAward& segment = segments[place];
        chances += segment.Probability;
        t.Expect(segment.Segment == static_cast<int>(place) + 1 && segment.Type == "free", segment,
                 "the wheel has the segments 1 to 8 in order, all 'free'");
        // This speaks of the segment's number, not of its place: place 0 is segment 1, which is
        // odd.
        const bool odd = place % 2 == 0;
        // Both halves are needed. Segment 1 must have coins and no diamonds, segment 2 diamonds
        // and no coins; a segment with both or neither fails.
        t.Expect((segment.Coin != 0) == odd && (segment.Diamond > 0) != odd, segment,
                 "odd segments give coins, even ones diamonds");
        t.Expect(!segment.Skill && !segment.Key && !segment.Card, segment, "the wheel pays no other kind");
    }
    t.Expect(segments.size() == 8, segments.back(), "{} segments; the wheel has 8", segments.size());
    t.Expect(chances == 100, segments.back(), "Probability: all together are {}, not 100", chances);
    std::set<std::string> kinds;
    for (const DRWheelSpinDailyCount& spins : t.Rows<DRWheelSpinDailyCount>())
        kinds.insert(spins.Type);
    // Comparing whole sets finds a missing kind as well as an unknown one, in whatever order the
    // rows stand.
    t.Expect(kinds == std::set<std::string>{"free", "ads", "pay"}, t.Rows<DRWheelSpinDailyCount>().back(),
             "there is one row for each of free, ads and pay");
}

void CheckShop(const TableSet& t)
{
    // The run starts at 1, so every value of Shop from 1 on needs its row, and a row beyond them
    // is an error.
    t.ExpectOnlyRows<DRShop>(TableSet::RunsOf<Shop, 1>());
    std::set<std::string> products;
    for (const DRShop& offer : t.Rows<DRShop>()) {
        // The test for an empty id comes first, so empty ids never enter the set. The insertion
        // answers false when an earlier row has the same id.
        t.Expect(!offer.ProductId.empty() && products.insert(offer.ProductId).second, offer,
                 "ProductId is empty or stands in another row as well");
        // Comparing the two answers checks both directions: row 3 must have "coinbundle" somewhere
        // in its id, and no other row may. The same holds for row 4 and "merchantbundle".
        for (const auto& [word, row] : {std::pair("coinbundle", 3), {"merchantbundle", 4}})
            t.Expect((offer.ProductId.find(word) != std::string::npos) == (offer.Id == row), offer,
                     "ProductId: \"{}\" belongs to row {} only", word, row);
    }
    for (const DRBuildingPack& pack : t.Rows<DRBuildingPack>())
        for (const auto& [box, kind, amount] : {std::tuple(11, pack.Box11Type, pack.Box11Num),
                                                {12, pack.Box12Type, pack.Box12Num},
                                                {21, pack.Box21Type, pack.Box21Num},
                                                {22, pack.Box22Type, pack.Box22Num},
                                                {31, pack.Box31Type, pack.Box31Num},
                                                {32, pack.Box32Type, pack.Box32Num}})
        {
            // Both runs include their ends, so 5, 6 and 7 are refused, as is everything below 0 or
            // above 29.
            t.Expect(TableSet::Contains({{0, 4}, {8, 29}}, kind), pack, "Box{}Type: {} grants nothing", box, kind);
            t.Expect(amount > 0, pack, "Box{}Num: at least 1", box);
        }
}

// The templates of the lines stand in parts/, where others use them by name.
bool HasLineTemplate(const TableSet& t, const std::string& name)
{
    // A template is found by a line that starts with its name and a colon. The line break put
    // before the content lets the first line of a file match too, and the colon keeps "Dialogue1"
    // from matching "Dialogue11:".
    const std::filesystem::path folder = t.Complaints().Source("parts");
    if (std::filesystem::exists(folder))
        for (const auto& entry : std::filesystem::directory_iterator(folder))
            if (("\n" + ReadFile(entry.path())).find("\n" + name + ":") != std::string::npos)
                return true;
    return t.Has().HasEntity(name); // announced
}

void CheckStories(const TableSet& t)
{
    std::set<std::pair<int, int>> places;
    for (const DRDialogLine& line : t.Rows<DRDialogLine>()) {
        t.Expect(places.emplace(line.StoryId, line.DialogIndex).second, line, "story {} has another line {}",
                 line.StoryId, line.DialogIndex);
        t.ExpectOneOf(line, "Expression", line.Expression, "Standby angry beware laugh sadness surprise");
        t.Expect(HasLineTemplate(t, "Dialogue" + line.DialogType), line,
                 "DialogType: there is no template 'Dialogue{}'", line.DialogType);
        if (line.PicPath.empty()) // a picture says it all
            t.ExpectSpokenText(line, "TextKey", line.TextKey);
        // The title's key is built from the story's number, so story 3 needs the text
        // Story_Title_3. The message names StoryId, as that is the cell to look at.
        t.ExpectText(line, "StoryId", fmt::format("Story_Title_{}", line.StoryId));
        t.ExpectRowOrNone<DRUISound>(line, "VoiceSoundId", line.VoiceSoundId);
        if (!line.PicPath.empty())
            t.ExpectPicture(line, "PicPath", "Insert/" + line.PicPath);
    }
    for (const DRDailyGuide& page : t.Rows<DRDailyGuide>()) {
        t.ExpectMemberOf<DailyGuideEnum>(page, "FormName", page.FormName);
        t.ExpectText(page, "Title", page.Title);
        t.ExpectText(page, "Desc", page.Desc);
        t.ExpectPictureAsset(page, "DescImagePath", page.DescImagePath);
        t.ExpectPictureAsset(page, "RewardImage", page.RewardImage);
    }
    t.ExpectOnlyRows<DRDailyGuide>(TableSet::RunsOf<DailyGuideEnum, 1>());
}

// Rows that are switched off must still have valid names, texts and pictures; they are left out
// only of the sums of weights and of the first choice.
void CheckBattleBuffs(const TableSet& t)
{
    std::map<std::string, int> weights;
    std::set<BattleBuffType> first; // the very first choice offers only what the skills 1 to 8 do
    for (const DRBattleBuff& buff : t.Rows<DRBattleBuff>()) {
        t.ExpectMemberOf<BattleBuffType>(buff, "BuffType", buff.BuffType);
        t.ExpectMemberOf<BattleBuffQuality, 1>(buff, "Quality", buff.Quality);
        // A name that is no member has been complained about above. None stands in for it, so that
        // the remaining checks of the row can go on.
        const auto type = engine::EnumNames::Find<BattleBuffType>(buff.BuffType).value_or(BattleBuffType::None);
        t.ExpectText(buff, "BuffType", "Battle_Buff_Name_" + buff.BuffType);
        t.ExpectText(buff, "BuffType",
                     (IsDecoyBuffType(type) ? "Battle_Buff_Summon_" : "Battle_Buff_Info_") + buff.BuffType);
        t.ExpectPicture(buff, "Icon", "UI/Upgrade/" + buff.Icon);
        if (!buff.IsEnabled)
            continue;
        // A weight below 1 counts as 1, and all enabled rows of one type add up: weights 0 and 3
        // give 1 + 3 = 4.
        weights[buff.BuffType] += std::max(1, buff.Weight);
        if (GetLinkedSkillId(type) >= 1 && GetLinkedSkillId(type) <= 8)
            first.insert(type);
    }
    // Every sum is compared with that of the first type in the map, which is enough to show that
    // all are equal.
    for (const auto& [type, weight] : weights)
        t.Expect(weight == weights.begin()->second, t.Rows<DRBattleBuff>().back(),
                 "{} and {} have different sums of Weight, so one comes more often", type, weights.begin()->first);
    t.Expect(first.size() >= 3, t.Rows<DRBattleBuff>().back(), "the first choice has {} types to offer, not 3",
             first.size());

    for (const DRBattleBuffTrigger& trigger : t.Rows<DRBattleBuffTrigger>()) {
        t.Expect(trigger.TriggerPercent >= 1 && trigger.TriggerPercent <= 80, trigger,
                 "TriggerPercent lies between 1 and 80: a battle may end with enemies alive");
        // The smallest weight speaks for all four when none may be negative, and the largest shows
        // whether at least one quality can be drawn.
        const auto [least, most] = std::minmax({trigger.QualityGreenWeight, trigger.QualityBlueWeight,
                                                trigger.QualityPurpleWeight, trigger.QualityGoldWeight});
        t.Expect(least >= 0 && most > 0, trigger, "the weights are not below 0, and one is above it");
    }
}

} // namespace

// The checks do not depend on each other, and a complaint does not stop the next one, so one run
// reports as much as possible.
void CheckDays(const TableSet& t)
{
    CheckTasks(t);
    CheckQuests(t);
    CheckSignIn(t);
    CheckWheel(t);
    CheckShop(t);
    CheckStories(t);
    CheckBattleBuffs(t);
}

} // namespace content
