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
constexpr double SearchRadius = 5, MostMeleeReach = 2;
constexpr double WakingTime = 1; // after its appearance a unit stands still
constexpr double TapTime = 0.5;  // between two soldiers who are sent

// How the soldiers and enemies of slot 1, 2 and 3 are built: all templates of a slot are alike.
struct Build
{
    double speed, radius;
};
constexpr Build Builds[] = {{}, {0.8, 0.5}, {0.72, 0.5}, {0.62, 0.7}};
constexpr Build HeroBuild{0.7, 0.55};

constexpr int BaseCoins[] = {0, 500, 4000, 32000, 256000, 2040000, 16400000}; // that the enemy's base holds, by stage

struct Unit
{
    bool enemy;
    double x, y;
    double attack, health;
    double reach, duration, point;
    double coins;
    Build build;
    int slot;

    double wakes;
    double busyUntil = 0;
    double hitAt = 0; // of the attack under way; 0 when it has landed
    int target = -1;  // place in the list, -1 = the other side's base
    double vx = 0, vy = 0;

    // Who attacks stands firm, and so do those who shoot.
    double Mass(double now) const { return (busyUntil > now ? 100 : 10) * (reach > MostMeleeReach ? 4 : 1); }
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
            SendSoldier();
            if (m_Setup.hero && !m_IsHeroSent && m_Now >= m_Setup.heroAt)
                SendHero();
            while (m_NextEntry < m_Plan.size() && m_Plan[m_NextEntry].time <= m_Now)
                SendEnemies(m_Plan[m_NextEntry++]);
            for (size_t i = 0; i < m_Units.size(); ++i)
                if (m_Units[i].health > 0)
                    StepUnit(m_Units[i]);
            PushApart();
            BuryTheDead();
        }
        return {m_EnemyBase <= 0, m_Now, m_Coins * m_Setup.coins};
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

    // Two holders for three shooters, who stand behind them; the wall breaker once the line has passed the middle.
    int ThoughtfulSlot() const
    {
        constexpr double middle = (PlayerBaseX + EnemyBaseX) / 2;
        int holders = 0, shooters = 0;
        bool isNearHouse = m_EnemyBase < m_EnemyBaseFull;
        for (const Unit& unit : m_Units) {
            if (unit.enemy)
                continue;
            holders += unit.slot == 1;
            shooters += unit.slot == 2;
            isNearHouse |= unit.x > middle;
        }
        if (isNearHouse && m_Setup.units == 3)
            return 3;
        if (m_Setup.units == 1 || m_Setup.spared == 2)
            return 1;
        return holders * 3 <= shooters * 2 && m_Setup.spared != 1 ? 1 : 2;
    }

    void SendSoldier()
    {
        if (m_Now < m_NextTap)
            return;
        const int slot = m_Setup.sends == Setup::Sends::WithThought   ? ThoughtfulSlot()
                         : m_Setup.sends == Setup::Sends::OnlyTheLast ? m_Setup.units
                                                                      : NextSlot(m_Setup, m_Sent);
        const DRPlayer& row = m_Tables.Soldier(m_Setup.chapter, m_Setup.building, slot);
        if (m_Food < row.MeatRequirement)
            return;
        m_Food -= row.MeatRequirement;
        m_NextTap = m_Now + TapTime;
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
                           .build = Builds[slot],
                           .slot = slot,
                           .wakes = m_Now + WakingTime});
    }

    // As strong as some of the first soldiers together.
    void SendHero()
    {
        m_IsHeroSent = true;
        const DRPlayer& row = m_Tables.Hero(m_Setup.hero);
        const DRPlayer& soldier = m_Tables.Soldier(m_Setup.chapter, m_Setup.building, 1);
        const double angle = Uniform(0, 2 * M_PI);
        m_Units.push_back(
            {.enemy = false,
             .x = 3.5 + 1.5 * std::cos(angle),
             .y = 1.5 * std::sin(angle),
             .attack = soldier.DamageAmount * row.DamageAmount * m_Setup.damage * (1 + m_Setup.heroDamage),
             .health = soldier.MaxHealth * row.MaxHealth * m_Setup.health * (1 + m_Setup.heroHealth),
             .reach = row.AttackRadius,
             .duration = row.ActionDuration,
             .point = row.AttackPoint,
             .coins = 0,
             .build = HeroBuild,
             .slot = 0,
             .wakes = m_Now + WakingTime});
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
                               .build = Builds[(entry.enemy - 1) % 100 % 3 + 1],
                               .slot = 0,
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
        double least = radius;
        for (size_t i = 0; i < m_Units.size(); ++i) {
            const Unit& other = m_Units[i];
            if (other.enemy == unit.enemy || other.health <= 0 || other.wakes > m_Now)
                continue;
            if (const double distance = Distance(unit, other) - other.build.radius; distance < least) {
                least = distance;
                nearest = static_cast<int>(i);
            }
        }
        return nearest;
    }

    void StepUnit(Unit& unit)
    {
        unit.vx = unit.vy = 0;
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
        unit.vx = unit.enemy ? -unit.build.speed : unit.build.speed;
        if (towards >= 0) {
            // Opponents at the same height stand 0.7 apart in depth, which slows a chase when it is nearly over.
            const Unit& other = m_Units[static_cast<size_t>(towards)];
            const double dx = other.x - unit.x, dy = other.y - unit.y, dz = dy + (unit.enemy ? -0.7 : 0.7);
            const double way = unit.build.speed / std::sqrt(dx * dx + dy * dy + dz * dz);
            unit.vx = dx * way;
            unit.vy = dy * way;
        }
        unit.x += unit.vx * Step;
        unit.y += unit.vy * Step;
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

    // Who walks is not held up: what would push him back pushes him aside.
    static void Push(Unit& unit, double x, double y)
    {
        if (const double back = -(x * unit.vx + y * unit.vy); back > 0) {
            const double side = std::copysign(1.0, y * unit.vx - x * unit.vy);
            const double share = back / (unit.vx * unit.vx + unit.vy * unit.vy);
            x += (unit.vx - unit.vy * side) * share;
            y += (unit.vy + unit.vx * side) * share;
        }
        unit.x += x;
        unit.y += y;
    }

    void PushApart()
    {
        for (size_t i = 0; i < m_Units.size(); ++i)
            for (size_t k = i + 1; k < m_Units.size(); ++k) {
                Unit &a = m_Units[i], &b = m_Units[k];
                const double distance = std::max(1e-3, Distance(a, b));
                const double overlap = a.build.radius + b.build.radius - distance;
                if (overlap <= 0)
                    continue;
                const double massA = a.Mass(m_Now), massB = b.Mass(m_Now);
                const double push = 6 * Step * overlap / distance / (massA + massB);
                const double x = (a.x - b.x) * push, y = (a.y - b.y) * push;
                Push(a, x * massB, y * massB);
                Push(b, -x * massA, -y * massA);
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
                m_Food += m_Setup.choice * FoodPerSecond(m_Tables, m_Setup) *
                          (m_Killed * 4 / m_Enemies - (m_Killed - 1) * 4 / m_Enemies);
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
    double m_Now = 0, m_NextTap = 0, m_Food, m_Coins = 0;
    double m_PlayerBase, m_EnemyBase, m_EnemyBaseFull;
    bool m_IsHeroSent = false;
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
