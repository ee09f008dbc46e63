// A small run of the framework on a stepped clock: the order of a frame, entities and screens.

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/physics/Body.h"
#include "engine/platform/Assets.h"
#include "engine/scene/World.h"
#include "engine/ui/Tween.h"
#include "framework/Framework.h"
#include "framework/entities/EntityComponent.h"
#include "framework/events/EventComponent.h"
#include "framework/procedures/Procedure.h"
#include "framework/screens/UIComponent.h"
#include "framework/screens/UIGroupHelper.h"

#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>

namespace framework
{
namespace
{

using engine::Ref;
using engine::SceneObject;

// Runs the framework in steps of a tenth of a second and compares what happened with a line of
// text. Screens, entities and other listeners add words through Tell, and Told hands them out.
// Hooks such as s_InProcedure, onOpen and onShow let a test act at a chosen point inside a frame.
// FrameworkRun starts from a Launch scene written to a temporary folder and loads both templates
// once, so that later requests appear in the next frame. Warnings and errors gather in
// m_Complaints, which must be empty when a test ends.
std::string s_Told;

void Tell(const std::string& what)
{
    s_Told += (s_Told.empty() ? "" : ", ") + what;
}

// Empties the record as it reads, so a comparison covers what happened since the last call; calls
// that ignore the result just clear it.
std::string Told()
{
    return std::exchange(s_Told, "");
}

std::function<void()> s_InProcedure; // what the procedure does in its next step

class TestProcedure : public Procedure
{
public:
    void OnUpdate(float, float) override
    {
        // Taken out before it runs, so the action happens once, even if it throws, and may leave a
        // new one behind. The hooks of TestScreen and TestEntity work the same way.
        if (const auto act = std::exchange(s_InProcedure, nullptr))
            act();
    }
};
REGISTER_PROCEDURE(TestProcedure);

class TestGroup : public UIGroupHelper
{
public:
    void SetDepth(int) override {}
};
REGISTER_COMPONENT(TestGroup);

class TestScreen : public UIFormLogic
{
public:
    void OnInit(const UserData&) override { Tell("init"); }
    void OnOpen(const UserData& data) override
    {
        Tell("open " + data.Or<std::string>("?"));
        if (data.Or<std::string>("") == "bad")
            throw std::runtime_error("no such thing");
        if (onOpen)
            std::exchange(onOpen, nullptr)();
    }
    void OnClose(bool, const UserData&) override
    {
        Tell("close");
        if (onClose)
            std::exchange(onClose, nullptr)();
    }
    void OnUpdate(float, float) override
    {
        if (tellsSteps)
            Tell("screen");
    }

    bool tellsSteps = false;
    // Static because the framework makes the screens: a test has no instance to hang the hook on
    // before the screen opens. Whichever opens or closes next takes it.
    static inline std::function<void()> onOpen, onClose;
};
REGISTER_COMPONENT(TestScreen);

// Not registered like TestScreen, because Show names it as a template argument and Unit.json lists
// no components.
class TestEntity : public EntityLogic
{
public:
    void OnShow(const UserData& data) override
    {
        name = data.Or<std::string>("?");
        Tell("show " + name);
        if (onShow)
            std::exchange(onShow, nullptr)();
    }
    void OnHide(bool, const UserData&) override
    {
        Tell("hide " + name);
        if (onHide)
            std::exchange(onHide, nullptr)();
    }
    void OnUpdate(float, float) override
    {
        if (tellsSteps)
            Tell("entity");
    }

