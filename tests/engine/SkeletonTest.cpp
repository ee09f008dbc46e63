// Figures: their movements, the states of a unit, and the tracks that effects and screens play.

#include "engine/anim/Animator.h"
#include "engine/base/Clock.h"
#include "engine/platform/Assets.h"
#include "engine/scene/World.h"

#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <unistd.h>

namespace engine
{
namespace
{

// One leg, one arm with a hand one unit out, and movements that are easy to foretell.
constexpr std::string_view Figures = R"({
    "pictures": [],
    "rigs": {"walker": {
        "bones": [{"name": "ground"}, {"name": "leg", "parent": 0}, {"name": "arm", "parent": 0},
                  {"name": "flight", "parent": 2, "x": 1}],
        "slots": [{"name": "hidden", "bone": 0, "hidden": true}],
        "clips": {
            "idle": {"length": 1, "loop": true},
            "walk": {"length": 1, "loop": true, "stride": 2, "bones": {"leg": {"x": [0, 0, 1, 0.5, 10, 1, 1, 0, 1]}}},
            "initial": {"length": 1, "bones": {"arm": {"turn": [0, 180, 0, 1, 0, 0]}}},
            "blow": {"length": 1, "strike": 0.3, "hit": 0.4,
                     "bones": {"arm": {"turn": [0, 0, 1, 0.3, -90, 1, 0.4, 90, 1, 1, 0, 1]}},
                     "slots": {"hidden": [0, 1, 4, 0.4, 0, 4]}}
        }}},
    "figures": {"Walker": {"rig": "walker", "bones": {}, "clips": {"attack": "blow"}, "skins": {"": [-1], "blue": [-1]}}}
})";

// A unit whose child "Renderer" carries the skeleton, dressed in the figure from the data above.
// No Animator is added here, because some tests play tracks on the skeleton directly; the others
// call AddAnimator.
class SkeletonTest : public testing::Test
{
protected:
    void SetUp() override
    {
        // The process number in the path keeps test programs that run at the same time out of each
        // other's files.
        root = std::filesystem::temp_directory_path() / ("skeleton-" + std::to_string(getpid()));
        std::filesystem::create_directories(root / "Assets/GameMain/Figures");
        std::ofstream(root / "Assets/GameMain/Figures/Figures.json") << Figures;
        Assets::SetRoot(root);
        Clock::Reset();

        unit = &SceneObject::Create("Unit");
        SceneObject& renderer = SceneObject::Create("Renderer", unit);
        skeleton = &renderer.Add<Skeleton>();
        // A fatal failure in SetUp keeps the test body from running, so the bodies may count on
        // the figure being there.
        ASSERT_TRUE(skeleton->SetFigure("Walker"));
    }
    void TearDown() override
    {
        World::Clear();
        std::filesystem::remove_all(root);
    }

    // One frame lasts 0.01 seconds, so Frames(100) is one second. The unit is moved before the
    // clock and the world go on, so each frame sees the distance covered in it.
    void Frames(int count, Vec3 step = {})
    {
        for (int i = 0; i < count; ++i) {
            unit->SetLocalPosition(unit->LocalPosition() + step);
            Clock::Advance(0.01);
            World::Step();
            World::Animate();
            World::EndFrame();
        }
    }

    Animator& AddAnimator()
    {
        Animator& animator = skeleton->Object().Add<Animator>();
        // The blow is to land 0.8 seconds after its start and to be over after 1.2, while its clip
        // lands at 0.4 and lasts 1.
        animator.SetBlow("attack", 0.8f, 1.2f);
        return animator;
    }

    float ArmAngle() const { return skeleton->BoneAngle(skeleton->FindBone("arm")); }
    // Bone positions are in the world, so the unit's own way is taken off and only the leg's swing
    // remains.
    float LegX() const { return skeleton->BonePosition(skeleton->FindBone("leg")).x - unit->Position().x; }

    std::filesystem::path root;
    SceneObject* unit = nullptr;
    Skeleton* skeleton = nullptr;
};

