/*
 * Plays out one battle between soldiers and enemy waves in fixed steps, without any screen, and
 * reports whether the enemy's base fell, when, and what coins it brought. Fight builds a Battle,
 * whose constructor works out the bases, the food and a timed plan of enemies, and Run then
 * repeats one step until a base falls or time is up. In each step units are added first, then act,
 * are pushed apart, and the dead are removed last. Both sides share one list and remember targets
 * by place in it, so this order matters: the list must not change while units act, and removal has
 * to renumber the targets.
 */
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
// In seconds, like all times here. A battle that lasts this long ends without a win.
constexpr double LongestBattle = 600;

// The battlefield as the main scene has it.
constexpr double PlayerBaseX = 2.25, EnemyBaseX = 20.25, HalfBase = 2.5, FieldEdge = 6;
constexpr double SpawnX = 4.05, SpawnY = -1.6, SpawnRadius = 1.6, ShooterX = 2.5;
constexpr double EnemyY = -1.5, EnemyShooterX = 23;

// How units fight.
constexpr double MostMeleeReach = 2, ElbowRoom = 0.9, HalfDoor = 1;
constexpr double SplashShare = 0.9, ShotWidth = 0.1;
constexpr double WakingTime = 1; // after its appearance a unit stands still
constexpr double TapTime = 0.55; // between two soldiers who are sent

// The 0 in front lets the stage number serve as the index: stage 1 reads 500. The stage must lie
// between 0 and 6.
constexpr int BaseCoins[] = {0, 500, 4000, 32000, 256000, 2040000, 16400000}; // that the enemy's base holds, by stage

// MakeUnit names just the fields that come from the table row. The others without a default start
// at zero, so a soldier has enemy == false and no coins.
struct Unit
{
    bool enemy;
    Kind kind;
    int home;
    double x, y;
    double attack, health;
    double reach, duration, point, splash;
    double coins;
    Build build;

    // Until this time the unit does not act and cannot be found as a target, though it is pushed
    // about like the rest.
    double wakes;
    // End of the attack under way. Until then the unit neither walks nor starts another attack.
    double busyUntil = 0;
    double hitAt = 0;  // of the attack under way; 0 when it has landed
    int target = Base; // place in the list
    // Where the target was last seen. It lets a shot land there after the target has been removed
    // from the list.
    double aimX = 0, aimY = 0;
    // Set on striking the base and cleared on turning to a unit, so that whoever has found a spot
    // does not wander on between blows.
    bool hasPlaceAtBase = false;
    // The walking speed in this step, zero for those who stand. Push reads it to tell the two
    // apart.
    double vx = 0, vy = 0;

    static constexpr int Base = -1, Gone = -2; // targets: the other side's base, and somebody who has died meanwhile

    bool Shoots() const { return reach > MostMeleeReach; }

    // Who attacks stands firm, and so do those who shoot.
    double Mass(double now) const { return (busyUntil > now ? 100 : 10) * (Shoots() ? 4 : 1); }
};

// Serves soldiers, heroes and enemies, whose rows share these column names. The attack and health
// passed in are factors, not amounts.
template <class Row>
Unit MakeUnit(const Row& row, double attack, double health)
{
    return {.attack = row.DamageAmount * attack,
            .health = row.MaxHealth * health,
            .reach = row.AttackRadius,
            .duration = row.ActionDuration,
            .point = row.AttackPoint,
            .splash = row.SputteringRadius};
}

