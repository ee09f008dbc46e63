/*
 * Drives a run of the game. Start builds the first scene and keeps pointers to the services found
 * in it; the frame loop then calls Serve, Step and EndFrame on this client. The pointers in s_Run
 * are plain, so they hold only as long as that scene, and Stop has to use them before it destroys
 * it. Restart merely sets a flag, which EndFrame turns into Stop and Start once the frame's work
 * is done.
 */
#include "framework/Framework.h"

#include "engine/base/Clock.h"
#include "engine/platform/Assets.h"
#include "engine/scene/Template.h"
#include "engine/scene/World.h"
#include "engine/ui/Touch.h"
#include "engine/ui/Tween.h"
#include "framework/assets/SceneComponent.h"
#include "framework/entities/EntityComponent.h"
#include "framework/events/EventComponent.h"
#include "framework/procedures/ProcedureComponent.h"
#include "framework/screens/UIComponent.h"
#include "framework/settings/SettingComponent.h"
#include "framework/sounds/SoundComponent.h"

namespace framework
{
namespace
{

constexpr const char* FirstScene = "Assets/GameMain/Scenes/Launch.json";

engine::Template ReadFirstScene()
{
    try {
        return engine::ParseTemplate(engine::Assets::Read(FirstScene), FirstScene);
    }
    catch (const std::exception& error) {
        throw std::runtime_error("The game can not start without '" + std::string(FirstScene) + "': " + error.what());
    }
}

// The services that take part in every frame, found once a run.
struct
{
    engine::Ref<engine::SceneObject> scene;
    EventComponent* events = nullptr;
    ProcedureComponent* procedures = nullptr;
    UIComponent* ui = nullptr;
    EntityComponent* entities = nullptr;
} s_Run;

} // namespace

Framework& Framework::Instance()
{
    static Framework framework;
    return framework;
}

void Framework::Start()
{
    s_Run.scene = &engine::Instantiate(ReadFirstScene(), &engine::World::Root());
    s_Run.events = Service::Find<EventComponent>();
    s_Run.procedures = Service::Find<ProcedureComponent>();
    s_Run.ui = Service::Find<UIComponent>();
    s_Run.entities = Service::Find<EntityComponent>();
    engine::FrameLoop::SetClient(this);
}

void Framework::Stop()
{
    // Nothing to end when no first scene stands.
    if (!s_Run.scene)
        return;
    Service::s_ShuttingDown = true;
    engine::Assets::EndRun();
    // Screens, entities, sounds and scenes close while the services still exist, since their
    // closing steps look services up. Destroying the first scene before this would leave the
    // pointers in s_Run dangling.
    s_Run.ui->Shutdown();
    s_Run.entities->Shutdown();
    if (auto* sound = Service::Find<SoundComponent>())
        sound->Shutdown();
    Service::Find<SceneComponent>()->Shutdown();
    engine::World::Guard(*s_Run.procedures, [] { s_Run.procedures->Shutdown(); });
    OnShutdown.Raise();
    s_Run.scene->Destroy();
    engine::World::SetTop(nullptr);
    engine::Tweens::KillAll();
    engine::Touch::ReleaseAll();
    engine::Touch::ForgetLastPress();
    engine::World::EndFrame();
    engine::FrameLoop::SetClient(nullptr);
    Service::s_ShuttingDown = false;
}

void Framework::Serve()
{
    // News goes first. An entity that a handler asks for now carries this frame's number, so
    // ShowRequested leaves it for the next frame.
    s_Run.events->Deliver();
    s_Run.ui->OpenRequested();
    s_Run.entities->ShowRequested();
}

void Framework::Step()
{
    const float elapsed = engine::Clock::Delta(), realElapsed = engine::Clock::UnscaledDelta();
    engine::World::Guard(*s_Run.procedures, [&] { s_Run.procedures->Update(elapsed, realElapsed); });
    s_Run.ui->Update(elapsed, realElapsed);
    s_Run.entities->Update(elapsed, realElapsed);
}

void Framework::EndFrame()
{
    // Quitting wins over a restart that was asked for in the same frame.
    if (engine::FrameLoop::IsQuitting()) {
        // An orderly end also keeps what was written without a save of its own.
        engine::Store::Save();
        return;
    }
    // The flag is cleared before Stop and Start run, so a restart asked for during either of them
    // is kept for the next frame's end.
    if (!std::exchange(s_RestartWanted, false))
        return;
    Stop();
    engine::Clock::SetSpeed(1);
    Start();
}

} // namespace framework
