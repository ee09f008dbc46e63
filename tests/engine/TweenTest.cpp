// Movements: their curves and clocks, who replaces whom, and what ends them.

#include "engine/anim/TweenAnimation.h"
#include "engine/base/Clock.h"
#include "engine/scene/Template.h"
#include "engine/scene/World.h"
#include "engine/ui/CanvasGroup.h"

#include <gtest/gtest.h>
#include <string>

namespace engine
{
namespace
{

// Each test has its own object and log, and time moves only through Frame. The callbacks made by
// Log point to this fixture, so no tween may outlive it; TearDown ends them all before it clears
// the world.
class TweenTest : public testing::Test
{
protected:
    void SetUp() override { Clock::Reset(); }
    void TearDown() override
    {
        Tweens::KillAll();
        World::Clear();
    }

    static void Frame(double seconds = 0.1)
    {
        // The clock goes first, because the tweens move by the time it has advanced.
        Clock::Advance(seconds);
        Tweens::Step();
        World::EndFrame();
    }
    static void Frames(int count)
    {
        for (int i = 0; i < count; ++i)
            Frame();
    }

    // The word is copied into the callback, which may run long after this call. The space behind
    // each word lets a test compare the whole order as one text.
    auto Log(std::string word)
    {
        return [this, word] { log += word + " "; };
    }

