// How real battles go for players who follow a simple rule: whether each soldier is worth sending, whether it pays to
// look at the field, and whether the front moves. A stage is named with the upgrades of its food, and perhaps with the
// strength of the collections, in soldiers of that stage without any.
//
//   RulesInBattle 2-4:20                   every rule on stage 2-4 with 20 food upgrades
//   RulesInBattle 3-2:30:4 3-5:30:5 looks  on two stages, for damage and health times 4 and 5, by one rule
//
// A comeback is a victory after the front has been thrown back by a quarter of the field.

#include "battle/bases/BaseHealth.h"
#include "battle/bases/BaseManager.h"
#include "battle/skills/NewSkillsBattleSkill.h"
#include "battle/units/Enemy.h"
#include "battle/units/Player.h"
#include "driver/StagedBattle.h"
#include "framework/entities/EntityLogic.h"
#include "state/CurrencyManager.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <fmt/format.h>

namespace Corvane
{
namespace
{

constexpr int Battles = 6;

// --- the field ------------------------------------------------------------------------------------------------------

enum Kind // of soldiers and enemies, by their place in a home
{
    Fighter = 1,
    Shooter,
    Giant,
};

struct Unit
{
    Kind kind;
    float way; // from the player's house to the enemy's: 0 to 1
};

template <class Units>
std::vector<Unit> Look(const Units& units)
{
    constexpr int kinds = 3;
    const BaseManager& bases = *BaseManager::Instance();
    const float from = bases.PlayerBase->Object().Position().x, to = bases.EnemyBase->Object().Position().x;
    std::vector<Unit> seen;
    for (const auto* unit : units) {
        const std::string& name = unit->Object().template Get<framework::EntityLogic>()->EntityAssetName();
        const int number = Number(std::string_view(name).substr(name.find_last_of('/') + 1));
        seen.push_back({Kind((number - 1) % 100 % kinds + 1), (unit->Object().Position().x - from) / (to - from)});
    }
    return seen;
}

struct Field
{
    std::vector<Unit> soldiers = Look(NewSkillsBattleSkill::CollectSoldiers()),
                      enemies = Look(NewSkillsBattleSkill::CollectEnemies());

    static auto Count(const std::vector<Unit>& units, Kind kind)
    {
        return std::ranges::count(units, kind, &Unit::kind);
    }

    // As many soldiers are beyond it as enemies before it, so nobody moves it who has run ahead alone.
    float Front() const
    {
        std::vector<float> ahead{0}, near{1};
        for (const Unit& unit : soldiers)
            ahead.push_back(unit.way);
        for (const Unit& unit : enemies)
            near.push_back(unit.way);
        std::ranges::sort(ahead, std::greater());
        std::ranges::sort(near);
        size_t passed = 0;
        while (passed + 1 < std::min(ahead.size(), near.size()) && near[passed] < ahead[passed])
            ++passed;
        return std::min(ahead[passed], near[passed]);
    }
};

// --- the rules ------------------------------------------------------------------------------------------------------

// Whom somebody sends next, when the food for him is there.
using Rule = Kind (*)(const Field& field, int sent);

Kind OnlyGiants(const Field&, int)
{
    return Giant;
}

Kind WithoutFighters(const Field&, int sent)
{
    return sent % 2 == 0 ? Shooter : Giant;
}

Kind AllByTurns(const Field&, int sent)
{
    return Kind(sent % 3 + 1);
}

// A fighter for every three enemies who are near shields those who come behind him.
Kind Looks(const Field& field, int)
{
    constexpr int held = 3;
    constexpr float near = 0.3f;
    const float sight = field.Front() + near;
    const auto crowd = std::ranges::count_if(field.enemies, [&](const Unit& unit) { return unit.way < sight; });
    const auto shooters = Field::Count(field.soldiers, Shooter), giants = Field::Count(field.soldiers, Giant);
    if (Field::Count(field.soldiers, Fighter) * held < crowd && shooters + giants > 0)
        return Fighter;
    return shooters <= giants ? Shooter : Giant;
}

constexpr std::array<std::pair<std::string_view, Rule>, 4> Rules{
    {{"giants", OnlyGiants}, {"blindly", WithoutFighters}, {"turns", AllByTurns}, {"looks", Looks}}};

// --- battles --------------------------------------------------------------------------------------------------------

struct Place
{
    Stage stage;
    double strength = 1;
};

struct Result
{
    bool won;
    double seconds, siege, ownHouse; // in a siege their house falls and hardly anybody defends it
    int food, swings;
};

// As if the damage and health of all soldiers, and of their house, were so much higher.
void Strengthen(double strength)
{
    CurrencyManager::Instance().difficulty /= strength;
    auto& house = *BaseManager::Instance()->EnemyBase->Object().Get<BaseHealth>();
    house.currentHealth = house.maxHealth /= strength;
}

// How often the front was thrown back.
class Swings
{
public:
    void See(float front)
    {
        constexpr float swing = 0.25f;
        m_Furthest = std::max(m_Furthest, front);
        m_Nearest = m_IsBack ? std::min(m_Nearest, front) : front;
        if (!m_IsBack && front < m_Furthest - swing) {
            ++count;
            m_IsBack = true;
        } else if (m_IsBack && front > m_Nearest + swing) {
            m_Furthest = front;
            m_IsBack = false;
        }
    }