    std::string name;
    bool tellsSteps = false;
    // Belongs to one shown entity, unlike onShow, which has to be set before there is an instance.
    std::function<void()> onHide;
    static inline std::function<void()> onShow;
};

class FrameworkRun : public testing::Test
{
protected:
    void SetUp() override
    {
        std::string name = (std::filesystem::temp_directory_path() / "run-XXXXXX").string();
        ASSERT_TRUE(mkdtemp(name.data()));
        m_Folder = name;
        engine::Assets::SetRoot(name);
        // Show and Open rely on the group names Units and Low given here, and on the templates
        // written below, which must be in place before they are asked for.
        Write("Assets/GameMain/Scenes/Launch.json", R"({"name": "Launch", "components": [
            ["EventComponent", {}], ["ResourceComponent", {}], ["SceneComponent", {}],
            ["ProcedureComponent", {"entrance": "TestProcedure"}], ["EntityComponent", {"groups": ["Units"]}],
            ["UIComponent", {"m_Root": "Screens", "groups": ["Low"], "groupHelper": "TestGroup"}]],
            "children": [{"name": "Screens", "rect": {}}]})");
        Write("Unit.json", R"({"name": "Unit"})");
        Write("Screen.json", R"({"name": "Screen", "rect": {}, "components": [["TestScreen", {}]]})");
        engine::Log::SetListener([this](engine::Log::Level level, std::string_view line) {
            // Appended without a separator, which is why expected complaints are joined end to
            // end.
            if (level >= engine::Log::Level::Warning)
                m_Complaints += line;
        });
        Framework::Instance().Start();
        Frames(3);
        Load();
    }
    void TearDown() override
    {
        Framework::Instance().Stop();
        engine::World::Clear();
        engine::Assets::StopThreads();
        engine::Log::SetListener(nullptr);
        std::filesystem::remove_all(m_Folder);
        // Checked after the shutdown, so its complaints count as well. The last line drops what
        // hiding and closing have told, since s_Told outlives the fixture.
        EXPECT_EQ(m_Complaints, "");
        Told();
    }

    static void Frames(int count)
    {
        for (int i = 0; i < count; ++i)
            engine::FrameLoop::Run(0.1, false, true);
    }
    void Write(const std::string& asset, const std::string& text) const
    {
        std::filesystem::create_directories((m_Folder / asset).parent_path());
        std::ofstream(m_Folder / asset) << text;
    }

    static EntityComponent& Entities() { return *Service::Find<EntityComponent>(); }
    static UIComponent& Screens() { return *Service::Find<UIComponent>(); }

    static void Show(int id, const std::string& name)
    {
        Entities().ShowEntity<TestEntity>(id, "Unit.json", "Units", 0, name);
    }
    static TestEntity& Entity(int id) { return dynamic_cast<TestEntity&>(*Entities().GetEntity(id)); }
    static int Open(const std::string& data) { return Screens().OpenUIForm("Screen.json", "Low", 0, false, data); }

    std::string m_Complaints;

private:
    // Afterwards the templates are known, and what is asked for appears in the very next frame.
    static void Load()
    {
        Show(-1, "first");
        const int screen = Open("first");
        Frames(3);
        Entities().HideEntity(-1);
        Screens().CloseUIForm(screen);
        Frames(1);
        // The screen opens before the entity although it was asked for later, because a frame
        // serves screens first. Hiding and closing follow the order of their calls.
        EXPECT_EQ(Told(), "init, open first, show first, hide first, close");
    }

    std::filesystem::path m_Folder;
};

TEST_F(FrameworkRun, AFrameHasOneOrder)
{
    struct Stepper : engine::Component
    {
        void OnStarted() override { Tell("started"); }
        void OnStep() override { Tell("step"); }
        void OnAnimate() override { Tell("animate"); }
        void OnLateStep() override { Tell("late"); }
    };
    struct News
    {
    };
    const auto routine = []() -> engine::Routine {
        co_await engine::NextFrame();
        Tell("routine");
    };
    const engine::Subscription listening =
        Service::Find<EventComponent>()->On<News>().Subscribe([](const News&) { Tell("event"); });

    SceneObject& moving = SceneObject::Create("Moving");
    auto& body = moving.Add<engine::Body>();
    body.SetVelocity({1, 0});
    Open("A");
    Show(-2, "B");
    Frames(1);
    Told();
    dynamic_cast<TestScreen&>(*Screens().GetUIForm("Screen.json")).tellsSteps = true;
    Entity(-2).tellsSteps = true;

    // All of it is asked for in one frame, the last things first.
    auto& stepper = SceneObject::Create("Stepper").Add<Stepper>();
    // Half the length of a frame, so the tween finishes, and tells, within one.
    engine::Tweens::Value(moving, 0, 1, 0.05f, [](float) { Tell("tween"); });
    stepper.StartRoutine(routine());
    const float before = moving.Position().x;
    // Physics tells nothing itself, so the procedure looks whether the body has moved since its
    // position was read.
    s_InProcedure = [&] { Tell(moving.Position().x > before ? "physics, procedure" : "procedure"); };
    Show(-3, "C");
    Open("D");
    Service::Find<EventComponent>()->Fire(News{});
    Frames(1);
    // Queued events come first, then the requested screens and entities, then physics and the
    // framework's own updates, and last the engine's components. D needs init because A still
    // holds the screen that was loaded; C and D report no steps because tellsSteps is off.
    EXPECT_EQ(Told(), "event, init, open D, show C, physics, procedure, screen, entity, started, step, routine, tween, "
                      "animate, late");
}