    SceneObject& object = SceneObject::Create("object");
    std::string log;
};

TEST_F(TweenTest, CurvesBeginAndEndWhereTheyShould)
{
    // OutQuint, for example, gives 1 - 0.5^5 = 0.96875, and OutBack is already past its goal here
    // before it comes back to 1.
    const std::pair<Easing, float> halfway[] = {
        {Easing::Linear, 0.5f},     {Easing::OutQuad, 0.75f},     {Easing::InOutQuad, 0.5f}, {Easing::InCubic, 0.125f},
        {Easing::OutCubic, 0.875f}, {Easing::OutQuint, 0.96875f}, {Easing::InOutSine, 0.5f}, {Easing::OutBack, 1.0877f},
    };
    for (const auto& [easing, value] : halfway) {
        EXPECT_NEAR(Ease(easing, 0), 0, 1e-6f) << static_cast<int>(easing);
        EXPECT_NEAR(Ease(easing, 0.5f), value, 1e-4f) << static_cast<int>(easing);
        // Compared exactly, since a movement has to end on its target and not merely near it.
        EXPECT_EQ(Ease(easing, 1), 1) << static_cast<int>(easing);
    }
    // At one half these two curves equal the linear one, so only a quarter tells them apart.
    EXPECT_NEAR(Ease(Easing::InOutSine, 0.25f), 0.1464f, 1e-4f);
    EXPECT_NEAR(Ease(Easing::InOutQuad, 0.25f), 0.125f, 1e-4f);
}

TEST_F(TweenTest, FollowsItsClockAndArrivesExactly)
{
    SceneObject& other = SceneObject::Create("other");
    // From 1 to 0.3 in 0.4 seconds: after one frame a quarter of the way is done, 1 - 0.7 / 4 =
    // 0.825. The other tween has then only used up its delay.
    const Tween paused = Tweens::Scale(object, {0.3f, 0.7f}, 0.4f).Ease(Easing::Linear).OnComplete(Log("game"));
    Tweens::Scale(other, {0.3f, 0.7f}, 0.4f).Delay(0.1f).Unscaled().OnComplete(Log("real"));
    Frame();
    EXPECT_FLOAT_EQ(object.LocalScale().x, 0.825f);
    EXPECT_EQ(other.LocalScale(), Vec3(1, 1, 1));

    Clock::Pause();
    // Half a second of real time is enough for the 0.4 seconds of the unscaled tween, while the
    // other one stands still.
    Frames(5);
    EXPECT_FLOAT_EQ(object.LocalScale().x, 0.825f);
    EXPECT_EQ(other.LocalScale(), Vec3(0.3f, 0.7f, 1));
    EXPECT_EQ(log, "real ");

    Clock::SetSpeed(2);
    EXPECT_TRUE(paused.IsRunning());
    // The setting of a speed has ended the pause. Two frames at double speed give 0.4 seconds,
    // more than the 0.3 that were left.
    Frames(2);
    EXPECT_EQ(object.LocalScale(), Vec3(0.3f, 0.7f, 1));
    EXPECT_EQ(log, "real game ");
    EXPECT_FALSE(paused.IsRunning());
    EXPECT_EQ(Tweens::Count(), 0u);
}

TEST_F(TweenTest, TheLastOneOnAPropertyWins)
{
    CanvasGroup& group = object.Add<CanvasGroup>();
    Tweens::Fade(group, 0, 0.2f).OnComplete(Log("hide")).OnEnd(Log("end"));
    Tweens::Move(object, {4, 0}, 0.2f);
    Frame();
    EXPECT_EQ(log, "");
    // The first would arrive in this frame, but the screen was opened again before.
    Tweens::Fade(group, 1, 0.1f).OnComplete(Log("shown"));
    // The replaced fade reports its end but not its completion, so "hide" never appears. The move
    // began together with it and arrives now.
    Frame();
    EXPECT_EQ(log, "end shown ");
    EXPECT_EQ(group.Alpha(), 1);
    EXPECT_EQ(object.Position(), Vec3(4, 0)); // another property went its way
}

TEST_F(TweenTest, PartsOfASequenceKeepTheirOrderInAnyFrame)
{
    // With frames of 0.01 seconds the parts end in different frames. With 0.1 a single frame has
    // to run through everything that is left, in the same order.
    for (const double frame : {0.01, 0.1}) {
        // The round before left the object at scale 2 and at (2, 0).
        object.SetLocalScale({1, 1, 1});
        object.SetLocalPosition({});
        log.clear();
        float before = 0;
        // The jump takes 0.08 seconds with the first scaling beside it, the second scaling ends at
        // 0.09, and the call comes at 0.095.
        Tweens::Sequence(object)
            .Append(Tweens::Jump(object, {2, 0}, 1, 2, 0.08f).Ease(Easing::Linear))
            .Join(Tweens::Scale(object, {0.5f, 0.5f}, 0.04f).OnComplete(Log("small")))
            .Append(Tweens::Scale(object, {2, 2}, 0.01f).OnComplete(Log("big")))
            .Interval(0.005f)
            .Call([&] {
                log += "call ";
                // Must read 2, which shows that the second scaling has written its last value
                // before the call runs.
                before = object.LocalScale().x;
            })
            .OnComplete(Log("done"))
            .OnEnd(Log("end"));
        // A quarter of the jump's 0.08 seconds: x is at 2 / 4 = 0.5.
        Frame(0.02);
        EXPECT_FLOAT_EQ(object.LocalPosition().x, 0.5f);
        EXPECT_FLOAT_EQ(object.LocalPosition().y, 1); // on top of the first of two jumps
        for (double time = 0; time < 0.1; time += frame)
            Frame(frame);
        EXPECT_EQ(log, "small big call done end ") << frame;
        EXPECT_EQ(before, 2);
        EXPECT_EQ(object.LocalPosition(), Vec3(2, 0));
        EXPECT_EQ(Tweens::Count(), 0u);
    }
}

TEST_F(TweenTest, DiesWithItsObjectAndCompletesNothing)
{
    SceneObject& child = SceneObject::Create("child", &object);
    Tweens::Scale(object, {2, 2}, 0.2f).OnComplete(Log("wrong")).OnEnd(Log("end"));
    Tweens::Value(child, 0, 1, 0.2f, [](float) {}).OnComplete(Log("wrong")).OnEnd(Log("end"));
    Frame();
    // Reaches the child's tween as well as the object's own, hence two ends, and no completion.
    Tweens::KillBelow(object); // a pooled thing is put away
    EXPECT_EQ(std::exchange(log, ""), "end end ");

    const Tween tween = Tweens::Scale(object, {2, 2}, 0.2f).OnComplete(Log("wrong")).OnEnd(Log("gone"));
    Tweens::Sequence(child).Interval(0.1f).Call(Log("wrong"));
    object.Destroy();
    EXPECT_FALSE(tween.IsRunning());
    // 0.3 seconds would be enough for both tweens to complete if they were still alive.
    Frames(3);
    EXPECT_EQ(log, "gone ");
    EXPECT_EQ(Tweens::Count(), 0u);
}

TEST_F(TweenTest, CallbacksMayDoAnything)
{
    SceneObject& other = SceneObject::Create("other");
    Tween self;
    // The callback ends its own tween, starts a hundred others and only then reads guard. Its
    // captures must therefore stay alive until it returns, even if the list of tweens grows
    // meanwhile.
    self = Tweens::Value(object, 0, 1, 1, [&, guard = std::make_shared<int>(7)](float) {
        self.Kill();
        for (int i = 0; i < 100; ++i)
            Tweens::Value(object, 0, 1, 0.1f, [](float) {});
        log += std::to_string(*guard) + " ";
    });
    // With no duration it completes in its first step, where it destroys its own object and starts
    // another tween.
    Tweens::Scale(other, {2, 2}, 0).OnComplete([&] {
        other.Destroy();
        Tweens::Scale(object, {3, 3}, 0).OnComplete(Log("next"));
    });
    // An exception ends only the tween that threw it; "next" is still logged afterwards.
    Tweens::Value(object, 0, 1, 1, [](float) { throw std::runtime_error("on purpose"); }).OnEnd(Log("failed"));
    Frames(3);
    EXPECT_EQ(log, "7 failed next ");
    EXPECT_EQ(Tweens::Count(), 0u);
}

TEST_F(TweenTest, APulseIsCompletedOrStopped)
{
    Tweens::Scale(object, {0.75f, 0.75f}, 0.1f).OnComplete([this] { Tweens::Scale(object, {0.7f, 0.7f}, 0.05f); });
    // Jumps to the target and calls OnComplete, which starts the second scaling. That one is not
    // completed by the same call, so the scale is 0.75 and not yet 0.7.
    Tweens::Complete(object); // the next coin arrives
    EXPECT_EQ(object.LocalScale().x, 0.75f);
    Tweens::Complete(object);
    EXPECT_EQ(object.LocalScale().x, 0.7f);
    EXPECT_FALSE(Tweens::IsRunning(object));

    object.SetLocalScale({1, 1, 1});
    // Each way takes two frames, so in tenths the scale reads 15, 20, 15, 10 and then repeats.
    Tween breath = Tweens::Scale(object, {2, 2}, 0.2f).Ease(Easing::Linear).BackAndForth();
    std::string sizes;
    for (int i = 0; i < 8; ++i) {
        Frame();
        sizes += std::to_string(static_cast<int>(std::lround(object.LocalScale().x * 10))) + " ";
    }
    EXPECT_EQ(sizes, "15 20 15 10 15 20 15 10 ");
    breath.Kill();
    // Killing a tween that has already ended does nothing.
    breath.Kill();
    EXPECT_FALSE(breath.IsRunning());
}

TEST_F(TweenTest, TemplatesMoveTheirObjectsAroundTheirOwnLook)
{
    const Template arrow = ParseTemplate(R"({"name": "Arrow", "rect": {"at": [5, 5]}, "components": [
        ["TweenAnimation", {"move": [0, 20], "seconds": 0.2, "ease": "Linear", "endless": true}],
        ["TweenAnimation", {"scale": [0.5, 0.5], "seconds": 0.4, "delay": 0.2, "ease": "Linear"}]]})",
                                         "test");
    SceneObject& shown = Instantiate(arrow);
    const auto at = [&] { return shown.Rect()->AnchoredPosition(); };
    // The movement starts at the offset, 5 + 20 = 25, and leads to the object's own place. The
    // scaling shows its first value too, although its delay is still running.
    EXPECT_EQ(at(), Vec2(5, 25)); // right from the first picture
    EXPECT_EQ(shown.LocalScale().x, 0.5f);
    Frame();
    EXPECT_EQ(at(), Vec2(5, 15));

    // Another screen takes the arrow over while it bobs.
    shown.Rect()->SetAnchoredPosition({100, 0});
    shown.SetLocalScale({3, -3, 1});
    shown.Get<TweenAnimation>()->SetUnscaled(true);
    Clock::Pause();
    // Get finds the first of the two animations, the move. Played again, it takes the new place
    // (100, 0) as its goal, and being unscaled it runs during the pause.
    shown.Get<TweenAnimation>()->Play();
    EXPECT_EQ(at(), Vec2(100, 20));
    Frames(2);
    EXPECT_EQ(at(), Vec2(100, 0));
    Clock::Resume();
    // The scaling has now had 0.1 + 0.3 seconds of game time. Without its delay of 0.2 it is
    // halfway from 0.5 to 1, and -3 * 0.75 = -2.25.
    Frames(3);
    EXPECT_FLOAT_EQ(shown.LocalScale().y, -2.25f);

    // Switching the object off ends both animations and gives it back the look they were moving
    // around.
    shown.SetActive(false);
    EXPECT_EQ(at(), Vec2(100, 0));
    EXPECT_EQ(shown.LocalScale(), Vec3(3, -3, 1));
    EXPECT_EQ(Tweens::Count(), 0u);
}

} // namespace
} // namespace engine
