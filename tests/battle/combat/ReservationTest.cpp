// What shots in flight have booked, and what it means to those who look for a target.

#include "battle/combat/BattleCombatTargeting.h"
#include "battle/combat/Victim.h"
#include "engine/base/Clock.h"
#include "engine/physics/Physics.h"
#include "engine/scene/World.h"

#include <gtest/gtest.h>

namespace Corvane
{
namespace
{

using Booking = BattleDamageReservation;

// The clock and the bookings are shared by the whole process, so both are reset before a test. The
// victim is placed earlier still, because a member's initializer runs ahead of the constructor's
// body.
class Reservation : public testing::Test
{
protected:
    Reservation()
    {
        engine::Clock::Reset();
        Booking::Reset();
    }
    ~Reservation() override { engine::World::Clear(); }

    // Moves the clock in steps of 0.05 s, 20 to a second, rounded so that 0.15 gives 3 steps. The
    // bookings are ticked once, at the end. Pass(0) therefore moves no time but still ticks.
    static void Pass(double seconds)
    {
        for (int i = 0; i < static_cast<int>(seconds * 20 + 0.5); ++i)
            engine::Clock::Advance(0.05);
        Booking::Tick();
    }

    Victim& victim = Victim::Place({0, 0});
};

TEST_F(Reservation, BooksNoMoreThanThereIsHealth)
{
    EXPECT_EQ(victim.CheckDeadMark(60, 9), 1);
    EXPECT_FALSE(victim.IsDeadMark());
    // Of the second 60 only 40 are booked, since the health is 100 and 60 are taken. The number
    // returned names the booking, and 0 means that none was made.
    EXPECT_EQ(victim.CheckDeadMark(60, 9), 2);
    EXPECT_EQ(victim.pending, 100);
    EXPECT_TRUE(victim.IsDeadMark());
    EXPECT_EQ(victim.CheckDeadMark(30, 9), 0) << "nothing is left";

    Booking::Release(victim, 7); // there is none
    Booking::Release(victim, 1);
    // Giving back the same booking twice must count once: 100 - 60 leaves 40, not -20.
    Booking::Release(victim, 1);
    EXPECT_EQ(victim.pending, 40);
    EXPECT_FALSE(victim.IsDeadMark());

    Booking::ClearAll(victim);
    EXPECT_EQ(victim.pending, 0);
    Booking::Release(victim, 2);
    EXPECT_EQ(victim.pending, 0) << "it is forgotten";
    Booking::Reset();
    EXPECT_EQ(victim.CheckDeadMark(1, 9), 1);
}

TEST_F(Reservation, LeavesBasesAndTheDeadAlone)
{
    victim.isBuilding = true;
    EXPECT_EQ(Booking::Reserve(victim, 10, 9), 0);
    // Each reason to refuse is tried by itself, so the one before it is taken back first.
    victim.isBuilding = false;
    EXPECT_EQ(Booking::Reserve(victim, 0, 9), 0);
    victim.isDead = true;
    EXPECT_EQ(Booking::Reserve(victim, 10, 9), 0);
    EXPECT_EQ(victim.pending, 0);
}

TEST_F(Reservation, EndsSoonAfterTheShotShouldHaveLanded)
{
    Pass(10);
    EXPECT_NEAR(Booking::ComputeProjectileExpireTime(0.5f, 0.2f), 10.7, 1e-6);
    // The first time is the plain sum 10 + 0.5 + 0.2. This one comes out 0.1 above its sum of
    // 10.5.
    EXPECT_NEAR(Booking::ComputeProjectileExpireTime(0.1f, 0.4f), 10.6, 1e-6);

    victim.CheckDeadMark(60, 10.7);
    victim.CheckDeadMark(20, 30);
    Pass(0.6);
    EXPECT_EQ(victim.pending, 80);
    // The field is set directly, so the mark is stale until the next tick compares 80 booked with
    // 70 health. That tick refreshes it although no booking has run out.
    victim.health = 70; // somebody else has struck him
    Pass(0);
    EXPECT_TRUE(victim.IsDeadMark());
    Pass(0.15);
    EXPECT_EQ(victim.pending, 20);
    EXPECT_FALSE(victim.IsDeadMark());

    // The booking of 20 lasts until 30 and outlives its victim. The last tick, well after 30,
    // finds it expired with nobody left to give it back to.
    victim.Object().Destroy();
    engine::World::EndFrame();
    Pass(30); // must not touch him any more
}

TEST_F(Reservation, TellsShootersWhereShotsAreOnTheirWay)
{
    using Targeting = BattleCombatTargeting;
    const int enemies = static_cast<int>(engine::Physics::Layer("Enemy"));
    const auto nobody = [](const engine::SceneObject&) { return false; };
    EXPECT_TRUE(Targeting::HasAnySoldierInRange({1, 0}, 1, enemies));
    EXPECT_FALSE(Targeting::HasAnySoldierInRange({1, 0}, 1, enemies, nobody));
    EXPECT_FALSE(Targeting::HasAnySoldierInRange({3, 0}, 1, enemies));
    EXPECT_FALSE(Targeting::ShouldHoldRangedLine({1, 0}, 1, enemies));
    victim.CheckDeadMark(100, 9);
    EXPECT_TRUE(Targeting::ShouldHoldRangedLine({1, 0}, 1, enemies));
    EXPECT_FALSE(Targeting::ShouldHoldRangedLine({1, 0}, 1, enemies, nobody));
    EXPECT_TRUE(Targeting::CanStartRangedShot(&victim)) << "bookings keep nobody from shooting";
    EXPECT_TRUE(Targeting::IsValidRangedTarget(&victim, false));
    // The flag decides whether somebody whose health is fully booked still counts as a target.
    EXPECT_FALSE(Targeting::IsValidRangedTarget(&victim, true));
    victim.isBuilding = true;
    EXPECT_FALSE(Targeting::HasAnySoldierInRange({1, 0}, 1, enemies));
}

TEST_F(Reservation, SearchesTakeTurns)
{
    std::vector<uint32_t> frames;
    for (int i = 0; i < 9; ++i) {
        EXPECT_TRUE(BattleCombatTargeting::ShouldRunDetectThisFrame(5, 1));
        if (BattleCombatTargeting::ShouldRunDetectThisFrame(-7, 3))
            frames.push_back(engine::Clock::Frame());
        engine::Clock::Advance(0.1);
    }
    // A negative number gets its turn too, once in three frames.
    EXPECT_EQ(frames, (std::vector<uint32_t>{2, 5, 8}));
}

} // namespace
} // namespace Corvane
