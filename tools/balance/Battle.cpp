#include "Battle.h"

#include "datatables/WavePlan.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <random>

namespace balance
{

using namespace Corvane;

namespace
{

constexpr double Step = 1.0 / 30;
constexpr double LongestBattle = 600;

// The battlefield and its walkers, as the scene and the templates of the game have them.
constexpr double PlayerBaseX = 2, EnemyBaseX = 20.5, HalfBase = 0.75;
constexpr double WalkingSpeed = 0.76, SearchRadius = 5, BodyRadius = 0.4, MostMeleeReach = 2;
constexpr double WakingTime = 1; // after its appearance a unit stands still

constexpr int BaseCoins[] = {0, 500, 4000, 32000, 256000, 2040000, 16400000}; // that the enemy's base holds, by stage

struct Unit
{
    bool enemy;
    double x, y;
    double attack, health;
    double reach, duration, point;
    double coins;

    double wakes;
    double busyUntil = 0;
    double hitAt = 0; // of the attack under way; 0 when it has landed
    int target = -1;  // place in the list, -1 = the other side's base
    bool moving = false;
};

class Battle
{
public:
    Battle(const Tables& tables, const Setup& setup, uint32_t seed)
        : m_Tables(tables), m_Setup(setup), m_Stage(tables.Stage(setup.chapter, setup.stage)), m_Random(seed)
    {
        m_EnemyBase = m_EnemyBaseFull = m_Stage.MaxHealth * m_Stage.Addition;
        m_PlayerBase = Tables::Get(tables.houses, setup.building * 100 + setup.healthUpgrades).BuildBlood;
        m_Food = Tables::Get(tables.buildings, 40000 + setup.chapter * 100 + setup.building).Food + setup.extraFood;
        PlanWaves();
    }

    Result Run()
    {
        const double foodSpeed = FoodPerSecond(m_Tables, m_Setup);
        while (m_Now < LongestBattle && m_PlayerBase > 0 && m_EnemyBase > 0) {
            m_Now += Step;
            m_Food += foodSpeed * Step;
            SendSoldiers();
            while (m_NextEntry < m_Plan.size() && m_Plan[m_NextEntry].time <= m_Now)
                SendEnemies(m_Plan[m_NextEntry++]);
            for (size_t i = 0; i < m_Units.size(); ++i)
                if (m_Units[i].health > 0)
                    StepUnit(m_Units[i]);
            PushApart();
            BuryTheDead();
        }
        return {m_EnemyBase <= 0, m_Now, m_Coins};
    }

private:
    struct Entry
    {
        double time;
        int enemy, count;
    };

    double Uniform(double from, double to) { return std::uniform_real_distribution(from, to)(m_Random); }

    void PlanWaves()
    {
        double time = 0;
        for (int wave = 1; wave <= m_Stage.Wave_Count(); ++wave) {
            if (m_Stage.GetWave_(wave) == 0)
                continue;
            int count = 0;
            for (const WaveConfigs& group : ParseSubWaveConfig(m_Stage.GetIds_(wave), count))
                for (const SubWaveConfig& entry : group.SubWaves)
                    m_Plan.push_back({time += entry.Delay, entry.EnemyId, entry.EnemyCount});
            m_Enemies += count;
        }
    }

    void SendSoldiers()
    {
        for (;;) {
            const DRPlayer& row = m_Tables.Soldier(m_Setup.chapter, m_Setup.building, NextSlot(m_Setup, m_Sent));
            if (m_Food < row.MeatRequirement)
                return;
            m_Food -= row.MeatRequirement;
            ++m_Sent;
            const double angle = Uniform(0, 2 * M_PI);
            const bool shoots = row.AttackRadius > MostMeleeReach;
            m_Units.push_back({.enemy = false,
                               .x = shoots ? 2.5 : 3.5 + 1.5 * std::cos(angle),
                               .y = 1.5 * std::sin(angle) + (shoots ? Uniform(-1, 1) : 0),
                               .attack = row.DamageAmount * m_Setup.damage,
                               .health = row.MaxHealth * m_Setup.health,
                               .reach = row.AttackRadius,
                               .duration = row.ActionDuration,
                               .point = row.AttackPoint,
                               .coins = 0,
                               .wakes = m_Now + WakingTime});
        }
    }

    void SendEnemies(const Entry& entry)
    {
        const DREnemy& row = Tables::Get(m_Tables.enemies, entry.enemy);
        const bool shoots = row.AttackRadius > MostMeleeReach;
        for (int i = 0; i < entry.count; ++i)
            m_Units.push_back({.enemy = true,
                               .x = shoots ? 23 : EnemyBaseX + Uniform(-0.5, 0.5),
                               .y = Uniform(-1, 1) + (shoots ? Uniform(-1, 1) : 0),
                               .attack = row.DamageAmount * m_Stage.Addition,
                               .health = row.MaxHealth * m_Stage.Addition,
                               .reach = row.AttackRadius,
                               .duration = row.ActionDuration,
                               .point = row.AttackPoint,
                               .coins = row.DropCoin,
                               .wakes = m_Now + WakingTime});
    }

    static double Distance(const Unit& a, const Unit& b) { return std::hypot(a.x - b.x, a.y - b.y); }

