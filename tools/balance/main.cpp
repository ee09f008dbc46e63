/*
 * Turns the command line into one Setup and one report, loads the tables and prints the report as
 * text. Run reads the arguments from left to right, so later ones can overwrite what earlier ones
 * set, and calls the chosen print function at the end. The reports on stages copy that Setup, vary
 * a few fields and hand it to FightOften, which repeats the battle with fixed seeds and sums up
 * the results. Errors travel as exceptions up to main, which prints them to stderr.
 */
#include "Campaign.h"
#include "Collections.h"
#include "datatables/WavePlan.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <fmt/format.h>
#include <future>
#include <map>
#include <numeric>

namespace balance
{

namespace
{

// FightOften uses the seeds 1 to 24, and the same number is the denominator in results such as
// 18/24.
constexpr int Battles = 24;

constexpr std::string_view Help = R"(What the tables make of the campaign's stages, without playing them.

balance                 every stage against some typical players
balance 1-4 [options]   one stage: what comes and when, against what the food buys, and how battles end
balance worth           what each soldier for sale does at his building's own stage
balance answers [3-4]   how often each way to play wins a stage, or all of them
balance campaign        the whole story of a thrifty player, battle by battle
balance collections     what players own day by day and where it comes from

  --damage F      totals of the collections (1)             --tables DIR (content/tables)
  --health F
  --foodtotal F                                           --coins F (1; 2 or 3 with the shop's bundles)

For one stage:
  --building N    the player's building (the stage's own)   --house N    upgrades of the base's health (0)
  --units N       soldiers bought, 1 to 3 (3)               --extra N    food on top at the start (0)
  --food N        upgrades of food production (0)           --choice S   seconds of food that a choice is worth (45)
  --hero N        number of the hero in slot 1 (0, none)    --heroat F   second in which he is sent (3)
)";

// The times cover won battles only and keep their starting values, 1e9 and 0, when none is won, so
// look at won before using them. Lost battles count towards coins as well.
struct Summary
{
    int won;
    double shortest, longest, coins;
};

Summary FightOften(const Tables& tables, const Setup& setup)
{
    std::vector<std::future<Result>> battles;
    // The seed is copied because the loop goes on changing it. Tables and setup are shared by
    // reference between battles that may run at the same time, so Fight must not change them; both
    // outlive the battles, as the futures are done with before this function returns.
    for (uint32_t seed = 1; seed <= Battles; ++seed)
        battles.push_back(std::async([&, seed] { return Fight(tables, setup, seed); }));
    Summary summary{0, 1e9, 0, 0};
    for (auto& battle : battles) {
        // Rethrows here whatever Fight has thrown in its own thread.
        const Result result = battle.get();
        summary.coins += result.coins / Battles;
        if (!result.won)
            continue;
        ++summary.won;
        summary.shortest = std::min(summary.shortest, result.seconds);
        summary.longest = std::max(summary.longest, result.seconds);
    }
    return summary;
}

// With all 24 battles won the text is like "41-58 s", with 18 of them "18/24 41-58 s".
std::string Describe(const Summary& summary)
{
    // Without a win the shortest time is still 1e9 and must not be printed.
    if (summary.won == 0)
        return "lost";
    const std::string seconds = fmt::format("{:.0f}-{:.0f} s", summary.shortest, summary.longest);
    return summary.won == Battles ? seconds : fmt::format("{}/{} {}", summary.won, Battles, seconds);
}

// Players on their way: with the building before the stage's own, and more and more that coins buy.
void PrintStages(const Tables& tables, const Setup& collections)
{
    fmt::print("{:6}{:>8}", "stage", "enemies");
    for (const char* player :
         {"building before", "+ thrower", "+ 10 food", "all units, 20 food", "+ own building", "with 30 food"})
        fmt::print("  {:<18}", player);
    fmt::print("\n");
    // Chapters go on until a key is absent: chapter 2 is looked up as 500000 + 200 + 1 = 500201.
    // They must therefore be numbered without a gap.
    for (int chapter = 1; tables.buildings.Find(500000 + chapter * 100 + 1); ++chapter)
        for (int stage = 1; stage <= 6; ++stage) {
            Setup before = collections;
            before.chapter = chapter;
            before.stage = stage;
            // Stage 1 has no building before it and gets building 1, so "all units, 20 food" and
            // "+ own building" are the same setup there.
            before.building = std::max(1, stage - 1);
            before.units = 1;
            // Each player starts as a copy of an earlier one, so the order of these lines matters.
            // Building, units and food from the command line are replaced, while the totals of the
            // collections, the hero and the other options stay in force.
            Setup thrower = before, food = before, all = before;
            thrower.units = food.units = 2;
            food.foodUpgrades = 10;
            all.units = 3;
            all.foodUpgrades = 20;
            Setup own = all;
            own.building = stage;
            Setup late = own;
            late.foodUpgrades = 30;
            int enemies = 0;
            for (int wave = 1; wave <= 14; ++wave)
                if (int count = 0; tables.Stage(chapter, stage).GetWave_(wave)) {
                    // Called only for the number of enemies, which it leaves in count. A wave
                    // whose GetWave_ is 0 is passed over.
                    Corvane::ParseSubWaveConfig(tables.Stage(chapter, stage).GetIds_(wave), count);
                    enemies += count;
                }
            fmt::print("{}-{}   {:>8}", chapter, stage, enemies);
            for (const Setup& setup : {before, thrower, food, all, own, late})
                fmt::print("  {:<18}", Describe(FightOften(tables, setup)));
            fmt::print("\n");
        }
}

// Buys one upgrade after the other until the next one costs more than is left. If the prices were
// 100, 200 and 400, then 500 coins would shrink to 400, 200 and -200, which makes 2 upgrades.
int FoodUpgradesFor(const Tables& tables, double coins)
{
    int upgrades = 0;
    while ((coins -= Tables::Get(tables.food, upgrades + 1).FoodPrice) >= 0)
        ++upgrades;
    return upgrades;
}

// The first building meets the second stage: it wins the first one anyhow. Food is improved for what the stage before
// pays.
void PrintWorth(const Tables& tables, const Setup& collections)
{
    // The addresses are kept for the whole report, so FindRule has to return rules that live on,
    // not temporary ones.
    const Rule* rules[] = {&FindRule("turns"), &FindRule("looks"), &FindRule("blindly"), &FindRule("giants")};
    fmt::print("{:9}{:6}{:<20}{:<20}", "stage", "food", "soldier 1", "1 and 2 by turns");
    for (const Rule* rule : rules)
        fmt::print("{:<30}", rule->meaning);
    fmt::print("\n");
    for (int chapter = 1; tables.buildings.Find(500000 + chapter * 100 + 1); ++chapter)
        for (int building = 1; building <= 6; ++building) {
            Setup setup = collections;
            setup.chapter = chapter;
            setup.building = building;
            setup.stage = std::max(2, building);
            constexpr int firstStagePays = 500, growth = 8;
            // The pay grows eightfold by stage: 500 coins for stage 2, 4000 for stage 3, 32000 for
            // stage 4. Buildings 1 and 2 both meet stage 2 and so get the same upgrades.
            setup.foodUpgrades = FoodUpgradesFor(tables, firstStagePays * std::pow(growth, setup.stage - 2));
            setup = WithFirstCards(setup);
            fmt::print("{}-{}      {:<6}", chapter, setup.stage, setup.foodUpgrades);
            // The field itself is the counter. These two columns come before any rule is set
            // below, so they are fought with the rule that the setup brought along.
            for (setup.units = 1; setup.units <= 2; ++setup.units)
                fmt::print("{:<20}", Describe(FightOften(tables, setup)));
            setup.units = 3;
            for (const Rule* rule : rules) {
                setup.rule = rule;
                fmt::print("{:<30}", Describe(FightOften(tables, setup)));
            }
            fmt::print("\n");
        }
}

// How many of the battles each way to play wins for somebody whose collections are as strong as the stage's enemies. He
// taps no choices and no skills.
void PrintAnswers(const Tables& tables, const Setup& wanted)
{
    fmt::print("{:8}{:>8}", "stage", "strength");
    for (const Rule& rule : Rules())
        fmt::print("{:>9}", rule.name);
    fmt::print("\n");
    for (int chapter = 1; tables.buildings.Find(500000 + chapter * 100 + 1); ++chapter)
        for (int stage = 2; stage <= Tables::StagesInChapter; ++stage) {
            // A stage of 0 stands for all. A single stage is compared with its chapter as well,
            // and since the loop starts at 2, asking for stage 1 prints no line.
            if (wanted.stage != 0 && (wanted.chapter != chapter || wanted.stage != stage))
                continue;
            const double strength = tables.Stage(chapter, stage).Addition;
            Setup setup = WithCollections(wanted, strength);
            setup.chapter = chapter;
            setup.stage = setup.building = stage;
            setup.choice = 0;
            fmt::print("{}-{:<6}{:>8.1f}", chapter, stage, strength);
            for (const Rule& rule : Rules()) {
                setup.rule = &rule;
                fmt::print("{:>9}", FightOften(tables, setup).won);
            }
            fmt::print("\n");
        }
    fmt::print("\nOf {} battles each.\n", Battles);
    for (const Rule& rule : Rules())
        fmt::print("  {:9}{}\n", rule.name, rule.meaning);
}

void PrintCampaign(const Tables& tables, const Setup& collections)
{
    const Campaign campaign = PlayCampaign(tables, collections, 1);
    int soldiers = 0;
    double seconds[3] = {}, sure[3] = {};
    fmt::print("{:>3}  {:8}  {:5}  {:5}  {:>7}  {:4}  {:>9}  {}\n", "", "building", "stage", "units", "seconds", "",
               "coins", "then");
    for (size_t i = 0; i < campaign.battles.size(); ++i) {
        const CampaignBattle& battle = campaign.battles[i];
        const Setup& setup = battle.setup;
        fmt::print("{:3}  {}-{:<6}  {}-{:<3}  {:5}  {:7.0f}  {:4}  {:9.0f}  {}\n", i + 1, setup.chapter, setup.building,
                   setup.chapter, setup.stage, setup.units, battle.result.seconds, battle.result.won ? "won" : "lost",
                   battle.coins, battle.bought);
        soldiers += battle.soldiers;
        // The sums are indexed by chapter and end at 2, so every chapter from the third on is
        // counted with the second. Index 0 is not printed.
        const int chapter = std::min(setup.chapter, 2);
        seconds[chapter] += battle.result.seconds;
        // A stage below the player's own building counts as beaten: with building 4, a battle on
        // stage 3 is added here and one on stage 4 is not.
        sure[chapter] += setup.stage < setup.building ? battle.result.seconds : 0;
    }
    fmt::print(
        "\n{}; {} soldiers bought; {:.0f} and {:.0f} minutes of battle, {:.0f} and {:.0f} of them on beaten stages.\n",
        campaign.finished ? "finished" : "stuck", soldiers, seconds[1] / 60, seconds[2] / 60, sure[1] / 60,
        sure[2] / 60);
}

// Everything that one side has put on the field so far.
struct Force
{
    int units = 0;
    double health = 0, attackPerSecond = 0;

