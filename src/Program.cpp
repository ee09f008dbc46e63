/*
 * Brings the game up and takes it down again. Start checks the content and data folders first,
 * then opens store, log and analytics, then window and sprites, and starts the framework last,
 * when all it may need is there. SendLast belongs before End: it runs hidden frames until the
 * cloud has nothing left to send or its time is up. End stops the framework first and closes the
 * store last.
 */
#include "Program.h"

#include "compression/StringCompressionHelper.h"
#include "core/SoundExtension.h"
#include "engine/base/Delay.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/platform/Assets.h"
#include "engine/platform/HttpRequest.h"
#include "engine/platform/Sprite.h"
#include "engine/platform/Store.h"
#include "engine/platform/Window.h"
#include "engine/scene/World.h"
#include "engine/text/GlyphAtlas.h"
#include "framework/Framework.h"
#include "online/cloud/FirebaseDatabaseManager.h"
#include "services/GameServer.h"
#include "services/ServerAccounts.h"
#include "services/ServerAnalytics.h"

#include <cerrno>
#include <chrono>
#include <filesystem>
#include <malloc.h>
#include <random>
#include <stdexcept>
#include <thread>
#include <unistd.h>

using namespace engine;

void Program::Start(const Options& options)
{
    // Decoded pictures are large and needed for a moment only; so their memory goes back to the system at once.
    mallopt(M_MMAP_THRESHOLD, 1 << 20);

    Window::SetTitle("Corvane");
    Assets::SetRoot(options.content);
    // Assets::Path needs the root set above, so this check cannot move in front of SetRoot.
    if (!std::filesystem::is_directory(Assets::Path("Assets/GameMain")))
        throw std::runtime_error("There is no compiled content in '" + options.content + "'. ./run makes it.");
    std::error_code trouble;
    std::filesystem::create_directories(options.data, trouble);
    // A folder that already exists is no error for create_directories, even if it cannot be
    // written to; hence this second question.
    if (!trouble && access(options.data.c_str(), R_OK | W_OK | X_OK) != 0)
        trouble = {errno, std::generic_category()};
    if (trouble)
        throw std::runtime_error("There can be no saved state in '" + options.data + "': " + trouble.message() + ".");
    Store::Open(options.data + "/state.db"); // a second game ends here, and leaves the first one's log alone
    Log::SetFile(options.data + "/game.log");
    Corvane::StringCompressionHelper::OnFailure = [](const std::string& line) { Log::Line(Log::Level::Error, line); };
    services::ServerAnalytics::Open(options.data + "/events.log");
    services::GameServer::SetAddress(options.services);
    services::ServerAccounts::EndOldSessions();
    Random::Seed(options.seed ? options.seed : std::random_device()());

    const std::string noWindow = Window::Open({options.width, options.height, options.offscreen});
    // Store, log and analytics are already open when this throws, but the framework has not
    // started.
    if (!noWindow.empty())
        throw std::runtime_error("There is no display (" + noWindow + "). ./run --play FILE plays without one.");
    Sprites::Open(options.offscreen);
    framework::Framework::Instance().Start();
}

void Program::SendLast()
{
    constexpr double LongestWait = 3, Step = 0.02;
    if (!Corvane::FirebaseDatabaseManager::IsSending())
        return;
    Window::Hide();
    Corvane::SoundExtension::StopMusic();
    // At most 3 / 0.02 = 150 rounds. Only the sleeps are counted, so slow frames make the real
    // wait longer.
    for (double waited = 0; waited < LongestWait && Corvane::FirebaseDatabaseManager::IsSending(); waited += Step) {
        std::this_thread::sleep_for(std::chrono::duration<double>(Step));
        FrameLoop::RunUnseen(Step);
    }
}

void Program::End()
{
    framework::Framework::Instance().Stop();
    World::Clear();
    HttpRequest::EndAll();
    Delay::Clear();
    Assets::StopThreads();
    Sprites::Close();
    GlyphAtlas::Close();
    Window::Close();
    services::ServerAnalytics::Close();
    // The handler set in Start goes before the store closes.
    Corvane::StringCompressionHelper::OnFailure = nullptr;
    Store::Close();
}
