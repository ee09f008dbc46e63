// What each battle skill, hero and card is worth: the same real battles, with the same seeds, with it and without.
// Choose a stage of which about half the battles are won without. A skill of the last level is also tried with half the
// food upgrades, where each battle is lost without it: no skill wins a stage that the soldiers don't.
//
//   WorthInBattle skills 2-4 20        on stage 2-4 with 20 food upgrades
//   WorthInBattle heroes 2-4 20
//   WorthInBattle cards 2-4 18         blue ones, taken when half of the enemies have fallen
//   WorthInBattle skills 2-4 20 7 16   only the skills with these numbers

#include "battle/buffs/BattleBuffRuntimeManager.h"
#include "battle/buffs/SkillCast.h"
#include "battle/screens/BattleHero.h"
#include "battle/skills/NecromancyBattleSkill.h"
#include "battle/skills/NewSkillsBattleSkill.h"
#include "battle/skills/UseBattleSkill.h"
#include "battle/units/Enemy.h"
#include "battle/units/Player.h"
#include "battle/units/PlayerHealth.h"
#include "datatables/ProgressionTables.h"
#include "driver/Given.h"
#include "driver/StagedBattle.h"
#include "skills/SkillType.h"
#include "skills/SkillUpgradeManager.h"
#include "state/BattleState.h"
#include "state/CurrencyManager.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <fmt/format.h>