    double DistanceToBase(const Unit& unit) const
    {
        return std::max(0.0, std::abs(unit.x - (unit.enemy ? PlayerBaseX : EnemyBaseX)) - HalfBase);
    }

    // The nearest opponent whose body touches the circle, or -1.
    int Nearest(const Unit& unit, double radius) const
    {
        int nearest = -1;
        double least = radius + BodyRadius;
        for (size_t i = 0; i < m_Units.size(); ++i) {
            const Unit& other = m_Units[i];
            if (other.enemy == unit.enemy || other.health <= 0 || other.wakes > m_Now)
                continue;
            if (const double distance = Distance(unit, other); distance < least) {
                least = distance;
                nearest = static_cast<int>(i);
            }
        }
        return nearest;
    }

    void StepUnit(Unit& unit)
    {
        unit.moving = false;
        if (unit.hitAt > 0 && m_Now >= unit.hitAt) {
            unit.hitAt = 0;
            Hit(unit);
        }
        if (unit.wakes > m_Now || unit.busyUntil > m_Now)
            return;

        unit.target = Nearest(unit, unit.reach);
        if (unit.target >= 0 || DistanceToBase(unit) <= unit.reach) {
            unit.busyUntil = m_Now + unit.duration;
            unit.hitAt = m_Now + unit.point;
            return;
        }
        Walk(unit, Nearest(unit, SearchRadius));
    }

    void Walk(Unit& unit, int towards)
    {
        unit.moving = true;
        if (towards < 0) {
            unit.x += (unit.enemy ? -WalkingSpeed : WalkingSpeed) * Step;
            return;
        }
        // Opponents at the same height stand 0.7 apart in depth, which slows a chase when it is nearly over.
        const Unit& other = m_Units[static_cast<size_t>(towards)];
        const double dx = other.x - unit.x, dy = other.y - unit.y, dz = dy + (unit.enemy ? -0.7 : 0.7);
        const double way = WalkingSpeed * Step / std::sqrt(dx * dx + dy * dy + dz * dz);
        unit.x += dx * way;
        unit.y += dy * way;
    }

    void Hit(const Unit& unit)
    {
        if (unit.target >= 0) {
            m_Units[static_cast<size_t>(unit.target)].health -= unit.attack;
            return;
        }
        if (unit.enemy) {
            m_PlayerBase -= unit.attack;
            return;
        }
        m_EnemyBase -= unit.attack;
        m_Coins += std::ceil(unit.attack / m_EnemyBaseFull * BaseCoins[m_Setup.stage]);
    }

    // Bodies press each other aside; who attacks stands ten times as firm.
    void PushApart()
    {
        for (size_t i = 0; i < m_Units.size(); ++i)
            for (size_t k = i + 1; k < m_Units.size(); ++k) {
                Unit &a = m_Units[i], &b = m_Units[k];
                const double distance = std::max(1e-3, Distance(a, b)), overlap = 2 * BodyRadius - distance;
                if (overlap <= 0 || a.wakes > m_Now || b.wakes > m_Now)
                    continue;
                const double massA = a.busyUntil > m_Now ? 100 : 10, massB = b.busyUntil > m_Now ? 100 : 10;
                const double push = 0.2 * overlap / distance / (massA + massB);
                const double dx = (a.x - b.x) * push, dy = (a.y - b.y) * push;
                a.x += dx * massB;
                a.y += dy * massB;
                b.x -= dx * massA;
                b.y -= dy * massA;
            }
    }

    void BuryTheDead()
    {
        std::vector<int> places(m_Units.size(), -1);
        size_t alive = 0;
        for (size_t i = 0; i < m_Units.size(); ++i) {
            if (m_Units[i].health > 0) {
                places[i] = static_cast<int>(alive);
                m_Units[alive++] = m_Units[i];
            } else if (m_Units[i].enemy) {
                m_Coins += m_Units[i].coins;
                // Choices come at a quarter, half and three quarters of the stage's enemies.
                ++m_Killed;
                m_Food += m_Setup.choiceFood * (m_Killed * 4 / m_Enemies - (m_Killed - 1) * 4 / m_Enemies);
            }
        }
        m_Units.resize(alive);
        for (Unit& unit : m_Units)
            if (unit.target >= 0 && (unit.target = places[static_cast<size_t>(unit.target)]) < 0)
                unit.hitAt = 0; // strikes the air
    }

    const Tables& m_Tables;
    const Setup& m_Setup;
    const DRBuilding& m_Stage;
    std::mt19937 m_Random;

    std::vector<Entry> m_Plan;
    size_t m_NextEntry = 0;
    std::vector<Unit> m_Units;
    double m_Now = 0, m_Food, m_Coins = 0;
    double m_PlayerBase, m_EnemyBase, m_EnemyBaseFull;
    int m_Enemies = 0, m_Killed = 0, m_Sent = 0;
};

} // namespace

int NextSlot(const Setup& setup, int sent)
{
    return sent % setup.units + 1;
}

double FoodPerSecond(const Tables& tables, const Setup& setup)
{
    return Tables::Get(tables.food, setup.foodUpgrades + 1).FoodSpeed * setup.food;
}

Result Fight(const Tables& tables, const Setup& setup, uint32_t seed)
{
    return Battle(tables, setup, seed).Run();
}

} // namespace balance