TEST_F(SkeletonTest, AUnitAppearsThenWalksAndItsLegsFollowTheDistance)
{
    Animator& animator = AddAnimator();
    EXPECT_EQ(animator.State(), "initial");
    EXPECT_NEAR(std::abs(ArmAngle()), 180, 1); // shown in the first moment, and not in the last pose of its last life
    // 99 frames end at 0.99 seconds, just short of the clip's length of 1; the two after them pass
    // it.
    Frames(99);
    EXPECT_EQ(animator.State(), "initial");
    Frames(2);
    EXPECT_EQ(animator.State(), "walk");

    Frames(30, {0.01f, 0, 0});
    const float start = LegX();
    // These frames cover 0.2 units, a tenth of the stride of 2. The leg moves 10 out during the
    // first half of the clip, so a tenth of the clip shifts it by about 2.
    Frames(20, {0.01f, 0, 0});
    const float slow = LegX() - start;
    EXPECT_GT(std::abs(slow), 1); // it steps
    Frames(200, {0.01f, 0, 0});   // exactly one stride further the leg is where it was
    EXPECT_NEAR(LegX() - start, slow, 0.1f);

    Frames(30);
    EXPECT_EQ(LegX(), 0); // at rest nobody marches on the spot
    // Half a unit in 0.01 seconds is 50 units a second, against 1 a second in the walk above.
    Frames(5, {0.5f, 0, 0});
    EXPECT_EQ(LegX(), 0); // nor does who is thrown
}

TEST_F(SkeletonTest, ABlowLandsAtItsContactAndHoldsUntilTheUnitMayNotHit)
{
    Animator& animator = AddAnimator();
    animator.Play("walk");
    Frames(20);
    animator.SetCanHit(true);
    ASSERT_TRUE(animator.Play("attack"));
    // The first 0.3 seconds of the clip are stretched to 0.7, so that the part from 0.3 to 0.4
    // keeps its own speed and still ends at 0.8.
    Frames(70);
    EXPECT_NEAR(ArmAngle(), -90, 3); // aims for as long as it takes,
    Frames(10);
    EXPECT_NEAR(ArmAngle(), 90, 3); // and strikes as fast as ever
    // The last 0.6 seconds of the clip are squeezed into the 0.4 between 0.8 and 1.2. One second
    // after the start the clip therefore stands at 0.7, halfway from 90 degrees back to 0.
    Frames(20);
    EXPECT_NEAR(ArmAngle(), 45, 3);
    Frames(100);
    EXPECT_NEAR(ArmAngle(), 0, 1);
    EXPECT_EQ(animator.State(), "attack");
    // The movement was over at 1.2 seconds, but the state lasts while hitting is allowed. Taking
    // that away changes it within the call, without a frame in between.
    animator.SetCanHit(false);
    EXPECT_EQ(animator.State(), "walk");

    animator.SetCanHit(true);
    animator.Play("attack");
    Frames(40);
    animator.SetSpeed(0);
    const float frozen = ArmAngle();
    Frames(50, {0.01f, 0, 0});
    EXPECT_EQ(ArmAngle(), frozen);
    animator.SetSpeed(2);
    // 0.4 seconds were played before the halt, and 20 frames at double speed add another 0.4,
    // which is the contact at 0.8 again.
    Frames(20);
    EXPECT_NEAR(ArmAngle(), 90, 3);

    // The figure has no clip for this state, so the call is refused and the running state stays.
    EXPECT_FALSE(animator.Play("skill"));
    EXPECT_EQ(animator.State(), "attack");
}

TEST_F(SkeletonTest, TheHandIsWhereTheObjectPutsIt)
{
    unit->SetLocalPosition({5, 2, 0});
    unit->SetLocalScale({-1, 1, 1});
    const int flight = skeleton->FindBone("flight");
    // The bone lies one unit out from the arm, and the mirrored unit turns that into 5 - 1 = 4.
    EXPECT_EQ(skeleton->BonePosition(flight), Vec3(4, 2, 0));
    EXPECT_EQ(skeleton->FindBone("tail"), -1);
}

TEST_F(SkeletonTest, ATrackTellsItsEndOnlyToThoseWhoStillListen)
{
    EXPECT_EQ(skeleton->Play("dance", true), nullptr);
    EXPECT_FALSE(skeleton->SetSkin("green"));
    EXPECT_TRUE(skeleton->SetSkin("blue"));

    int ends = 0;
    const auto first = skeleton->Play("initial", false);
    first->onComplete = [&] { ++ends; };
    // Poses the bones from the new track at once, without a frame.
    skeleton->Apply();
    EXPECT_NEAR(std::abs(ArmAngle()), 180, 1);
    Frames(150);
    EXPECT_EQ(ends, 1);

    const auto second = skeleton->Play("initial", true);
    // The callback replaces the very track that is reporting its end.
    second->onComplete = [&] {
        ++ends;
        skeleton->Play("walk", true); // from within
    };
    Frames(150);
    EXPECT_EQ(ends, 2);
    EXPECT_EQ(skeleton->Track()->Name(), "walk");

    const auto third = skeleton->Play("initial", false);
    third->onComplete = [&] { ++ends; };
    // Taken away before the clip ends at 1 second, so the 1.5 seconds below must leave the count
    // at 2.
    third->onComplete = nullptr;
    second->onComplete = nullptr;
    Frames(150);
    EXPECT_EQ(ends, 2);
}

} // namespace
} // namespace engine