namespace Corvane
{
namespace
{

constexpr int Battles = 24;

struct Setup
{
    Stage stage;
    int skill = 0, level = 1; // 0 for none
    int hero = 0;
    double heroAt = 3;
    int card = 0; // its row
};

struct Result
{
    bool won, hasCast;
    double seconds, lead; // the share that is left of the winner's house; below 0 when that is the enemy
};

using Soldiers = std::vector<Player*>;
using Enemies = std::vector<Enemy*>;

constexpr float Reach = 2.5f;

bool AreNear(const Player* soldier, const Enemy* enemy)
{
    return (soldier->Object().Position() - enemy->Object().Position()).XY().Length() < Reach;
}

bool AreManyInMiddle(const Enemies& enemies)
{
    constexpr int fewest = 4;
    constexpr float middle = 5;
    const float centre = NewSkillsBattleSkill::GetBattlefieldCenter().x;
    return std::ranges::count_if(enemies, [centre](const Enemy* enemy) {
               return std::abs(enemy->Object().Position().x - centre) < middle;
           }) >= fewest;
}

// Enough enemies around the soldiers, counted for each of them.
bool IsThick(const Soldiers& soldiers, const Enemies& enemies)
{
    constexpr std::ptrdiff_t fewest = 4;
    std::ptrdiff_t pairs = 0;
    for (const Player* soldier : soldiers)
        pairs += std::ranges::count_if(enemies, [&](const Enemy* enemy) { return AreNear(soldier, enemy); });
    return pairs >= fewest;
}

template <class Units>
double HealthOf(const Units& units)
{
    double health = 0;
    for (const auto* unit : units)
        health += unit->Object().template Get<UnitHealth>()->currentHealth;
    return health;
}

bool AreHurt(const Soldiers& soldiers)
{
    constexpr size_t fewest = 5;
    constexpr double healthLeft = 0.75;
    double most = 0;
    for (const Player* soldier : soldiers)
        most += soldier->playerHealth->maxHealth;
    return soldiers.size() >= fewest && HealthOf(soldiers) < healthLeft * most;
}

// The moment that a player with some sense waits for.
bool IsTimeToCast(SkillType skill)
{
    constexpr size_t crowd = 7;
    const Soldiers soldiers = NewSkillsBattleSkill::CollectSoldiers();
    const Enemies enemies = NewSkillsBattleSkill::CollectEnemies();
    constexpr size_t host = 14; // fewer are not worth a skill
    const bool isDangerous = enemies.size() >= host && HealthOf(enemies) > HealthOf(soldiers);
    switch (skill) {
    case SkillType::Freeze: { // it kills nobody, so it is kept for the worst
        constexpr size_t most = 20;
        return enemies.size() >= most && isDangerous && IsThick(soldiers, enemies);
    }
    case SkillType::Missile:
    case SkillType::Mine:
    case SkillType::BlackHole:
        return isDangerous && AreManyInMiddle(enemies);
    case SkillType::Morale:
    case SkillType::Split:
    case SkillType::Merge:
        return soldiers.size() >= crowd;
    case SkillType::Recover:
    case SkillType::Heal:
        return AreHurt(soldiers);
    case SkillType::Necromancy: { // the number on its button grows no more
        const float most = SkillCast::ByPlayer(skill).strength;
        return static_cast<float>(NecromancyBattleSkill::GetRevivableCount()) >= most && isDangerous;
    }
    default:
        return isDangerous && IsThick(soldiers, enemies);
    }
}

// As the choice does it, but without its screen.
void TakeCard(int row)
{
    BattleBuffRuntimeManager::TryApplyDebugOverrides(row, 0, 0);
    BattleBuffRuntimeManager::TryApplySelection(BattleBuffRuntimeManager::CurrentOptions().front().UniqueSelectId);
}

Result Fight(const Setup& setup, uint64_t seed)
{
    StagedBattle battle(setup.stage, seed);
    battle.Begin([&](const Given& given) {
        CurrencyManager& store = CurrencyManager::Instance();
        if (setup.skill) {
            store.SaveSkillBuyCount(setup.skill, 101);
            store.SaveSkillUsedCount(setup.skill, setup.level == SkillUpgradeManager::LastLevel ? 100 : 0);
        }
        if (setup.hero)
            given.Hero(setup.hero, 3, 0);
    });

    static constexpr std::array cards{"spawnButton", "spawnButton2", "spawnButton3"};
    bool hasCast = false, isHeroSent = setup.hero == 0;
    for (size_t turn = 0; !battle.IsOver(); battle.React()) {
        const int before = BattleState::meatCount;
        if (!battle.driver.TapIfPossible(cards[turn]) || BattleState::meatCount < before)
            turn = (turn + 1) % cards.size();
        if (setup.skill != 0 && !hasCast && IsTimeToCast(SkillOf(setup.skill))) {
            hasCast = true;
            UseBattleSkill(SkillCast::ByPlayer(SkillOf(setup.skill)));
        }
        if (setup.card != 0 && !hasCast && BattleState::GetBattleKillPer() >= 0.5f) {
            hasCast = true;
            TakeCard(setup.card);
        }
        if (!isHeroSent && battle.Seconds() >= setup.heroAt) {
            isHeroSent = true;
            BattleHero::Send(setup.hero);
        }
    }
    const double own = StagedBattle::OwnHouse(), other = StagedBattle::EnemyHouse();
    return {other <= 0, hasCast, battle.Seconds(), own - other};
}

struct Summary
{
    int won = 0, cast = 0;
    double seconds = 0, lead = 0;
};

Summary FightOften(const Setup& setup)
{
    Summary summary;
    for (int seed = 1; seed <= Battles; ++seed) {
        const Result result = Fight(setup, static_cast<uint64_t>(seed));
        summary.won += result.won;
        summary.cast += result.hasCast;
        summary.seconds += result.seconds / Battles;
        summary.lead += result.lead / Battles;
    }
    return summary;
}

struct Row
{
    std::string name;
    Setup setup;
};

void Print(const std::vector<Row>& rows)
{
    fmt::print("{:34}{:>7}{:>9}{:>8}{:>6}\n", "", "won", "seconds", "lead", "cast");
    std::vector<std::function<void()>> jobs;
    for (const Row& row : rows)
        jobs.emplace_back([&row] {
            const Summary summary = FightOften(row.setup);
            fmt::print("{:34}{:>4}/{}{:>9.0f}{:>8.2f}{:>6}\n", row.name, summary.won, Battles, summary.seconds,
                       summary.lead, summary.cast);
        });
    RunSideBySide(jobs);
}

void Run(std::vector<std::string_view> arguments)
{
    const bool isHeroes = arguments.at(0) == "heroes", isCards = arguments.at(0) == "cards";
    const Setup setup{.stage = Stage::Read(arguments.at(1), arguments.at(2))};
    std::vector<int> ids;
    std::transform(arguments.begin() + 3, arguments.end(), std::back_inserter(ids), Number);
    for (int id = 1; arguments.size() == 3 && id <= (isHeroes ? 9 : isCards ? 23 : 18); ++id)
        ids.push_back(id);

    std::vector<Row> rows{{"without", setup}};
    if (isCards) {
        for (const int id : ids) {
            rows.push_back({fmt::format("card {}", engine::EnumNames::Of(static_cast<BattleBuffType>(id))), setup});
            rows.back().setup.card = id * 10 + static_cast<int>(BattleBuffQuality::Blue);
        }
        Print(rows);
        return;
    }
    Setup hopeless = setup;
    hopeless.stage.food /= 2;
    if (!isHeroes)
        rows.push_back({"without, half the food", hopeless});
    for (const int id : ids) {
        Row row{"", setup};
        (isHeroes ? row.setup.hero : row.setup.skill) = id;
        for (const int when : isHeroes ? std::array{3, 20} : std::array{1, SkillUpgradeManager::LastLevel}) {
            row.setup.heroAt = row.setup.level = when;
            row.name = fmt::format("{} {} {} {}", isHeroes ? "hero" : "skill", id, isHeroes ? "at" : "level", when);
            rows.push_back(row);
        }
        if (!isHeroes) {
            row.setup.stage = hopeless.stage;
            row.name += ", half the food";
            rows.push_back(row);
        }
    }
    Print(rows);
}

} // namespace
} // namespace Corvane

int main(int count, char** arguments)
{
    Corvane::Run({arguments + 1, arguments + count});
}
