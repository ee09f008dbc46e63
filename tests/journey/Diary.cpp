/*
 * Keeps a running record of a player's progress, prints it as it happens and sums it up at the
 * end. A day starts with BeginDay, which clears the day's counts, and closes with EndDay, which
 * prints them. In between, battles and news are noted under the current day. Battles and stages
 * pile up over all days, and Table and Summary draw on them without changing anything. What the
 * player owns is read from the live game at the moment of writing, so a battle should be written
 * before his state moves on.
 */
#include "journey/Diary.h"

#include "badges/RedPointManager.h"
#include "collection/TotalAttributeManager.h"
#include "core/GameEntry.h"
#include "datatables/ProgressionTables.h"
#include "engine/base/EnumNames.h"
#include "framework/screens/UIComponent.h"
#include "framework/tables/DataTableComponent.h"
#include "state/CurrencyManager.h"

#include <cmath>
#include <fmt/format.h>

namespace Corvane
{
namespace
{

// As the stages' Addition counts it.
double Strength()
{
    // Damage and health enter by their geometric mean and food in full: factors of 4, 9 and 2 give
    // 6 * 2 = 12.
    const Boosts boosts = TotalAttributeManager::GetBoostsByCard();
    const auto factor = [&boosts](CardAttribute attribute) {
        const auto found = boosts.find(attribute);
        // A missing or non-positive boost counts as 1, since a 0 would wipe out the whole product.
        return found == boosts.end() || found->second <= 0 ? 1.0 : found->second;
    };
    return std::sqrt(factor(CardAttribute::damage) * factor(CardAttribute::health)) * factor(CardAttribute::food);
}

std::string Place(int stage)
{
    // 304 becomes "3-4": the hundreds are the age, the rest is the stage within it.
    return fmt::format("{}-{}", stage / 100, stage % 100);
}

} // namespace

void Diary::BeginDay(int day)
{
    m_Day = day;
    // Just the day's own counts start afresh. The stages, the battles and the news already told
    // stay.
    m_Won = m_Lost = m_DungeonsWon = m_DungeonsLost = 0;
    m_Diamonds.clear();
}

void Diary::Note(const std::string& what) const
{
    fmt::print("day {:2}  {}\n", m_Day, what);
    // Pushes the line out at once, so the story up to a crash or a hang is not lost in a buffer.
    std::fflush(stdout);
}

void Diary::Fault(const std::string& what)
{
    Note("FAULT " + what);
    // Kept besides the printed line, so that the faults can be gone through after the run.
    faults.push_back(fmt::format("day {}: {}", m_Day, what));
}

void Diary::Write(const Battle& battle)
{
    ++(battle.won ? m_Won : m_Lost);
    // The first battle at a stage creates its entry, so a stage that has not fallen is listed too,
    // with day 0.
    Stage& stage = m_Stages[battle.stage];
    const double strength = Strength();
    m_Battles.push_back(battle);
    if (battle.won)
        m_DaysWithVictory.insert(m_Day);
    // The first victory fixes the stage's entry and later battles there leave it alone. Until then
    // defeats are counted, those with all 3 soldiers apart from those with fewer.
    if (stage.day == 0 && battle.won) {
        stage.day = m_Day;
        // Takes the day of the previous fall and puts today in its place: after a fall on day 4,
        // one on day 7 gives 3 days. A second stage on the same day gives 0.
        stage.days = m_Day - std::exchange(m_DayOfLastFall, m_Day);
        stage.home = battle.home;
        stage.strength = strength;
    } else if (stage.day == 0)
        ++(battle.soldiers == 3 ? stage.lost : stage.lostAlone);
    Note(fmt::format("{} from {} with {} soldiers by {}: {} in {:.0f} s, strength {:.1f}, their house {:.0f} %, his "
                     "{:.0f} %, {:.3g} "
                     "coins",
                     Place(battle.stage), Place(battle.home), battle.soldiers, battle.rule, battle.won ? "won" : "LOST",
                     battle.seconds, strength, battle.theirHouse * 100, battle.ownHouse * 100, Store().GetCoins()));
}

void Diary::LookForNews()
{
    // The parts of the game may not be up yet, and then there is nothing to see.
    if (!GameEntry::UI || !GameEntry::DataTable)
        return;
    // The insertion succeeds the first time alone, so repeated calls print a piece of news once in
    // the whole diary, not once a day.
    const auto tell = [this](const std::string& news) {
        if (m_Known.insert(news).second)
            Note(news);
    };
    // Cuts the path down to the name after the last slash. Without a slash the search result wraps
    // round to 0 and the whole name stays.
    for (const auto& form : GameEntry::UI->GetAllLoadedUIForms())
        if (form)
            tell("sees " + form->AssetName().substr(form->AssetName().rfind('/') + 1));
    if (const auto* gates = GameEntry::DataTable->GetDataTable<DRSystemOpen>())
        for (const DRSystemOpen& gate : gates->Rows())
            if (Store().IsCommonOpen(gate.Id))
                tell(fmt::format(
                    "opens {} {}", gate.Id,
                    engine::EnumNames::OfBlocks<SystemOpenId(1), SystemOpenId(1001)>(SystemOpenId(gate.Id))));
}

void Diary::EndDay(double minutes)
{
    std::string due, diamonds;
    // The walk ends with Mail, so an id placed behind it would not be reported.
    for (int id = 0; id <= static_cast<int>(RedPointId::Mail); ++id)
        if (RedPointManager::IsDue(RedPointId(id)))
            due += fmt::format(" {}", engine::EnumNames::Of(RedPointId(id)));
    for (const auto& [from, amount] : m_Diamonds)
        diamonds += fmt::format(" {} {:.0f}", from, amount);
    CurrencyManager& store = Store();
    Note(fmt::format(
        "EVENING after {:.0f} minutes: won {} of {} battles and {} of {} dungeons, strength {:.1f}, king {}, "
        "{} cards, {:.3g} coins, {} diamonds, bottles {} blue {} red {} yellow, {} tickets\n"
        "        diamonds from{}\n        still due{}",
        minutes, m_Won, m_Won + m_Lost, m_DungeonsWon, m_DungeonsWon + m_DungeonsLost, Strength(), store.kingLev,
        store.GetCardTotalBuyCount(), store.GetCoins(), store.GetDiamonds(), store.GetBottles(), store.GetRedBottles(),
        store.GetYellowBottles(), store.GetAdsCard(), diamonds, due));
}

std::string Diary::Table() const
{
    std::string table =
        "day on which each stage fell, from which home, the collections' strength, defeats before + those without all "
        "soldiers";
    for (const auto& [place, stage] : m_Stages) {
        // An age's first stage opens a new line, so the stages must come in rising order for the
        // table to hold together.
        if (place % 100 == 1)
            table += fmt::format("\n{:2} ", place / 100);
        table += fmt::format("| {:3} {:>4} {:6.1f} {:2}+{} ", stage.day, Place(stage.home), stage.strength, stage.lost,
                             stage.lostAlone);
    }
    return table + "\n";
}

std::string Diary::Summary() const
{
    constexpr int firstLaterAge = 3, mostDefeats = 8;
    std::map<int, int> ends, own; // by age
    int middle = 0, fair = 0;     // stages between an age's first and last; won from their own home after some defeats
    std::set<int> daysWithNew;
    std::pair<int, int> longest, hardest; // days or defeats, and at which stage
    for (const auto& [place, stage] : m_Stages) {
        const int age = place / 100, number = place % 100;
        // Pairs compare by the number first and then by the place, so of two equal ones the later
        // stage is named.
        hardest = std::max(hardest, {stage.Lost(), place});
        // A stage that has not fallen counts with the wait so far: last fall on day 12 and today
        // day 20 make 8.
        longest = std::max(longest, {stage.day ? stage.days : m_Day - m_DayOfLastFall, place});
        if (stage.day == 0)
            continue;
        daysWithNew.insert(stage.day);
        // An age's last stage marks the day the age ends. From age 3 on, those between the first
        // and the last are judged apart.
        if (number == PlayerState::BuildingsInChapter)
            ends[age] = stage.day;
        else if (age >= firstLaterAge && number > 1) {
            ++middle;
            // The entry is made even when 0 is added, so an age without a stage won from its own
            // home still appears in the list.
            own[age] += stage.home == place;
            // Fair means won from the stage's own home after 1 to 8 defeats: neither a walkover
            // nor a wall.
            fair += stage.home == place && stage.Lost() >= 1 && stage.Lost() <= mostDefeats;
        }
    }
    // Houses are given as the share left standing. 0.9 or less means that a tenth is gone, and
    // 0.999 instead of 1 keeps rounding from counting as damage.
    constexpr double scratch = 0.9, whole = 0.999;
    int lost = 0, scratched = 0, struck = 0; // their houses in defeats, and his in victories
    for (const Battle& battle : m_Battles) {
        lost += !battle.won;
        scratched += !battle.won && battle.theirHouse <= scratch;
        struck += battle.won && battle.ownHouse < whole;
    }
    std::string summary = "ages end on day";
    for (const auto& [age, day] : ends)
        summary += fmt::format(" {}: {}", age, day);
    summary += fmt::format("\nmiddle stages from age {} on: {} fell, {} of them from their own home after 1 to {} "
                           "defeats; from their own home in each age:",
                           firstLaterAge, middle, fair, mostDefeats);
    for (const auto& [age, count] : own)
        summary += fmt::format(" {}: {}", age, count);
    // The victories are all the battles less the lost ones.
    return summary +
           fmt::format(
               "\nof {} days {} had a victory over a stage, {} over a new one\nlongest at one stage: {} days in "
               "{}, {} defeats in {}\nof {} lost battles {} took a tenth of their house or more, and in {} of {} "
               "victories his own was struck\n{}",
               m_Day - m_Before, m_DaysWithVictory.size(), daysWithNew.size(), longest.first, Place(longest.second),
               hardest.first, Place(hardest.second), lost, scratched, struck, m_Battles.size() - lost, FirstEvening());
}

// Each home of the first age begins with stages that he has beaten before.
std::string Diary::FirstEvening() const
{
    // The first stage of the second age. Winning it means that the whole first age is behind him.
    constexpr int end = 201;
    std::set<int> beaten;
    double again = 0;
    for (const Battle& battle : m_Battles) {
        // Looked up before the battle's own victory is entered, so a first win does not count as a
        // repeat. A later defeat at a beaten stage does.
        if (beaten.contains(battle.stage))
            again += battle.seconds / 60;
        if (battle.won)
            beaten.insert(battle.stage);
        if (battle.won && battle.stage == end)
            return fmt::format("{:.0f} minutes to {}, {:.1f} of them in battles that were won before\n", battle.minutes,
                               Place(end), again);
    }
    // He has not come that far, so the summary ends without this line.
    return "";
}

} // namespace Corvane