TEST_F(FrameworkRun, EntitiesAppearInOrderAndGoAtOnce)
{
    // What is hidden before it appears never does; what a show asks for waits for the next frame.
    Show(-2, "A");
    Show(-3, "B");
    Show(-4, "C");
    Entities().HideEntity(-3);
    // The hook goes to A, the first to be shown. D, asked for during that frame, waits for the
    // following one.
    TestEntity::onShow = [] { Show(-5, "D"); };
    EXPECT_FALSE(Entities().HasEntity(-2));
    EXPECT_TRUE(Entities().IsLoadingEntity(-2));
    Frames(1);
    EXPECT_EQ(Told(), "show A, show C");
    Frames(1);
    EXPECT_EQ(Told(), "show D");

    // One hide may cause another; both are gone inside the call, and the instances wait for the next frame.
    TestEntity &a = Entity(-2), &c = Entity(-4);
    // Remembers the id as well as the pointer, so it can notice when the instance serves another
    // entity.
    const EntityRef<TestEntity> attacker(&a, -2);
    a.onHide = [] { Entities().HideEntity(-4); };
    s_InProcedure = [&] {
        Entities().HideEntity(-2);
        EXPECT_FALSE(Entities().HasEntity(-2) || Entities().HasEntity(-4));
        EXPECT_FALSE(a.Object().IsActive() || c.Object().IsActive());
        EXPECT_TRUE(attacker) << "the dead stay readable";
        Show(-6, "E");
        Show(-7, "F");
    };
    Frames(2);
    EXPECT_EQ(Told(), "hide A, hide C, show E, show F");
    // A and C left two instances and E and F need two, so both are taken again, in whichever
    // order.
    EXPECT_TRUE(&Entity(-6) == &c || &Entity(-7) == &c) << "instances are used again";
    EXPECT_FALSE(attacker) << "it is somebody else now";
}

TEST_F(FrameworkRun, AnInstanceIsNeverUsedTwiceInAFrame)
{
    struct News
    {
    };
    Show(-2, "A");
    Frames(1);
    const TestEntity* first = &Entity(-2);
    // Framework events arrive right before the shows that the last frame has asked for.
    const engine::Subscription listening =
        Service::Find<EventComponent>()->On<News>().Subscribe([](const News&) { Entities().HideEntity(-2); });
    Service::Find<EventComponent>()->Fire(News{});
    Show(-3, "B");
    Frames(1);
    // A is hidden and B shown within the same frame, so A's instance is not free yet and B gets
    // another.
    EXPECT_NE(&Entity(-3), first);
}

TEST_F(FrameworkRun, WhatStandsUnderAnotherIsHiddenBeforeIt)
{
    Show(-2, "unit");
    Show(-3, "effect");
    Show(-4, "button");
    Frames(1);
    SceneObject& bar = SceneObject::Create("Bar");
    const Ref<SceneObject> button = &Entity(-4).Object();
    // Bar is no entity, so destroying it tests another path than hiding a parent entity does.
    button->SetParent(&bar);
    Entity(-3).Object().SetParent(&Entity(-2).Object());
    Told();

    Entities().HideEntity(-2);
    EXPECT_EQ(Told(), "hide effect, hide unit");
    bar.Destroy();
    EXPECT_EQ(Told(), "hide button");
    EXPECT_TRUE(button) << "the instance lives on in its pool";
}

