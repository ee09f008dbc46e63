// How real battles go for players who follow a simple rule: whether each soldier is worth sending, whether it pays to
// look at the field, which answer a crowd asks for, and whether the front moves. A stage is named with the upgrades of
// its food, and perhaps with the strength of the collections.
//
//   RulesInBattle 2-4:20                         every rule on stage 2-4 with 20 food upgrades
//   RulesInBattle 3-2:30:4 3-5:30:5 looks turns  on two stages, with collections worth 4 and 5, by two rules
//
// A comeback is a victory after the front has been thrown back by a quarter of the field.

#include "balance/Campaign.h"
#include "battle/bases/BaseHealth.h"
#include "battle/bases/BaseManager.h"
#include "driver/FieldOfBattle.h"
#include "state/BattleState.h"
#include "state/CivilizationManager.h"
#include "state/CurrencyManager.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <fmt/format.h>

namespace Corvane
{
namespace
{

using namespace balance;

constexpr int Battles = 6;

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

void Weaken(const engine::Component& base, double times)
{
    auto& house = *base.Object().Get<BaseHealth>();
    house.currentHealth = house.maxHealth /= times;
}

// As if the damage and health of all soldiers were so much higher. Few cards are for their house, so it falls behind.
void StrengthenSoldiers(double strength)
{
    constexpr double shareOfHouse = 0.4;
    BattleState::difficulty /= strength;
    Weaken(*BaseManager::Instance()->EnemyBase, strength);
    Weaken(*BaseManager::Instance()->PlayerBase, std::pow(strength, 1 - shareOfHouse));
}

// What collections add to the food of the camp.
class MoreFood
{
public:
    MoreFood(int upgrades, double total)
        : m_Speed((total - 1) * CivilizationManager::GetFoodProduce(upgrades).FoodSpeed)
    {
    }

    void Produce(double seconds)
    {
        const int whole = static_cast<int>(seconds * m_Speed) - m_Produced;
        m_Produced += whole;
        BattleState::OnFoodUpgrade.Raise(whole);
    }

private:
    const double m_Speed;
    int m_Produced = 0;
};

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

Result Fight(const Place& place, const Rule& rule, uint64_t seed)
{
    static constexpr std::array buttons{"spawnButton", "spawnButton2", "spawnButton3"};
    StagedBattle battle(place.stage, seed);
    battle.Begin();
    const Setup collections = WithCollections({}, place.strength);
    StrengthenSoldiers(collections.damage);
    MoreFood more(place.stage.food, collections.food);
    Swings swings;
    int sent = 0, food = 0;
    double siege = 0, lastHouse = 1;
    for (; !battle.IsOver(); battle.React()) {
        more.Produce(battle.Seconds());
        const Field field = LookAtField();
        swings.See(field.Front());
        const double house = StagedBattle::EnemyHouse();
        if (std::exchange(lastHouse, house) > house && field.enemies.size() < 3)
            siege += StagedBattle::Reaction;
        const int before = BattleState::meatCount;
        const Kind next = rule.next(field, sent);
        if (next != Nobody && battle.driver.TapIfPossible(buttons[next - 1]) && BattleState::meatCount < before) {
            food += before - BattleState::meatCount;
            ++sent;
        }
    }
    return {StagedBattle::EnemyHouse() <= 0, battle.Seconds(), siege, StagedBattle::OwnHouse(), food, swings.count};
}

void FightOften(const std::string& name, const Place& place, const Rule& rule)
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
    std::vector<const Rule*> rules;
    for (const std::string_view argument : arguments) {
        if (argument.find(':') == argument.npos) {
            rules.push_back(&FindRule(argument));
            continue;
        }
        const size_t food = argument.find(':') + 1, strength = argument.find(':', food);
        Place& place = places.emplace_back(Stage::Read(argument.substr(0, food - 1), argument.substr(food)));
        if (strength != argument.npos)
            std::from_chars(argument.data() + strength + 1, argument.data() + argument.size(), place.strength);
    }
    if (rules.empty())
        for (const Rule& rule : Rules())
            rules.push_back(&rule);

    fmt::print("{:24}{:>6}{:>9}{:>7}{:>7}{:>11}{:>7}{:>9}\n", "", "won", "seconds", "siege", "house", "comebacks",
               "food", "swings");
    std::vector<std::function<void()>> rows;
    for (const Place& place : places)
        for (const Rule* rule : rules)
            rows.emplace_back([&place, rule] {
                FightOften(fmt::format("{}-{}:{}:{} {}", place.stage.chapter, place.stage.building, place.stage.food,
                                       place.strength, rule->name),
                           place, *rule);
            });
    RunSideBySide(rows);
}

} // namespace
} // namespace Corvane

int main(int count, char** arguments)
{
    Corvane::Run({arguments + 1, arguments + count});
}