// Good for a single Run. It keeps references to the tables and the setup, which must outlive it.
class Battle
{
public:
    Battle(const Tables& tables, const Setup& setup, uint32_t seed)
        : m_Tables(tables), m_Setup(setup), m_Stage(tables.Stage(setup.chapter, setup.stage)), m_Random(seed)
    {
        m_EnemyBase = m_EnemyBaseFull = m_Stage.MaxHealth * m_Stage.Addition;
        // The key joins three numbers: chapter 2, building 3 gives 40203. The house below is found
        // likewise: building 3 with 4 health upgrades gives 304.
        const DRBuilding& home = Tables::Get(tables.buildings, 40000 + setup.chapter * 100 + setup.building);
        m_PlayerBase =
            Tables::Get(tables.houses, setup.building * 100 + setup.healthUpgrades).BuildBlood * home.Addition;
        m_Food = home.Food + setup.extraFood;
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
            // The plan is in order of time, so looking at the next entry is enough. The loop lets
            // several entries that are due in the same step come together.
            while (m_NextEntry < m_Plan.size() && m_Plan[m_NextEntry].time <= m_Now)
                SendEnemies(m_Plan[m_NextEntry++]);
            // A unit struck down earlier in this pass is still in the list, but no longer acts.
            for (size_t i = 0; i < m_Units.size(); ++i)
                if (m_Units[i].health > 0)
                    StepUnit(m_Units[i]);
            PushApart();
            BuryTheDead();
        }
        // If both bases fall in the same step, it counts as a win, since the enemy's base alone is
        // asked.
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
            // Delays add up over groups and waves alike: 2 and 3 in one wave and 5 in the next
            // give entries at 2, 5 and 10 s.
            for (const WaveConfigs& group : ParseSubWaveConfig(m_Stage.GetIds_(wave), count))
                for (const SubWaveConfig& entry : group.SubWaves)
                    m_Plan.push_back({time += entry.Delay, entry.EnemyId, entry.EnemyCount});
            m_Enemies += count;
        }
    }

    // What a rule gets to see. Places are scaled so that the player's base is at 0 and the enemy's
    // at 1: x = 11.25 becomes 0.5.
    Field Look() const
    {
        Field field;
        for (const Unit& unit : m_Units)
            (unit.enemy ? field.enemies : field.soldiers)
                .push_back(
                    {unit.kind, static_cast<float>((unit.x - PlayerBaseX) / (EnemyBaseX - PlayerBaseX)), unit.home});
        return field;
    }

    void SendSoldier()
    {
        if (m_Now < m_NextTap)
            return;
        // Set before the checks below, so a try that fails for want of food also costs the full
        // wait. m_Sent grows after paying, so NextSlot keeps naming the same soldier until there
        // is food for him.
        m_NextTap = m_Now + TapTime;
        const int slot = m_Setup.rule ? m_Setup.rule->next(Look(), m_Sent) : NextSlot(m_Setup, m_Sent);
        if (slot == Nobody)
            return;
        const DRPlayer& row = m_Tables.Soldier(m_Setup.chapter, m_Setup.building, slot);
        if (m_Food < row.MeatRequirement)
            return;
        m_Food -= row.MeatRequirement;
        ++m_Sent;
        Appear(MakeUnit(row, m_Setup.damage, m_Setup.health), Kind(slot),
               m_Tables.BuildOf("Player/" + std::to_string(row.AssetName)));
    }

    // As strong as some of the first soldiers together.
    void SendHero()
    {
        m_IsHeroSent = true;
        const DRPlayer& row = m_Tables.Hero(m_Setup.hero);
        const DRPlayer& soldier = m_Tables.Soldier(m_Setup.chapter, m_Setup.building, 1);
        // The hero's row counts in first soldiers: a DamageAmount of 5, a soldier's 10 and a
        // heroDamage of 0.5 give 5 * 10 * 1.5 = 75, before the setup's own factor.
        Appear(MakeUnit(row, soldier.DamageAmount * m_Setup.damage * (1 + m_Setup.heroDamage),
                        soldier.MaxHealth * m_Setup.health * (1 + m_Setup.heroHealth)),
               Giant, m_Tables.BuildOf("Player/" + std::to_string(row.AssetName)));
    }

    void Appear(Unit soldier, Kind kind, const Build& build)
    {
        const double angle = Uniform(0, 2 * M_PI);
        soldier.kind = kind;
        soldier.build = build;
        // Others appear on a circle around the spawn point. Shooters share one x and take from the
        // circle just their height, spread by up to 1 more.
        soldier.x = soldier.Shoots() ? ShooterX : SpawnX + SpawnRadius * std::cos(angle);
        soldier.y = SpawnY + SpawnRadius * std::sin(angle) + (soldier.Shoots() ? Uniform(-1, 1) : 0);
        soldier.wakes = m_Now + WakingTime;
        m_Units.push_back(soldier);
    }

    void SendEnemies(const Entry& entry)
    {
        const DREnemy& row = Tables::Get(m_Tables.enemies, entry.enemy);
        for (int i = 0; i < entry.count; ++i) {
            Unit enemy = MakeUnit(row, m_Stage.Addition, m_Stage.Addition);
            enemy.enemy = true;
            enemy.kind = KindOf(entry.enemy);
            enemy.home = HomeOf(entry.enemy);
            enemy.build = m_Tables.BuildOf("Enemy/" + std::to_string(entry.enemy));
            enemy.coins = row.DropCoin;
            enemy.x = enemy.Shoots() ? EnemyShooterX : EnemyBaseX + Uniform(-0.5, 0.5);
            enemy.y = EnemyY + Uniform(-1, 1) + (enemy.Shoots() ? Uniform(-1, 1) : 0);
            enemy.wakes = m_Now + WakingTime;
            m_Units.push_back(enemy);
        }
    }

    bool IsAwake(const Unit& unit) const { return unit.health > 0 && unit.wakes <= m_Now; }

    // The nearest of a side whose body touches the circle, or nullptr.
    const Unit* Nearest(double x, double y, bool enemy, double radius) const
    {
        const Unit* nearest = nullptr;
        double least = 1e9;
        for (const Unit& unit : m_Units) {
            // The body's radius widens the circle: with a radius of 2 and a body of 0.3, a unit is
            // found up to 2.3 away. Squares are compared to spare the root.
            const double touches = radius + unit.build.radius, dx = unit.x - x, dy = unit.y - y;
            const double distance = dx * dx + dy * dy;
            if (unit.enemy == enemy && distance < least && distance <= touches * touches && IsAwake(unit)) {
                least = distance;
                nearest = &unit;
            }
        }
        return nearest;
    }
    const Unit* NearestFoe(const Unit& unit, double radius) const
    {
        return Nearest(unit.x, unit.y, !unit.enemy, radius);
    }

    static double BaseOf(bool enemy) { return enemy ? EnemyBaseX : PlayerBaseX; }

    // Whoever comes to a house where others strike already goes on past them.
    bool GoesOnAlongBase(const Unit& unit) const
    {
        // Who already has a place, stands in the upper half or is right at the door stays. Others
        // move on while a comrade in mid-attack is within elbow room.
        if (unit.hasPlaceAtBase || unit.y > 0 || std::abs(unit.x - BaseOf(!unit.enemy)) < HalfDoor)
            return false;
        return std::ranges::any_of(m_Units, [&](const Unit& other) {
            return &other != &unit && other.enemy == unit.enemy && IsAwake(other) && other.busyUntil > m_Now &&
                   std::hypot(other.x - unit.x, other.y - unit.y) <= ElbowRoom + other.build.radius;
        });
    }

    void StepUnit(Unit& unit)
    {
        unit.vx = unit.vy = 0;
        // Comes before the check for being busy, because a blow usually lands while its attack
        // still lasts and would otherwise be held back.
        if (unit.hitAt > 0 && m_Now >= unit.hitAt) {
            unit.hitAt = 0;
            Hit(unit);
        }
        if (unit.wakes > m_Now || unit.busyUntil > m_Now)
            return;

        const Unit* foe = NearestFoe(unit, unit.build.search);
        // Foes are sought within sight first and then within reach, so a unit that sees nobody
        // goes for the base even if its weapon would carry further.
        if (const Unit* reached = foe ? NearestFoe(unit, unit.reach) : nullptr) {
            unit.hasPlaceAtBase = false;
            Attack(unit, static_cast<int>(reached - m_Units.data()));
            return;
        }
        // Measured to the front of the base: with a reach of 1 a soldier strikes from x = 20.25 -
        // 2.5 - 1 = 16.75 onwards.
        if (std::abs(unit.x - BaseOf(!unit.enemy)) - HalfBase <= unit.reach && !GoesOnAlongBase(unit)) {
            unit.hasPlaceAtBase = true;
            Attack(unit, Unit::Base);
            return;
        }
        Walk(unit, foe);
    }

    void Attack(Unit& unit, int target)
    {
        unit.target = target;
        unit.busyUntil = m_Now + unit.duration;
        unit.hitAt = m_Now + unit.point;
    }

    void Walk(Unit& unit, const Unit* foe)
    {
        unit.vx = unit.enemy ? -unit.build.speed : unit.build.speed;
        if (foe) {
            // Opponents at the same height stand 0.7 apart in depth, which slows a chase when it is nearly over.
            const double dx = foe->x - unit.x, dy = foe->y - unit.y, dz = dy + (unit.enemy ? -0.7 : 0.7);
            // A foe level with the unit and 0.7 ahead gives a root of 0.99, so about 71% of the
            // speed is left. The root cannot be zero, as dy and dz are not zero together.
            const double way = unit.build.speed / std::sqrt(dx * dx + dy * dy + dz * dz);
            unit.vx = dx * way;
            unit.vy = dy * way;
        }
        unit.x += unit.vx * Step;
        unit.y = std::clamp(unit.y + unit.vy * Step, -FieldEdge, FieldEdge);
    }

    void Hit(Unit& unit)
    {
        if (unit.target == Unit::Base) {
            HitBase(unit);
            return;
        }
        Unit* victim = unit.target == Unit::Gone ? nullptr : &m_Units[static_cast<size_t>(unit.target)];
        if (victim && victim->health > 0) {
            unit.aimX = victim->x;
            unit.aimY = victim->y;
        } else if (!unit.Shoots())
            return; // strikes the air
        // What the victim could still take: an attack of 50 on 30 health deals 30, and a shot has
        // 20 left. For a victim who is dead or gone it is 0, so the whole shot is left.
        const double dealt = victim ? std::clamp(victim->health, 0.0, unit.attack) : 0;
        if (victim)
            victim->health -= unit.attack;
        if (unit.splash > 0)
            Splash(unit, victim);
        // What a shot has left is for whoever else stands there.
        if (!unit.Shoots() || dealt >= unit.attack)
            return;
        // The victim is dead by now, and Nearest passes over the dead, so this finds somebody
        // else.
        if (const Unit* next = Nearest(unit.aimX, unit.aimY, !unit.enemy, ShotWidth))
            m_Units[static_cast<size_t>(next - m_Units.data())].health -= unit.attack - dealt;
    }

    void Splash(const Unit& unit, const Unit* struck)
    {
        for (Unit& other : m_Units) {
            const double distance = std::hypot(other.x - unit.aimX, other.y - unit.aimY);
            // Harm falls evenly with distance: an attack of 100 with a splash of 2 costs a unit 1
            // away 100 * 0.9 * 0.5 = 45. The one struck directly is left out, having paid already.
            if (other.enemy != unit.enemy && &other != struck && IsAwake(other) && distance < unit.splash)
                other.health -= unit.attack * SplashShare * (1 - distance / unit.splash);
        }
    }

    void HitBase(const Unit& unit)
    {
        if (unit.enemy) {
            m_PlayerBase -= unit.attack;
            return;
        }
        m_EnemyBase -= unit.attack;
        // Each blow pays its share of the full base, rounded up: 7 of 1000 in stage 1 is 3.5, so 4
        // coins.
        m_Coins += std::ceil(unit.attack / m_EnemyBaseFull * BaseCoins[m_Setup.stage]);
    }

    // Who walks is not held up: what would push him back pushes him aside.
    static void Push(Unit& unit, double x, double y)
    {
        // Takes the part of the push that runs against the walk and turns it sideways. Walking at
        // (1, 0), a push of (-0.2, 0.05) becomes (0, 0.25). For a unit that stands, back is 0,
        // which also avoids dividing by zero below.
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
                const double reach = a.build.radius + b.build.radius;
                if (std::abs(a.x - b.x) >= reach || std::abs(a.y - b.y) >= reach)
                    continue;
                // The lower limit avoids dividing by zero when two units stand on the same spot.
                const double distance = std::max(1e-3, std::hypot(a.x - b.x, a.y - b.y));
                const double overlap = reach - distance;
                if (overlap <= 0)
                    continue;
                const double massA = a.Mass(m_Now), massB = b.Mass(m_Now);
                // A fifth of the overlap (6 / 30) is undone per step, and the lighter unit gives
                // way more: with an overlap of 0.1 and masses 10 and 40, they move 0.016 and
                // 0.004.
                const double push = 6 * Step * overlap / distance / (massA + massB);
                const double x = (a.x - b.x) * push, y = (a.y - b.y) * push;
                Push(a, x * massB, y * massB);
                Push(b, -x * massA, -y * massA);
            }
    }

    void BuryTheDead()
    {
        // Must run before the list is closed up, while the targets' places still hold and the dead
        // can still be looked up.
        for (Unit& unit : m_Units)
            if (unit.hitAt > 0 && unit.target >= 0) {
                const Unit& target = m_Units[static_cast<size_t>(unit.target)];
                unit.aimX = target.x;
                unit.aimY = target.y;
            }
        // Maps old places to new ones: alive, dead, alive becomes 0, Gone, 1.
        std::vector<int> places(m_Units.size(), Unit::Gone);
        size_t alive = 0;
        for (size_t i = 0; i < m_Units.size(); ++i) {
            if (m_Units[i].health > 0) {
                places[i] = static_cast<int>(alive);
                m_Units[alive++] = m_Units[i];
            } else if (m_Units[i].enemy) {
                m_Coins += m_Units[i].coins;
                // Choices come at a quarter, half and three quarters of the stage's enemies.
                ++m_Killed;
                // Whole-number division gives 1 when a kill crosses a quarter. Of 10 enemies the
                // third does: 12 / 10 - 8 / 10 = 1 - 0. The choice is worth that many seconds of
                // food.
                m_Food += m_Setup.choice * FoodPerSecond(m_Tables, m_Setup) *
                          (m_Killed * 4 / m_Enemies - (m_Killed - 1) * 4 / m_Enemies);
            }
        }
        m_Units.resize(alive);
        // Base and Gone are negative and stay as they are. Places left over from finished attacks
        // are renumbered too, so none points past the end.
        for (Unit& unit : m_Units)
            if (unit.target >= 0)
                unit.target = places[static_cast<size_t>(unit.target)];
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
    // m_Sent counts soldiers who were paid for, not the hero.
    int m_Enemies = 0, m_Killed = 0, m_Sent = 0;
};

} // namespace

int NextSlot(const Setup& setup, int sent)
{
    // Goes round the slots: with 3 units it gives 1, 2, 3, 1. There must be at least one unit.
    return sent % setup.units + 1;
}

double FoodPerSecond(const Tables& tables, const Setup& setup)
{
    // Rows count from 1, so a player without upgrades reads row 1.
    return Tables::Get(tables.food, setup.foodUpgrades + 1).FoodSpeed * setup.food;
}

Result Fight(const Tables& tables, const Setup& setup, uint32_t seed)
{
    return Battle(tables, setup, seed).Run();
}

} // namespace balance