TEST_F(FrameworkRun, NothingAppearsUnderWhoeverCameAfterItsBearer)
{
    Show(-2, "A");
    Frames(1);
    SceneObject& bearer = Entity(-2).Object();
    s_InProcedure = [&] {
        Show(-3, "B"); // takes over the instance of A
        Show(-4, "effect on A");
        Entities().HideEntity(-2);
    };
    Frames(1);
    TestEntity::onShow = [&bearer] {
        // The outer hook runs when B is shown and plants the inner one, which then runs for the
        // effect, the next to be shown, and hangs it on the object that B has taken over. The
        // effect must be gone again afterwards.
        TestEntity::onShow = [&bearer] { Entity(-4).Object().SetParent(&bearer); };
    };
    Frames(1);
    EXPECT_EQ(&Entity(-3).Object(), &bearer);
    EXPECT_FALSE(Entities().HasEntity(-4));
    EXPECT_EQ(bearer.ChildCount(), 0u);
}

TEST_F(FrameworkRun, ScreensOpenInTheNextFrameAndAreUsedAgain)
{
    const int first = Open("A"), second = Open("B");
    EXPECT_TRUE(Screens().IsLoadingUIForm("Screen.json"));
    EXPECT_FALSE(Screens().HasUIForm("Screen.json"));
    TestScreen::onOpen = [] { Open("C"); };
    Frames(1);
    // A takes the screen that Load() left behind and needs no init; B finds none free, so another
    // is made.
    EXPECT_EQ(Told(), "open A, init, open B");
    Frames(1);
    EXPECT_EQ(Told(), "init, open C");

    // A callback of the close may open the same screen again.
    const UIFormLogic* closed = Screens().GetUIForm(first);
    TestScreen::onClose = [] { Open("D"); };
    Screens().CloseUIForm(first);
    EXPECT_EQ(Screens().GetUIForm(first), nullptr);
    Frames(1);
    EXPECT_EQ(Told(), "close, open D");
    // The pointer is still good because D runs in the very instance that was closed, hence no init
    // above.
    EXPECT_TRUE(closed->IsAvailable());
    Screens().CloseUIForm(second);
}

TEST_F(FrameworkRun, AFailureHarmsNobodyElse)
{
    TestEntity::onShow = [] { throw std::runtime_error("no map"); };
    Show(-2, "A");
    Show(-3, "B");
    Open("bad");
    Open("C");
    s_InProcedure = [] { throw std::runtime_error("no scene"); };
    Frames(1);
    EXPECT_EQ(Told(), "open bad, init, open C, show A, show B");
    // The complaints follow the order of the frame: screen, entity, procedure. Taking them out
    // keeps TearDown from failing over them.
    EXPECT_EQ(std::exchange(m_Complaints, ""), "A step of 'Launch/Screens/Low/Screen' failed: no such thing"
                                               "A step of 'Launch/Units/Unit' failed: no map"
                                               "A step of 'Launch' failed: no scene");

    Entities().ShowEntity<TestEntity>(-4, "Lost.json", "Units", 0, {});
    Show(-5, "D");
    Screens().OpenUIForm("Lost.json", "Low", 0, false, {});
    Open("E");
    Frames(2);
    EXPECT_EQ(Told(), "init, open E, show D");
    // A request whose asset is missing must not go on counting as loading.
    EXPECT_FALSE(Entities().IsLoadingEntity(-4) || Screens().IsLoadingUIForm("Lost.json"));
    EXPECT_EQ(std::exchange(m_Complaints, ""), "Can not load 'Lost.json': the file is missing"
                                               "Can not load 'Lost.json': the file is missing");
}

} // namespace
} // namespace framework