    // Takes enemies and soldiers alike, as both kinds of row have these three columns. Damage
    // divided by the length of an action is attack per second: 3 units with 20 damage, 1.5 seconds
    // and a factor of 2 add 3 * 20 * 2 / 1.5 = 80.
    template <class Row>
    void Add(const Row& row, int count, double attackFactor, double healthFactor)
    {
        units += count;
        health += count * row.MaxHealth * healthFactor;
        attackPerSecond += count * row.DamageAmount * attackFactor / row.ActionDuration;
    }
};

// First a timetable by plain addition, in which nobody dies and food is spent as soon as it
// suffices, then the outcome of simulated battles. The two are separate calculations, so the table
// does not explain a result by itself.
void PrintStage(const Tables& tables, const Setup& setup)
{
    const Corvane::DRBuilding& stage = tables.Stage(setup.chapter, setup.stage);
    // The key joins both numbers: building 3 with 12 upgrades is row 312.
    const int house = Tables::Get(tables.houses, setup.building * 100 + setup.healthUpgrades).BuildBlood;
    fmt::print("Stage {}-{}: base {:.0f}, enemies x {}. Building {}: base {}, {:.2f} food a second.\n\n", setup.chapter,
               setup.stage, stage.MaxHealth * stage.Addition, stage.Addition, setup.building, house,
               FoodPerSecond(tables, setup));
    fmt::print("{:>6} {:>5}  | {:^29} | {:^29}\n", "", "", "enemies so far", "soldiers that the food buys");
    fmt::print("{:>6} {:>5}  | {:>7} {:>10} {:>10} | {:>7} {:>10} {:>10}\n", "second", "wave", "number", "health",
               "attack/s", "number", "health", "attack/s");

    Force enemies, soldiers;
    double time = 0;
    // Chapter 2 with building 3 is row 40203. Its food and the extra food are there before the
    // first delay has passed.
    double food = Tables::Get(tables.buildings, 40000 + setup.chapter * 100 + setup.building).Food + setup.extraFood;
    for (int wave = 1; wave <= stage.Wave_Count(); ++wave) {
        if (stage.GetWave_(wave) == 0)
            continue;
        int count = 0;
        for (const Corvane::WaveConfigs& group : Corvane::ParseSubWaveConfig(stage.GetIds_(wave), count)) {
            for (const Corvane::SubWaveConfig& entry : group.SubWaves) {
                // Delays add up over entries, groups and waves, so time is the second in which the
                // latest entry comes. Food grows by the same delay, but is spent only after the
                // whole group.
                time += entry.Delay;
                food += entry.Delay * FoodPerSecond(tables, setup);
                enemies.Add(Tables::Get(tables.enemies, entry.EnemyId), entry.EnemyCount, stage.Addition,
                            stage.Addition);
            }
            // Only the soldier whose turn it is can be bought, so a dear one holds back the
            // cheaper ones until there is food for him. With 100 food and a price of 30, three are
            // bought and 10 is kept for the next group. The loop ends only if soldiers cost
            // something.
            for (;;) {
                const Corvane::DRPlayer& next =
                    tables.Soldier(setup.chapter, setup.building, NextSlot(setup, soldiers.units));
                if (food < next.MeatRequirement)
                    break;
                food -= next.MeatRequirement;
                soldiers.Add(next, 1, setup.damage, setup.health);
            }
            // One line for each group, so a wave with several groups shows its number more than
            // once.
            fmt::print("{:6.0f} {:5}  | {:7} {:10.0f} {:10.0f} | {:7} {:10.0f} {:10.0f}\n", time, wave, enemies.units,
                       enemies.health, enemies.attackPerSecond, soldiers.units, soldiers.health,
                       soldiers.attackPerSecond);
        }
    }
    const Summary summary = FightOften(tables, setup);
    fmt::print("\n{} of {} battles won", summary.won, Battles);
    if (summary.won)
        fmt::print(", in {:.0f} to {:.0f} seconds", summary.shortest, summary.longest);
    fmt::print("; about {:.0f} coins each.\n", summary.coins);
}

// Accepts a text only if all of it is read: "12" gives 12, while "12x" stops at the x and throws.
// The empty text needs its own test, because there the reading ends where the text does.
template <class T>
T Number(std::string_view text)
{
    T value{};
    if (std::from_chars(text.data(), text.data() + text.size(), value).ptr != text.data() + text.size() || text.empty())
        throw std::runtime_error(fmt::format("'{}' is no number", text));
    return value;
}

void Run(const std::vector<std::string_view>& arguments)
{
    Setup setup{.units = 3, .choice = 45}; // as much as real campaigns show, with choices taken at random
    // Relative to the working directory, so without --tables the program has to be started where
    // this folder lies.
    std::string folder = "content/tables";
    void (*print)(const Tables&, const Setup&) = PrintStages;
    // Maps an option to the field that it sets. Fields listed here are read as whole numbers,
    // those in totals may have a fraction.
    const std::map<std::string_view, int Setup::*> counts = {
        {"--building", &Setup::building},    {"--units", &Setup::units},     {"--food", &Setup::foodUpgrades},
        {"--house", &Setup::healthUpgrades}, {"--extra", &Setup::extraFood}, {"--hero", &Setup::hero}};
    const std::map<std::string_view, double Setup::*> totals = {
        {"--damage", &Setup::damage}, {"--health", &Setup::health}, {"--foodtotal", &Setup::food},
        {"--coins", &Setup::coins},   {"--heroat", &Setup::heroAt}, {"--choice", &Setup::choice}};

    for (size_t i = 0; i < arguments.size(); ++i) {
        const std::string_view name = arguments[i];
        if (name == "--help") {
            fmt::print("{}", Help);
            return;
        }
        // A dash inside the word marks a stage, whereas options have it in front and reports have
        // none. 3-4 sets chapter 3, stage 4 and building 4, so --building takes effect only after
        // it.
        if (const size_t dash = name.find('-'); dash != 0 && dash != name.npos) {
            setup.chapter = Number<int>(name.substr(0, dash));
            setup.stage = setup.building = Number<int>(name.substr(dash + 1));
            // After "answers" a stage only narrows that report down instead of choosing another.
            print = print == PrintAnswers ? print : PrintStage;
            continue;
        }
        if (name == "answers") {
            print = PrintAnswers;
            // Undoes a stage given before, so "answers 3-4" shows one stage and "3-4 answers"
            // shows all. In the same way --food has to follow the word to replace the 30.
            setup.stage = 0; // all
            setup.foodUpgrades = 30;
            continue;
        }
        if (name == "worth" || name == "campaign" || name == "collections") {
            // The lambda drops the setup, which PrintCollections does not take, and the plus makes
            // it the plain function pointer that print holds.
            print = name == "worth"      ? PrintWorth
                    : name == "campaign" ? PrintCampaign
                                         : +[](const Tables& all, const Setup&) { PrintCollections(all); };
            continue;
        }
        // Whatever gets here needs a value behind it, so a mistyped report at the end of the line
        // is refused here too.
        if (i + 1 == arguments.size())
            throw std::runtime_error(fmt::format("'{}' is not understood; see --help", name));
        const std::string_view value = arguments[++i];
        if (const auto count = counts.find(name); count != counts.end())
            setup.*count->second = Number<int>(value);
        else if (const auto total = totals.find(name); total != totals.end())
            setup.*total->second = Number<double>(value);
        else if (name == "--tables")
            folder = value;
        else
            throw std::runtime_error(fmt::format("there is no option '{}'; see --help", name));
    }
    // Checked for all reports, even those that set the units themselves.
    if (setup.units < 1 || setup.units > 3)
        throw std::runtime_error("--units lies between 1 and 3");
    const Tables tables(folder);
    print(tables, setup);
}

} // namespace

} // namespace balance

// Returns 0 when a report or the help was printed, even if every battle in it was lost, and 1
// after an exception.
int main(int count, char** arguments)
{
    try {
        // Leaves out the program's name. The views point into the arguments, which live as long as
        // the program.
        balance::Run({arguments + 1, arguments + count});
        return 0;
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}
