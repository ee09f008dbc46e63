// What a shot does on its way, and whom it hits where it lands.

#include "battle/GameManager.h"
#include "battle/combat/Victim.h"
#include "battle/entities/Effect.h"
#include "battle/entities/EntityExtension.h"
#include "battle/shots/BattleRangedDamageRouter.h"
#include "core/GameEntry.h"
#include "driver/Driver.h"
#include "engine/base/Clock.h"
#include "engine/physics/Physics.h"
#include "engine/scene/World.h"

#include <gtest/gtest.h>

namespace Corvane
{
namespace
{

using engine::Vec2;
using engine::Vec3;
using Router = BattleRangedDamageRouter;

// The aim is fixed where the target stands now. A test that moves the target afterwards makes the
// two differ, and the shot is judged by that distance.
std::shared_ptr<FlyEffectDataBase> MakeShot(Victim& target, double damage, AttackType type = AttackType::Arrow)
{
    const Vec2 aim = target.Object().Position().XY();
    auto shot = std::make_shared<FlyEffectDataBase>(nullptr, type, target, damage, aim);
    shot->targetLayer = static_cast<int>(engine::Physics::Layer("Enemy"));
    return shot;
}

// A hit of 0 stays in the list, so {0} means struck without harm and {} means not struck at all.
std::vector<double> Taken(const Victim& victim)
{
    std::vector<double> damages;
    for (const DamageData& hit : victim.hits)
        damages.push_back(hit.BaseDamage);
    return damages;
}

using Damages = std::vector<double>;

// The surplus goes to whoever stands closest to the impact, within a hand's breadth of it.
TEST(RangedDamage, IsExactAndPassesOnTheRest)
{
    // Luck multiplies the 50 of the hit, so 1.5 makes 75. With 30 health left, 30 are dealt and 20
    // passed on, and the result counts only the 30. If the target is dead, the whole 50 goes to
    // the neighbour and is counted.
    const struct
    {
        const char* what;
        double health, luck;
        Vec2 neighbour;
        bool isNeighbourBuilding;
        double dealt;
        Damages toTarget, toNeighbour;
    } cases[] = {
        {"he can take it", 60, 1, {0.3f, 0}, false, 50, {50}, {}},
        {"a lucky shot", 100, 1.5, {0.3f, 0}, false, 75, {75}, {}},
        {"too much for one", 30, 1, {0.45f, 0}, false, 30, {30}, {20}},
        {"nobody is near enough", 30, 1, {0.6f, 0}, false, 30, {30}, {}},
        {"walls take no rest", 30, 1, {0.3f, 0}, true, 30, {30}, {}},
        {"he is dead already", 0, 1, {0.3f, 0}, false, 50, {}, {50}},
        {"he is dead, and nobody is near", 0, 1, {0.6f, 0}, false, 0, {}, {}},
        {"a shot that does nothing", 30, 0, {0.3f, 0}, false, 0, {0}, {}},
    };
    for (const auto& it : cases) {
        // He is within reach but a little farther off than a neighbour at 0.3 or 0.45, so he shows
        // that only the closest one gets the rest. Where the neighbour can't take it, he has to be
        // dead, or it would go to him.
        Victim& far = Victim::Place({-0.48f, 0});
        Victim& neighbour = Victim::Place(it.neighbour);
        Victim& target = Victim::Place({0, 0});
        far.isDead = it.neighbour.x > 0.5f; // so that nobody is left
        neighbour.isBuilding = it.isNeighbourBuilding;
        if (it.isNeighbourBuilding)
            far.isDead = true;
        target.health = it.health;
        target.luck = it.luck;
        // Setting the health doesn't pass through TakeDamage, so death has to be set by hand.
        target.isDead = it.health <= 0;
        // The critical chance is certain here, so a hit handed on with its dice would be rolled a
        // second time. What arrives must have the chance set to 0.
        const DamageData hit{.BaseDamage = 50, .HitCount = 1, .HitIntervals = {0.1f}, .CriticalChance = 1};
        const auto shot = MakeShot(target, 50);
        // The two ways into the router: one for a target that died before the impact, one for a
        // target that still stands.
        const double dealt = target.isDead ? Router::ApplyRedirectDamage(target, hit, *shot, {0, 0})
                                           : Router::ApplyProjectileHit(target, hit, *shot, {0, 0});
        EXPECT_EQ(dealt, it.dealt) << it.what;
        EXPECT_EQ(Taken(target), it.toTarget) << it.what;
        EXPECT_EQ(Taken(neighbour), it.toNeighbour) << it.what;
        EXPECT_TRUE(far.hits.empty()) << it.what;
        for (const Victim* victim : {&target, &neighbour})
            for (const DamageData& exact : victim->hits)
                EXPECT_EQ(exact.CriticalChance, 0) << it.what << ": the dice have been rolled";
        // The next case uses the same places, and those left standing there would catch its
        // surplus.
        engine::World::Clear();
    }
}

// A base gets the hit as it is: 500 although it has only 100 health, with nothing cut off and the
// critical chance still in it.
TEST(RangedDamage, LeavesTheDiceToABase)
{
    Victim& base = Victim::Place({0, 0});
    base.isBuilding = true;
    const DamageData hit{.BaseDamage = 500, .CriticalChance = 0.5f, .CriticalDamage = 1};
    EXPECT_EQ(Router::ApplyProjectileHit(base, hit, *MakeShot(base, 500), {0, 0}), 500);
    ASSERT_EQ(Taken(base), Damages{500});
    EXPECT_EQ(base.hits[0].CriticalChance, 0.5f);
    engine::World::Clear();
}

class Shot : public testing::Test
{
protected:
    // The real main scene is loaded, and the battle type can be set only when its GameManager
    // exists and the start form is gone.
    Shot()
    {
        driver.Until([] { return GameManager::Instance() != nullptr; }, 20, "the main scene did not load");
        driver.Gone("StartForm", 20);
        GameManager::Instance()->CurBattleType = BattleType::BattleStart;
    }
    // The victims were placed by the tests and not by the game, so they are removed here, while
    // the driver still lives. The loop relies on a destroyed victim no longer being found as
    // active.
    ~Shot() override
    {
        for (Victim* victim = nullptr; (victim = engine::World::FindActive<Victim>());)
            victim->Object().Destroy();
    }

