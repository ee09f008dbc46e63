// What the game relies on everywhere: lifetimes, activation, routines and events.

#include <string>

#include <gtest/gtest.h>

#include "engine/base/Clock.h"
#include "engine/base/Event.h"
#include "engine/scene/World.h"

namespace engine
{
namespace
{

// All Tellers write into this one log, in the order of their calls.
std::string s_Told;

// The clock and the log start fresh for each test. The world is cleared afterwards, and what its
// objects may still tell then is wiped by the next SetUp().
class Promises : public testing::Test
{
protected:
    void SetUp() override
    {
        Clock::Reset();
        s_Told.clear();
    }
    void TearDown() override { World::Clear(); }

    // One turn of the game in a fixed order: time, steps, routines, late steps, end of the frame.
    // The exact texts below depend on it.
    static void Frame(double seconds = 0.1)
    {
        Clock::Advance(seconds);
        World::Step();
        Routines::Step();
        World::LateStep();
        World::EndFrame();
    }
};

struct Teller : Component
{
    void OnCreated() override { Tell("created"); }
    void OnEnabled() override { Tell("enabled"); }
    void OnStarted() override { Tell("started"); }
    void OnStep() override { Tell("step"); }
    void OnDisabled() override { Tell("disabled"); }
    void OnDestroyed() override { Tell("destroyed"); }