    int count = 0;

private:
    float m_Furthest = 0, m_Nearest = 0;
    bool m_IsBack = false;
};

Result Fight(const Place& place, Rule rule, uint64_t seed)
{
    static constexpr std::array buttons{"spawnButton", "spawnButton2", "spawnButton3"};
    StagedBattle battle(place.stage, seed);
    battle.Begin();
    Strengthen(place.strength);
    const CurrencyManager& store = CurrencyManager::Instance();
    Swings swings;
    int sent = 0, food = 0;
    double siege = 0, lastHouse = 1;
    for (; !battle.IsOver(); battle.React()) {
        const Field field;
        swings.See(field.Front());
        const double house = StagedBattle::EnemyHouse();
        if (std::exchange(lastHouse, house) > house && field.enemies.size() < 3)
            siege += StagedBattle::Reaction;
        const int before = store.meatCount;
        if (battle.driver.TapIfPossible(buttons[rule(field, sent) - 1]) && store.meatCount < before) {
            food += before - store.meatCount;
            ++sent;
        }
    }
    return {StagedBattle::EnemyHouse() <= 0, battle.Seconds(), siege, StagedBattle::OwnHouse(), food, swings.count};
}

void FightOften(const std::string& name, const Place& place, Rule rule)
{
    int won = 0, comebacks = 0, food = 0, swings = 0;
    double seconds = 0, siege = 0, house = 0;
    for (int seed = 1; seed <= Battles; ++seed) {
        const Result result = Fight(place, rule, static_cast<uint64_t>(seed));
        food += result.food;
        swings += result.swings;
        if (!result.won)
            continue;
        ++won;
        comebacks += result.swings > 0;
        seconds += result.seconds;
        siege += result.siege;
        house += result.ownHouse;
    }
    const int wins = std::max(won, 1);
    fmt::print("{:24}{:>4}/{}{:>9.0f}{:>7.0f}{:>7.2f}{:>11}{:>7}{:>9.1f}\n", name, won, Battles, seconds / wins,
               siege / wins, house / wins, comebacks, food / Battles, 1.0 * swings / Battles);
}

void Run(const std::vector<std::string_view>& arguments)
{
    std::vector<Place> places;
    std::vector<std::pair<std::string_view, Rule>> rules;
    for (const std::string_view argument : arguments) {
        const auto rule = std::ranges::find(Rules, argument, &decltype(Rules)::value_type::first);
        if (rule != Rules.end()) {
            rules.push_back(*rule);
            continue;
        }
        const size_t food = argument.find(':') + 1, strength = argument.find(':', food);
        Place& place = places.emplace_back(Stage::Read(argument.substr(0, food - 1), argument.substr(food)));
        if (strength != argument.npos)
            std::from_chars(argument.data() + strength + 1, argument.data() + argument.size(), place.strength);
    }
    if (rules.empty())
        rules.assign(Rules.begin(), Rules.end());

    fmt::print("{:24}{:>6}{:>9}{:>7}{:>7}{:>11}{:>7}{:>9}\n", "", "won", "seconds", "siege", "house", "comebacks",
               "food", "swings");
    std::vector<std::function<void()>> rows;
    for (const Place& place : places)
        for (const auto& [name, rule] : rules)
            rows.emplace_back([&] {
                FightOften(fmt::format("{}-{}:{}:{} {}", place.stage.chapter, place.stage.building, place.stage.food,
                                       place.strength, name),
                           place, rule);
            });
    RunSideBySide(rows);
}

} // namespace
} // namespace Corvane

int main(int count, char** arguments)
{
    Corvane::Run({arguments + 1, arguments + count});
}
