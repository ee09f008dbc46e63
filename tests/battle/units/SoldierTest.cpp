// How soldiers walk, choose whom to fight, and land their blows.

#include "battle/GameManager.h"
#include "battle/bases/BaseHealth.h"
#include "battle/bases/BaseManager.h"
#include "battle/buffs/SkillCast.h"
#include "battle/entities/EntityExtension.h"
#include "battle/shots/Weapon.h"
#include "battle/units/Battle.h"
#include "battle/units/GFPlayer.h"
#include "battle/units/GFPlayerManager.h"
#include "battle/units/PlayerHealth.h"
#include "core/GameEntry.h"
#include "state/BattleState.h"
#include "state/CurrencyManager.h"

#include <cmath>
#include <map>

namespace Corvane
{
namespace
{

// The tests put Dummy targets on the field, send soldiers at them and let the driver run the
// battle for a time or until something has happened. They then compare what a Dummy has recorded,
// its hits with time and damage and the damage booked on it but not yet landed, or where the
// soldiers stand. Values of a row are changed before the soldier who uses it is sent. The crowd
// tests show their soldiers through EntityExtension and keep the ids, by which they find them
// again at the end.
constexpr int SpearThrower = 100102, Brute = 100103, Spear = 100101;

using Soldiers = Battle;

// The cast yields null for whatever is not a Weapon, and for an empty entry too, so those add
// nothing.
size_t CountProjectiles()
{
    size_t count = 0;
    for (const auto& entity : GameEntry::Entity->GetAllLoadedEntities())
        count += dynamic_cast<Weapon*>(entity.Get()) != nullptr;
    return count;
}

// AttackPoint is the time from the start of an attack to its hit, ActionDuration the time from one
// hit to the next. With 0.6 and 1.2 the hits fall at 0.6, 1.8 and 3.0 seconds, so four seconds
// hold the three that are asked for.
TEST_F(Soldiers, StrikeInTheRhythmOfTheirRow)
{
    DRPlayer& row = Row(Clubman);
    row.AttackPoint = 0.6f;
    row.ActionDuration = 1.2f;
    Dummy& target = Dummy::Place({8, 0}, 1000);
    Player& soldier = Send(row, {6, 0}, 10);
    driver.Until([&] { return soldier.IsAttacking(); }, 5, "he did not attack");
    const double begin = Now();
    EXPECT_TRUE(target.hits.empty());
    driver.Wait(4);
    ASSERT_GE(target.hits.size(), 3u);
    EXPECT_NEAR(target.hits[0].time - begin, 0.6, 0.03);
    EXPECT_NEAR(target.hits[1].time - target.hits[0].time, 1.2, 0.06);
    EXPECT_EQ(target.hits[0].damage, 10);
}

TEST_F(Soldiers, ShootSoThatTheHitLandsInTime)
{
    constexpr float Raises = 0.55f; // his arm, until the spear leaves it
    // Read from the weapon's row, so that the expected times follow the table when the flight is
    // changed there.
    const float flies = GameEntry::DataTable->GetDataRow<DRWeapon>(Spear)->FlyTimes;
    DRPlayer& row = Row(SpearThrower);
    // The attack point means the landing, not the throw: the spear has to leave after 0.55 seconds
    // for its flight to end in time.
    row.AttackPoint = Raises + flies;
    row.ActionDuration = 1.5f + flies;
    Dummy& target = Dummy::Place({12, 1}, 15);
    Player& soldier = Send(row, {6, 0}, 10);
    // The flight time above is that of this one weapon; with another in his hand the times below
    // would mean nothing.
    ASSERT_EQ(static_cast<int>(soldier.weaponId), Spear);
    driver.Until([&] { return soldier.IsAttacking(); }, 5, "he did not attack");
    const double begin = Now();
    const float stood = soldier.Object().Position().x;
    EXPECT_LT(stood, 8.5f) << "he shoots from afar";
    // The damage is booked on the target as soon as the attack begins, before anything flies, and
    // is taken off again when the spear lands.
    EXPECT_EQ(target.GetPendingDamage(), 10);

    driver.Until([] { return CountProjectiles() == 1; }, 2, "nothing flies");
    EXPECT_NEAR(Now() - begin, Raises, 0.05);
    driver.Until([&] { return !target.hits.empty(); }, 2, "the spear did not land");
    EXPECT_NEAR(Now() - begin, Raises + flies, 0.07);
    EXPECT_EQ(target.GetPendingDamage(), 0);
    // Compared exactly: from the start of the attack until the hit he must not move at all.
    EXPECT_EQ(soldier.Object().Position().x, stood);
}

TEST_F(Soldiers, GoOnToTheNextAndThenToTheBase)
{
    // From where he starts this one is 2.5 units away and the other about 4.3, so the order in
    // which they fall is settled by distance.
    Dummy& near = Dummy::Place({8, 0}, 10);
    Dummy& far = Dummy::Place({9, 2.5f}, 10);
    Player& soldier = Send(Row(Clubman), {5.5f, 0}, 10);
    driver.Until([&] { return near.IsDead(); }, 6, "the nearer one lives");
    EXPECT_TRUE(far.hits.empty());
    driver.Until([&] { return far.IsDead(); }, 8, "the other one lives");
    driver.Wait(1);

    const engine::Vec3 before = soldier.Object().Position();
    driver.Wait(1);
    const engine::Vec3 after = soldier.Object().Position();
    // Exactly one second lies between the two positions, so the way he made equals his speed, and
    // all of it goes along x.
    EXPECT_NEAR(after.x - before.x, soldier.movementSpeed, 0.03);
    EXPECT_EQ(after.y, before.y) << "a base is as tall as the field";
    // Depth follows height, so that z has to be right wherever he walks.
    EXPECT_EQ(after.z, after.y - 11.7f);
}

// He stands where he could strike it, but only the living count there.
TEST_F(Soldiers, WaitAtAHouseThatCannotFall)
{
    // Set before he is sent, so that he meets the house under the rules of this level from his
    // first step.
    GameManager::Instance()->SetCurLevelType(LevelType::ZombieLevel);
    Player& soldier = Send(Row(Clubman), {14, 0}, 10);
    driver.Wait(3);
    const float waits = soldier.Object().Position().x;
    EXPECT_NEAR(waits, 16, 0.3);
    EXPECT_FALSE(soldier.IsAttacking());
    EXPECT_FALSE(driver.Find("BloodNum"));
    driver.Wait(1);
    // An exact comparison, since even a slow creep towards the house would be wrong.
    EXPECT_EQ(soldier.Object().Position().x, waits);

    // Comes only once he has settled, about three units away from him: waiting at the house must
    // not keep him from a living target.
    Dummy& thrower = Dummy::Place({17, 3}, 10);
    driver.Until([&] { return thrower.IsDead(); }, 5, "he does not mind him");
}

// The table of what those around a hit of 100 take, with a splash that reaches 2 units.
TEST_F(Soldiers, SplashWeakensWithTheDistance)
{
    DRPlayer& row = Row(Clubman);
    row.SputteringRadius = 2;
    Dummy& target = Dummy::Place({8, 0}, 1000);
    Dummy& beside = Dummy::Place({8, 1}, 1000);
    Dummy& edge = Dummy::Place({8, -2.2f}, 1000);
    // From here the target is nearest, at 1.7 units against 1.97 and 2.78, so it takes the blow
    // itself and the others can only be splashed.
    Send(row, {6.3f, 0}, 100);
    driver.Until([&] { return !target.hits.empty(); }, 5, "he did not strike");
    EXPECT_EQ(target.hits[0].damage, 100);
    ASSERT_EQ(beside.hits.size(), 1u);
    // One unit away is half the radius and leaves about 45 of 100. The third one, at 2.2 units,
    // lies beyond the radius of 2 and takes nothing.
    EXPECT_NEAR(beside.hits[0].damage, 45, 1);
    EXPECT_TRUE(edge.hits.empty());
}

// A shot that never flies gives back what it has booked; a blow that was already coming lands on nobody else.
TEST_F(Soldiers, TakeTheirAttackWithThem)
{
    Dummy& target = Dummy::Place({10, 0}, 100);
    Player& thrower = Send(Row(SpearThrower), {6.5f, 0}, 10);
    // Stops at the first booking, while his arm is still raised, so that he dies between aiming
    // and throwing.
    driver.Until([&] { return target.GetPendingDamage() > 0; }, 5, "he did not aim");
    thrower.playerHealth->TakeDamage({.AttackerName = "", .BaseDamage = 1e9});
    // Asked before any time passes: the booking must go with his death, not at some later frame.
    // The second that follows would show a spear that left all the same.
    EXPECT_EQ(target.GetPendingDamage(), 0);
    driver.Wait(1);
    EXPECT_TRUE(target.hits.empty());
    EXPECT_EQ(CountProjectiles(), 0u);
}

TEST_F(Soldiers, LeaveNothingBehind)
{
    const auto count = [] {
        return std::vector<size_t>{BattleState::OnPlayerDeath.Count(),
                                   SkillCast::OnBattleSkillMorale.Count(),
                                   GameManager::OnBattleWin.Count(),
                                   GameManager::OnBattleFail.Count(),
                                   engine::Routines::Count(),
                                   GameEntry::Entity->GetAllLoadedEntities().size(),
                                   static_cast<size_t>(GFPlayerManager::PlayerCount())};
    };
    driver.Wait(1);
    // Taken before the target is placed, and compared after it is destroyed, so that only what the
    // soldiers leave can make a difference.
    const std::vector<size_t> before = count();
    Dummy& target = Dummy::Place({8, 0}, 1e9);
    for (int i = 0; i < 2; ++i) { // the second time they come from the pool
        for (int slot = 1; slot <= 3; ++slot)
            Send(Row(100100 + slot), {6, static_cast<float>(slot) - 2}, 10);
        EXPECT_EQ(GFPlayerManager::PlayerCount(), 3);
        driver.Wait(3);
        for (const auto& entity : GameEntry::Entity->GetAllLoadedEntities())
            if (auto* health = entity ? entity->Object().Get<PlayerHealth>() : nullptr)
                health->TakeDamage({.BaseDamage = 1e9});
        driver.Wait(17); // until the last cloud of dust has settled
    }
    target.Object().Destroy();
    EXPECT_EQ(count(), before);
}

// A siege stays a picture: everybody strikes, the house can be seen, and the crowd is wide instead of high.
TEST_F(Soldiers, SpreadBeforeAHouse)
{
    // So much health that the house outlasts sixty soldiers, who arrive over thirty seconds and
    // strike for ten more.
    BaseManager::Instance()->EnemyBase->Object().Get<BaseHealth>()->currentHealth = 1e9;
    std::vector<int> ids;
    for (int i = 0; i < 60; ++i) {
        auto data = Data(Row(Clubman + i % 3), {8 + static_cast<float>(i % 6), -1}, 10, 100);
        // Noted before the data is moved away, as it must not be read afterwards.
        ids.push_back(data->Id);
        EntityExtension::ShowGFPlayer(std::move(data));
        driver.Wait(0.5);
    }
    driver.Wait(10);

    const float wall = BaseManager::Instance()->EnemyBase->Object().Position().x - 2.5f;
    int strike = 0;
    std::map<int, int> columns;
    for (const int id : ids) {
        const Player& soldier = *Entity::GetGameEntity(id)->Object().Get<Player>();
        const engine::Vec2 place = soldier.Object().Position().XY();
        strike += soldier.IsAttacking();
        // The cast cuts off the fraction, so a column is one unit wide: 12.0 and 12.9 both count
        // as 12.
        ++columns[static_cast<int>(place.x)];
        EXPECT_LT(place.y, 4.1f) << "he stands above the ground";
        // Whoever is further in than the front of the wall must be below the house, whose lower
        // edge lies at about 0.
        EXPECT_TRUE(place.x < wall + 0.1f || place.y < 0.1f)
            << "he stands in the wall, at " << place.x << ", " << place.y;
    }
    EXPECT_GE(strike, 55);
    // A demand of its own: with at most fifteen in a column, sixty soldiers would fit into four.
    EXPECT_GE(columns.size(), 8u);
    for (const auto& [x, soldiers] : columns)
        EXPECT_LE(soldiers, 15) << "at " << x;
}

// Nobody strikes his own house, but it stands in the way.
TEST_F(Soldiers, GoAroundTheCornersOfAHouse)
{
    const float wall = BaseManager::Instance()->PlayerBase->Object().Position().x + 2.5f;
    // Pairs of start and goal, each with a corner of the house between them. Some begin right on
    // the wall or a few hundredths from an edge, where a small error in the way around would leave
    // him stuck.
    const engine::Vec2 ways[][2] = {{{wall - 1.5f, 0}, {wall + 0.1f, 3.9f}},
                                    {{wall, 1.5f}, {wall - 4, -0.3f}},
                                    {{wall - 0.03f, 0}, {wall, 3.9f}}, // straight above, but for the corner
                                    {{wall, 0.04f}, {wall - 4, 0}}};
    for (const auto& [from, to] : ways) {
        Dummy& target = Dummy::Place(to, 1e9);
        const Player& soldier = Send(Row(Clubman), from);
        // As he does not strike his own house, attacking means that he has come within reach of
        // the target.
        driver.Until([&] { return soldier.IsAttacking(); }, 6, "he does not get around the corner");
        // Both are cleared away before the next pair, since a target left standing could draw the
        // next soldier off his way.
        GameEntry::Entity->HideEntity(soldier.gfPlayer->Id());
        target.Object().Destroy();
    }
}

// Between a wall and comrades who stand, somebody would wait for as long as they do.
TEST_F(Soldiers, MakeTheirWayWhereComradesLeaveNone)
{
    GameManager::Instance()->SetCurLevelType(LevelType::ZombieLevel);
    const float wall = BaseManager::Instance()->PlayerBase->Object().Position().x + 2.5f;
    // Turned to stone as soon as they are sent, so they never step aside. Those at heights 2.1 and
    // 0.8 stand on the line of the wall itself and close the direct way down along it.
    for (const engine::Vec2 place : {engine::Vec2(0, 2.1f), {0.75f, 1.3f}, {1.5f, 3.5f}, {1.5f, 1.9f}, {0, 0.8f}})
        Send(Row(Brute), engine::Vec2(wall, 0) + place).EnterPetrifyBuffState();
    Dummy::Place({wall - 2, 0}, 1e9);
    const Player& soldier = Send(Row(Clubman), {wall, 3.1f});
    driver.Until([&] { return soldier.IsAttacking(); }, 18, "he stays behind them");
}

// Everybody makes room for everybody, and whoever can reach somebody fights.
TEST_F(Soldiers, FightAsACrowd)
{
    std::vector<Dummy*> targets;
    for (int i = 0; i < 3; ++i)
        targets.push_back(&Dummy::Place({14, static_cast<float>(i) * 3 - 3}, 1e9));
    std::vector<int> ids;
    for (int i = 0; i < 36; ++i) {
        // Eighteen different rows, each used twice, and all of them start at the same point, so
        // the crowd first has to push itself apart.
        auto data = Data(Row(Clubman + i % 18), {3.5f, 0}, 10, 100);
        ids.push_back(data->Id);
        EntityExtension::ShowGFPlayer(std::move(data));
    }
    driver.Wait(20);

    std::vector<Player*> soldiers;
    std::vector<bool> fought(ids.size());
    for (const int id : ids)
        soldiers.push_back(Entity::GetGameEntity(id)->Object().Get<Player>());
    // Looks at two seconds' worth of frames instead of one, because a soldier who is between two
    // blows would seem idle in a single frame.
    for (int frame = 0; frame < 120; ++frame) {
        driver.Frames(1);
        for (size_t i = 0; i < soldiers.size(); ++i)
            fought[i] = fought[i] || soldiers[i]->IsAttacking();
    }

    for (size_t i = 0; i < soldiers.size(); ++i) {
        const engine::Vec2 place = soldiers[i]->Object().Position().XY();
        // Stops below i, so that each pair is compared once and nobody with himself.
        for (size_t k = 0; k < i; ++k)
            EXPECT_GT((soldiers[k]->Object().Position().XY() - place).Length(), 0.3f) << i << " stands on " << k;
        const float reach = soldiers[i]->gfPlayer->GetPlayerData()->DrPlayer->AttackRadius;
        for (const Dummy* target : targets) {
            // Only those who have a target within reach must have fought; the rest may wait behind
            // them.
            if ((target->Object().Position().XY() - place).Length() < reach) {
                EXPECT_TRUE(fought[i]) << i << " does nothing";
            }
        }
    }
    // Without this the test would also pass if nobody had come within reach of a target.
    EXPECT_GE(std::ranges::count(fought, true), 20);
}

} // namespace
} // namespace Corvane