    // Lets an arrow go at the left of the field, half a second long.
    engine::SceneObject& Shoot(std::shared_ptr<FlyEffectDataBase> shot, float angle = 45, int blast = 0,
                               CampType camp = CampType::Player)
    {
        // The number is kept in the fixture, so IsFlying speaks of the latest shot only.
        id = Entity::GenerateSerialId();
        auto weapon = std::make_shared<WeaponData>(id, 100105, 1, camp);
        weapon->FlyTimes = 0.5f;
        weapon->StartAngle = angle;
        // The end mirrors the start, which makes an even arc; an angle of 0 gives a straight line.
        weapon->EndAngle = -angle;
        weapon->Position = {6, 0};
        weapon->EffectData = std::move(shot);
        weapon->BlastEffectId = blast;
        EntityExtension::ShowWeapon(std::move(weapon));
        while (GameEntry::Entity->IsLoadingEntity(id))
            driver.Frames(1);
        Entity* entity = Entity::GetGameEntity(id);
        // A shot may be dropped before it appears. The root then stands in for it, because a
        // reference can't be empty, so ask IsFlying before relying on the result.
        return entity ? entity->Object() : engine::World::Root();
    }
    bool IsFlying() const { return GameEntry::Entity->HasEntity(id); }

    Driver driver;
    int id = 0;
};

TEST_F(Shot, FliesAnArcLandsInTimeAndIsGone)
{
    Victim& target = Victim::Place({10, 0});
    const auto shot = MakeShot(target, 30);
    // The booking runs practically for ever, so if it disappears, the landing has released it and
    // not the clock.
    shot->damageReservationId = target.CheckDeadMark(30, 1e9);
    const engine::SceneObject& arrow = Shoot(shot);
    EXPECT_EQ(arrow.Position().XY(), Vec2(6, 0));
    EXPECT_NEAR(arrow.LocalRotation().AngleZ(), 45, 0.1);
    // 15 frames are a quarter of a second, half of the flight: 6 + 4 / 2 = 8, at the top of the
    // arc.
    driver.Frames(15);
    EXPECT_NEAR(arrow.Position().x, 8, 0.01);
    EXPECT_NEAR(arrow.Position().y, 1, 0.01);
    // 29 frames are 0.483 s, just short of the half second. Two more make 0.517 s, and the arrow
    // has landed.
    driver.Frames(14);
    EXPECT_TRUE(target.hits.empty());
    EXPECT_EQ(target.pending, 30);
    driver.Frames(2);
    ASSERT_EQ(Taken(target), Damages{30});
    EXPECT_EQ(target.pending, 0);
    EXPECT_EQ(arrow.Position().XY(), Vec2(10, 0));
    EXPECT_TRUE(IsFlying()) << "it sticks for a moment";
    driver.Frames(8);
    EXPECT_FALSE(IsFlying());
}

TEST_F(Shot, FliesStraightAndPointsAhead)
{
    const engine::SceneObject& arrow = Shoot(MakeShot(Victim::Place({10, 2}), 30), 0);
    driver.Frames(15);
    EXPECT_NEAR(arrow.Position().x, 8, 0.01);
    EXPECT_NEAR(arrow.Position().y, 1, 0.01);
    // It climbs 2 over a way of 4, and the arc tangent of 2 / 4 is 26.57 degrees.
    EXPECT_NEAR(arrow.LocalRotation().AngleZ(), 26.57, 0.1);
}

TEST_F(Shot, OfAnEnemyIsMirroredAndSparesHisOwn)
{
    Victim& target = Victim::Place({2, 0}, "Player");
    // He stands 1 from the impact, well inside the splash of 2, and is in the very layer that
    // MakeShot writes into the shot. He is spared because the weapon belongs to his camp.
    Victim& friendly = Victim::Place({2, 1}, "Enemy");
    const auto shot = MakeShot(target, 30);
    shot->sputteringRadius = 2;
    const engine::SceneObject& arrow = Shoot(shot, 45, 0, CampType::Enemy);
    EXPECT_EQ(arrow.LocalScale().x, -1);
    // The picture is flipped and points to the left, so turning it by -45 degrees, which is 315,
    // lifts its tip.
    EXPECT_NEAR(arrow.LocalRotation().AngleZ(), 315, 0.1) << "up and to the left";
    driver.Wait(0.55);
    EXPECT_EQ(Taken(target), Damages{30});
    EXPECT_TRUE(friendly.hits.empty());
}

// A target that walks on is followed, one that has been thrown far away is missed, and what is no shot never flies.
TEST_F(Shot, IsDroppedWhenItsTargetIsGone)
{
    // How far the target is moved from the aim before the shot starts. The limit lies between 2.9
    // and 3.1. The axe is refused although its target stands still.
    const struct
    {
        AttackType type;
        float moved;
        bool isHit;
    } cases[] = {{AttackType::Arrow, 2.9f, true}, {AttackType::Arrow, 3.1f, false}, {AttackType::Axe, 0, false}};
    for (const auto& [type, moved, isHit] : cases) {
        Victim& target = Victim::Place({10, 0});
        const auto shot = MakeShot(target, 30, type);
        shot->damageReservationId = target.CheckDeadMark(30, 1e9);
        // This has to come after MakeShot, which has remembered the old place.
        target.Object().SetLocalPosition({10 + moved, 0});
        Shoot(shot);
        EXPECT_EQ(IsFlying(), isHit);
        // A dropped shot gives its booking back at once; otherwise the target would go on looking
        // as good as dead to other shooters.
        EXPECT_EQ(target.pending, isHit ? 30 : 0);
        driver.Wait(0.7);
        EXPECT_EQ(target.hits.size(), isHit ? 1 : 0);
        EXPECT_EQ(target.pending, 0);
        target.Object().Destroy();
    }
}

// The object of the dead comes back as somebody else, who has nothing to do with it.
TEST_F(Shot, HitsWhoeverStandsThereWhenItsTargetIsSomebodyElse)
{
    Victim& target = Victim::Place({10, 0});
    Victim& bystander = Victim::Place({10.4f, 0});
    const auto shot = MakeShot(target, 30);
    shot->doubleHit = 3;
    shot->doubleHitTime = {0.1f, 0.1f};
    Shoot(shot);
    // The component stays the same and only the name tells that this is another. The shot must not
    // follow it to 16 but land near 10, where the bystander is 0.4 away.
    target.Object().SetName("[Entity 1]");
    target.Object().SetLocalPosition({16, 0});
    driver.Wait(0.7);
    EXPECT_TRUE(target.hits.empty());
    ASSERT_EQ(Taken(bystander), Damages{30});
    // The three blows travel as a count within one hit, so the list holds a single entry.
    EXPECT_EQ(bystander.hits[0].HitCount, 3);
}

TEST_F(Shot, SplashesAndBlasts)
{
    Victim& target = Victim::Place({10, 0});
    Victim& near = Victim::Place({11, 0});
    // His centre is 2.2 away, outside the radius of 2. He is still struck, but the damage has
    // fallen to 0 by then; at a distance of 1 it is 45 of 100.
    Victim& edge = Victim::Place({12.2f, 0});
    Victim& friendly = Victim::Place({10, 1}, "Player");
    const auto shot = MakeShot(target, 100);
    shot->sputteringRadius = 2;
    Shoot(shot, 45, 70002);
    driver.Wait(0.55);
    EXPECT_EQ(Taken(target), Damages{100});
    ASSERT_EQ(near.hits.size(), 1u);
    EXPECT_NEAR(near.hits[0].BaseDamage, 45, 1e-4);
    EXPECT_EQ(Taken(edge), Damages{0});
    EXPECT_TRUE(friendly.hits.empty());

    // Only 0.05 s have passed since the landing, so the blast is still to be seen.
    const auto* blast = engine::World::FindActive<Effect>();
    ASSERT_TRUE(blast);
    EXPECT_EQ(blast->CurrentEffectTypeId(), 70002);
    EXPECT_EQ(blast->Object().Position().XY(), Vec2(10, 0));
}

} // namespace
} // namespace Corvane
