/*
 * Builds the surroundings a store test needs and takes them down again. The constructor resets
 * what the process shares, such as clock, log and server time, and then lets Begin open the
 * database and create the components. StartAgain clears the world and calls Begin once more on the
 * same state.db, so a test can see what comes back from it. Saved keys and log lines pile up in
 * the fixture until a test fetches them.
 */
#include "state/StateTest.h"

#include "core/reports/UIHandler.h"
#include "core/start/BuiltinDataComponent.h"
#include "engine/base/Delay.h"
#include "engine/base/Log.h"
#include "engine/platform/Assets.h"
#include "engine/platform/Reachability.h"
#include "engine/platform/Saving.h"
#include "engine/scene/World.h"
#include "state/ValidateManager.h"

#include <cmath>
#include <fstream>

namespace Corvane
{

using engine::Clock;
using engine::Log;

StateTest::StateTest()
{
    std::string name = (std::filesystem::temp_directory_path() / "state-XXXXXX").string();
    // mkdtemp writes the final letters over the six X in place, so name holds the real path from
    // here on.
    m_Folder = mkdtemp(name.data());
    engine::Assets::SetRoot(name);
    Log::SetLevel(Log::Level::Warning);
    Log::SetListener([this](Log::Level, std::string_view line) { m_Warnings.emplace_back(line); });
    m_Saves = engine::Saving::OnChange.Subscribe([this] {
        const auto& changed = engine::Store::Settings().Changed();
        m_Saved.insert(m_Saved.end(), changed.begin(), changed.end());
    });
    engine::Reachability::Set(true);
    Clock::Reset();
    ValidateManager::ForgetServerTime();
    Clock::SetZoneOffset(0);
    SetTime("2027-01-04T08:00:00Z");
    Begin();
}

StateTest::~StateTest()
{
    engine::World::Clear();
    engine::Delay::Clear();
    engine::Assets::StopThreads();
    engine::Store::Close();
    // The listener has captured this fixture and must not outlive it. The folder goes last, after
    // the database in it is closed.
    Log::SetListener(nullptr);
    std::filesystem::remove_all(m_Folder);
}

void StateTest::Begin()
{
    engine::Store::Open(m_Folder / "state.db");
    engine::SceneObject& services = engine::SceneObject::Create("Framework");
    services.Add<framework::ResourceComponent>();
    services.Add<framework::EventComponent>();
    GameEntry::Setting = &services.Add<framework::SettingComponent>();
    GameEntry::DataTable = &services.Add<framework::DataTableComponent>();
    services.Add<UIHandler>();
    GameEntry::BuiltinData = &services.Add<BuiltinDataComponent>();
}

void StateTest::StartAgain()
{
    engine::World::Clear();
    Begin();
}

void StateTest::Wait(double seconds)
{
    constexpr double FrameTime = 0.1;
    // Rounded, not cut: 0.3 / 0.1 comes out just below 3, and cutting would lose a frame.
    for (int i = 0; i < std::lround(seconds / FrameTime); ++i) {
        Clock::Advance(FrameTime);
        engine::Delay::Step();
        engine::World::Step();
        engine::Routines::Step();
        engine::World::EndFrame();
    }
}

void StateTest::Load(std::unique_ptr<framework::DataTableBase> table, const std::string& bytes)
{
    // The folder is also the root of the assets, which is why ReadData finds the file by its bare
    // name.
    std::ofstream(m_Folder / "table", std::ios::binary) << bytes;
    GameEntry::DataTable = &engine::SceneObject::Create("Tables").Add<framework::DataTableComponent>();
    GameEntry::DataTable->ReadData(std::move(table), "", "table", {});
    engine::Assets::Deliver(true);
}

} // namespace Corvane
