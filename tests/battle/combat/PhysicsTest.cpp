// Searches and bodies: what the battle builds on.

#include "engine/physics/Physics.h"

#include "engine/physics/Body.h"
#include "engine/scene/Template.h"
#include "engine/scene/World.h"

#include <array>
#include <gtest/gtest.h>

namespace engine
{
namespace
{

// Steps of fixed length, so 60 of them make one second.
constexpr float FrameTime = 1.0f / 60;

// Builds small scenes from text and moves them step by step, without a battle.
class PhysicsTest : public testing::Test
{
protected:
    // The world is shared by all tests, so what one leaves behind would be found by the searches
    // of the next.
    void TearDown() override { World::Clear(); }

    static SceneObject& Place(const std::string& components, Vec2 at)
    {
        SceneObject& object =
            Instantiate(ParseTemplate(R"({"name": "x", "components": [)" + components + "]}", "test"));
        object.SetLocalPosition(at);
        return object;
    }
    // With a radius of 0.5, two of these bodies just touch when their centres are 1 apart; the
    // distances below rest on that.
    static Body& PlaceBody(Vec2 at, float mass = 1)
    {
        Body& body = *Place(R"(["Body", {}], ["CircleCollider", {"layer": "Player", "radius": 0.5}])", at).Get<Body>();
        body.SetMass(mass);
        return body;
    }
    static Vec2 PlaceOf(const Body& body) { return body.Object().Position().XY(); }
    static void Steps(int count)
    {
        for (int i = 0; i < count; ++i)
            Physics::Step(FrameTime);
    }
};

TEST_F(PhysicsTest, SearchesMeetShapes)
{
    const std::string circle = R"(["CircleCollider", {"layer": "Enemy", "radius": 0.5}])";
    const std::string wall = R"(["BoxCollider", {"layer": "Enemy", "size": [2, 14]}])"; // as tall as the field
    // A circle is found up to 2 + 0.5 = 2.5 from its centre: (1.7, 1.7) is 2.40 away, (1.8, 1.8)
    // is 2.55. The wall reaches 1 to the side and 7 up, so from (2.3, 8.4) its corner is 1.3 and
    // 1.4 off, 1.91 in all, and from (2.5, 8.5) it is 2.12. A search lying wholly inside a shape
    // finds it as well.
    const struct
    {
        std::string shape;
        Vec2 from;
        float radius;
        bool isFound;
    } cases[] = {
        {circle, {2.4f, 0}, 2, true}, {circle, {2.6f, 0}, 2, false},    {circle, {1.7f, 1.7f}, 2, true},
        {circle, {0, 0}, 0.1f, true}, {circle, {1.8f, 1.8f}, 2, false}, {wall, {2.9f, 6.5f}, 2, true},
        {wall, {3.1f, 0}, 2, false},  {wall, {2.3f, 8.4f}, 2, true},    {wall, {2.5f, 8.5f}, 2, false},
    };
    for (const auto& [shape, from, radius, isFound] : cases) {
        Place(shape, {0, 0});
        EXPECT_EQ(Physics::OverlapCircle(from, radius, Physics::Layer("Enemy")).size(), isFound ? 1 : 0)
            << shape << " from " << from.x << ", " << from.y;
        EXPECT_TRUE(Physics::OverlapCircle(from, radius, Physics::Layer("Player")).empty());
        World::Clear();
    }
}

TEST_F(PhysicsTest, SearchesKeepTheOrderOfAppearance)
{
    std::vector<Collider*> all;
    // Neither sorted by place nor by distance, so only the order of creation can explain the
    // result.
    for (const float x : {3.0f, 0.0f, 4.0f, 1.0f, 2.0f})
        all.push_back(Place(R"(["CircleCollider", {"layer": "Enemy"}])", {x, 0}).Get<Collider>());
    const uint32_t enemies = Physics::Layer("Enemy");
    EXPECT_EQ(Physics::OverlapCircle({2, 0}, 9, enemies), all);

    // Smaller than the number of hits: the search fills it with the first three and returns 3, not
    // 5.
    std::array<Collider*, 3> buffer;
    ASSERT_EQ(Physics::OverlapCircle({2, 0}, 9, enemies, buffer), 3);
    EXPECT_TRUE(std::equal(buffer.begin(), buffer.end(), all.begin()));

    // Three ways of leaving the search, and one of moving out of its reach, all without a step in
    // between.
    all[0]->SetEnabled(false);
    all[1]->Object().SetActive(false);
    all[2]->Object().Destroy();
    all[3]->Object().SetPosition({50, 0}); // counts at once
    EXPECT_EQ(Physics::OverlapCircle({2, 0}, 9, enemies), std::vector{all[4]});
    EXPECT_EQ(Physics::OverlapCircle({50, 0}, 1, enemies), std::vector{all[3]});
    all[0]->SetEnabled(true);
    // Switching on again counts as a new appearance, so the first one is now behind the last.
    EXPECT_EQ(Physics::OverlapCircle({2, 0}, 9, enemies), (std::vector{all[4], all[0]}));
}

TEST_F(PhysicsTest, BodiesGoWhereTheirVelocitySays)
{
    Body& body = PlaceBody({1, 2});
    body.Object().SetLocalPosition({1, 2, -9});
    body.SetVelocity({3, -1});
    // One second at (3, -1) leads from (1, 2) to (4, 1), and the depth stays as it was.
    Steps(60);
    EXPECT_NEAR(PlaceOf(body).x, 4, 1e-3);
    EXPECT_NEAR(PlaceOf(body).y, 1, 1e-3);
    EXPECT_EQ(body.Object().Position().z, -9);
    // Neither a step of no length nor a body that is not simulated may move it, though its
    // velocity is still set.
    Physics::Step(0); // paused
    body.SetSimulated(false);
    Steps(1);
    EXPECT_NEAR(PlaceOf(body).x, 4, 1e-3);

    body.Object().SetActive(false);
    body.Object().SetActive(true);
    EXPECT_EQ(body.Velocity(), Vec2()) << "a pooled unit stands still until it is told to go";
}

TEST_F(PhysicsTest, BodiesMakeRoomAndKeepTheirVelocity)
{
    Body& light = PlaceBody({0, 0});
    Body& heavy = PlaceBody({0.4f, 0}, 100);
    Steps(1);
    // They overlap by 0.6, but one step may only take away a part of that, so that units do not
    // jump apart.
    EXPECT_GT(PlaceOf(light).x, -0.2f) << "softly";
    Steps(120);
    EXPECT_NEAR(PlaceOf(heavy).x - PlaceOf(light).x, 1, 0.01);
    // The light one gives way almost alone, and the push changes places, not velocities.
    EXPECT_NEAR(PlaceOf(heavy).x, 0.4f, 0.01);
    EXPECT_EQ(light.Velocity(), Vec2());

    // Two in one place part too, and a wall without a body stands in nobody's way.
    Place(R"(["BoxCollider", {"layer": "Player", "size": [4, 14]}])", {20, 0});
    // With the same centre there is no direction to part in, yet they have to end up 1 apart, with
    // neither carried off by the wall around them.
    Body& one = PlaceBody({20, 0});
    Body& other = PlaceBody({20, 0});
    Steps(120);
    EXPECT_NEAR((PlaceOf(one) - PlaceOf(other)).Length(), 1, 0.01);
    EXPECT_NEAR(PlaceOf(one).x, 20, 0.01);
}

// Archers stand side by side and shoot: whoever fights hand to hand still gets to the front.
TEST_F(PhysicsTest, NobodyWhoWalksIsHeldUp)
{
    // Seven bodies of width 1 at distances of 1 form a closed row, 40 times as heavy as the
    // walker.
    std::vector<Body*> archers;
    for (int i = -3; i <= 3; ++i)
        archers.push_back(&PlaceBody({3, static_cast<float>(i)}, 400));
    Body& walker = PlaceBody({0, 0.1f}, 10);
    walker.SetVelocity({1, 0});
    Steps(60 * 6);
    // Six seconds at speed 1 are exactly 6, so the row may not cost the walker any way at all. It
    // may not push him far aside either, nor may he move the archer in the middle.
    EXPECT_GE(PlaceOf(walker).x, 6);
    EXPECT_LT(std::abs(PlaceOf(walker).y), 1.5f);
    EXPECT_NEAR(PlaceOf(*archers[3]).x, 3, 0.1);
}

TEST_F(PhysicsTest, ACrowdMovesTheSameWayEveryTime)
{
    const auto crowd = [] {
        std::vector<Body*> bodies;
        // Eight to a row and half a width apart, so that they overlap from the start, with
        // neighbours sent in opposite directions: many contacts at once, where any change in their
        // order would show.
        for (int i = 0; i < 60; ++i) {
            bodies.push_back(&PlaceBody({static_cast<float>(i % 8) * 0.5f, static_cast<float>(i / 8) * 0.5f}));
            bodies.back()->SetVelocity({i % 2 ? 0.7f : -0.7f, 0});
        }
        Steps(100);
        std::vector<Vec2> places;
        for (const Body* body : bodies)
            places.push_back(PlaceOf(*body));
        // The places were copied before, as the bodies go with the world. The second crowd then
        // starts from an empty one.
        World::Clear();
        return places;
    };
    const std::vector<Vec2> first = crowd();
    EXPECT_EQ(first, crowd()) << "to the last bit";
}

} // namespace
} // namespace engine