    void Tell(const std::string& what) const { s_Told += Object().Name() + " " + what + "\n"; }
};

// Empties the log as it reads it, so each expectation covers only what has happened since the one
// before.
std::string Told()
{
    return std::exchange(s_Told, "");
}

TEST_F(Promises, ActivationRunsItsStepsInsideTheCall)
{
    SceneObject& parent = SceneObject::Create("a");
    // Under an inactive parent neither object is told anything, not even that it was created.
    parent.SetActive(false);
    parent.Add<Teller>();
    SceneObject& child = SceneObject::Create("b", &parent);
    child.Add<Teller>();
    EXPECT_EQ(Told(), "");

    // Everything is created before anything is enabled, the parent ahead of its child, and all
    // before the call returns. Only OnStarted() waits for the next frame.
    parent.SetActive(true);
    EXPECT_EQ(Told(), "a created\nb created\na enabled\nb enabled\n");
    Frame();
    EXPECT_EQ(Told(), "a started\nb started\na step\nb step\n");
    child.SetActive(false);
    EXPECT_EQ(Told(), "b disabled\n");
    Frame();
    EXPECT_EQ(Told(), "a step\n");
    // Coming back doesn't create it a second time.
    child.SetActive(true);
    EXPECT_EQ(Told(), "b enabled\n");

    // The child goes down with its parent, and the reference notices by itself.
    const Ref<SceneObject> reference = &child;
    parent.Destroy();
    EXPECT_EQ(Told(), "a disabled\nb disabled\na destroyed\nb destroyed\n");
    EXPECT_FALSE(reference);
    EXPECT_EQ(World::Find("a"), nullptr);
}

TEST_F(Promises, AStepMayDestroyAnythingAndItsOwnObject)
{
    struct Killer : Component
    {
        Ref<SceneObject> victim;
        void OnStep() override
        {
            victim->Destroy();
            Object().Destroy();
            // The reference is empty at once, not only at the end of the frame.
            EXPECT_FALSE(victim);
        }
    };
    SceneObject& killer = SceneObject::Create("killer");
    SceneObject& victim = SceneObject::Create("victim");
    killer.Add<Killer>().victim = &victim; // steps first
    victim.Add<Teller>();
    Frame();
    Frame();
    // The victim was started before the steps began, but was destroyed before its own turn, so
    // there is no "step".
    EXPECT_EQ(Told(), "victim created\nvictim enabled\nvictim started\nvictim disabled\nvictim destroyed\n");
    EXPECT_EQ(World::ObjectCount(), 1u);
}

// The local object tells when the routine's frame is torn down, so "gone" appears whether the
// routine ends by itself or is stopped halfway.
Routine Steps(std::string* log)
{
    struct Farewell
    {
        std::string* log;
        ~Farewell() { *log += "gone "; }
    } farewell{log};
    *log += "start ";
    co_await Seconds(0);
    *log += "next ";
    co_await Seconds(0.25);
    *log += "later ";
}

TEST_F(Promises, ARoutineStartsAtOnceAndAWaitOfNothingGivesUpTheFrame)
{
    Component& owner = SceneObject::Create("owner").Add<Teller>();
    std::string log;
    const RoutineHandle handle = owner.StartRoutine(Steps(&log));
    // The body runs inside StartRoutine() up to its first wait.
    EXPECT_EQ(log, "start ");
    Frame();
    EXPECT_EQ(log, "start next ");
    // The 0.25 seconds count from "next" on. Frames of 0.1 bring them to 0.1 and 0.2 here, and the
    // third, at 0.3, lets the routine go on.
    Frame();
    Frame();
    EXPECT_EQ(log, "start next ");
    EXPECT_TRUE(handle.IsRunning());
    Frame();
    EXPECT_EQ(log, "start next later gone ");
    EXPECT_FALSE(handle.IsRunning());
    owner.StopRoutine(handle); // harmless
}

TEST_F(Promises, HidingTheObjectEndsItsRoutinesForGood)
{
    Component& owner = SceneObject::Create("owner").Add<Teller>();
    std::string log;
    owner.StartRoutine(Steps(&log));
    owner.Object().SetActive(false);
    EXPECT_EQ(log, "start gone ");
    // On a hidden object the body isn't even begun: the log gains no second "start".
    EXPECT_FALSE(owner.StartRoutine(Steps(&log)).IsRunning());
    // Showing the object again brings nothing back.
    owner.Object().SetActive(true);
    Frame();
    EXPECT_EQ(log, "start gone ");
    EXPECT_EQ(Routines::Count(), 0u);
}

// Destroys the owner from within its own routine. The routine still runs on to its next wait and
// ends there.
Routine DestroyOwner(Ref<SceneObject> owner, std::string* log)
{
    co_await NextFrame();
    owner->Destroy();
    *log += "runs on ";
    co_await NextFrame();
    *log += "never ";
}

Routine Outer(std::string* log)
{
    co_await Steps(log);
    *log += "outer ";
    bool open = false;
    // The test says no the first time and yes the second, so "? ? " proves that it was asked
    // exactly twice.
    co_await Until([&open, log] {
        *log += "? ";
        return std::exchange(open, true);
    });
    *log += "end ";
}

TEST_F(Promises, RoutinesNestSurviveTheirOwnerAndWaitForTests)
{
    std::string log;
    Component& owner = SceneObject::Create("owner").Add<Teller>();
    owner.StartRoutine(DestroyOwner(&owner.Object(), &log));
    for (int i = 0; i < 3; ++i)
        Frame();
    EXPECT_EQ(std::exchange(log, ""), "runs on ");

    Component& other = SceneObject::Create("other").Add<Teller>();
    other.StartRoutine(Outer(&log));
    // Five frames are enough: "next" comes in the first, and the inner wait of 0.25 ends in the
    // fourth.
    for (int i = 0; i < 5; ++i)
        Frame();
    EXPECT_EQ(std::exchange(log, ""), "start next later gone outer ? ? end ");

    const RoutineHandle handle = other.StartRoutine(Outer(&log));
    Frame();
    other.StopRoutine(handle);
    EXPECT_EQ(log, "start next gone "); // the inner routine ends with the outer one
}

TEST_F(Promises, RoutinesBelongToOneComponentAndATestMayEndItsOwn)
{
    std::string log;
    SceneObject& object = SceneObject::Create("base");
    Component &base = object.Add<Teller>(), &health = object.Add<Teller>();
    base.StartRoutine(Steps(&log));
    health.StartRoutine(Steps(&log));
    // Both components sit on the same object, yet only one "gone" follows: the routine of `health`
    // goes on.
    base.StopAllRoutines();
    EXPECT_EQ(std::exchange(log, ""), "start start gone ");
    Frame();
    EXPECT_EQ(std::exchange(log, ""), "next ");

    // Captures nothing, since a routine can outlive the lambda's own variables; all it needs comes
    // in as parameters and is kept in its frame.
    const auto wait = [](Ref<SceneObject> owner, std::string* log) -> Routine {
        // Long enough to live on the heap, so its use after Destroy() shows that the frame is
        // still there while the test runs.
        const std::string word = "a text that is too long to be kept in place ";
        int asked = 0;
        co_await Until([&] {
            if (++asked == 2)
                owner->Destroy();
            *log += word;
            return asked == 2;
        });
        *log += "never ";
    };
    health.StartRoutine(wait(&object, &log));
    Frame();
    Frame();
    // The "gone" is from the other routine of `health`, ended inside the second question. The
    // waiting one finishes its test but doesn't go on, even though the answer was yes.
    EXPECT_EQ(log, "a text that is too long to be kept in place gone a text that is too long to be kept in place ");
    EXPECT_EQ(Routines::Count(), 0u);
}

TEST_F(Promises, EventsSkipWhoLeavesAndLetNewcomersWait)
{
    Event<int> event;
    Subscriptions later;
    std::string log;
    SceneObject& owner = SceneObject::Create("owner");
    struct Listener : Component
    {
        std::string* log = nullptr;
        void Hear(int value) { *log += "owned" + std::to_string(value) + " "; }
    };
    Listener& listener = owner.Add<Listener>();
    listener.log = &log;

    // Declared ahead because the first listener releases it through a reference.
    Subscription second;
    // During the first event this one removes both listeners behind it, one by its subscription
    // and one by destroying its owner, and adds a new one.
    const Subscription first = event.Subscribe([&](int value) {
        log += "first ";
        second.Release();
        owner.Destroy();
        if (value == 1)
            later += event.Subscribe([&](int) { log += "late "; });
    });
    second = event.Subscribe([&](int) { log += "second "; });
    later += event.Subscribe(&listener, &Listener::Hear);

    // The removed are skipped within the same round, while the newcomer hears only the next event.
    // The value 2 then adds no further one.
    event.Raise(1);
    EXPECT_EQ(std::exchange(log, ""), "first ");
    event.Raise(2);
    EXPECT_EQ(log, "first late ");
}

TEST_F(Promises, PausesCrossEachOther)
{
    Clock::Reset();
    Clock::SetSpeed(1.15f);
    Clock::Pause();
    Clock::Pause();
    // Pauses aren't counted: one Resume() ends both and brings back the speed set before.
    Clock::Resume();
    EXPECT_FLOAT_EQ(Clock::Speed(), 1.15f);
    Clock::Pause();
    const double before = Clock::GameTime();
    Clock::Advance(5);
    EXPECT_EQ(Clock::GameTime(), before);
    // Of the 5 seconds in one go the unscaled time takes just 0.1, while the real time takes them
    // all.
    EXPECT_DOUBLE_EQ(Clock::UnscaledTime(), 0.1); // a stall throws nobody across the field
    EXPECT_DOUBLE_EQ(Clock::RealTime(), 5);
}

} // namespace
} // namespace engine
