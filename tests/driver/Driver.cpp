/*
 * Plays the program without a person: it starts it offscreen with the given data, clock and
 * content, runs it frame by frame and taps what it finds by name. Waiting, tapping, dragging and
 * fighting are built on Frames, which steps the loop by a sixtieth of a second and then checks the
 * log, so an unexpected warning ends the play with an exception. Find sees only active objects and
 * insists on an unambiguous name. What can't be done within its time is thrown as an error that
 * says why.
 */
#include "driver/Driver.h"

#include "Program.h"
#include "core/GameEntry.h"
#include "driver/Content.h"
#include "engine/FrameLoop.h"
#include "engine/Screen.h"
#include "engine/base/Clock.h"
#include "engine/base/Dates.h"
#include "engine/base/Log.h"
#include "engine/platform/Reachability.h"
#include "engine/platform/Store.h"
#include "engine/platform/Window.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/SecondTap.h"
#include "engine/ui/Text.h"
#include "engine/ui/Touch.h"
#include "framework/entities/EntityComponent.h"
#include "guides/CommonItemComponent.h"
#include "guides/IntroComicComponent.h"
#include "state/SavedEntries.h"
#include "state/ValidateManager.h"

#include <SDL.h>
#include <algorithm>
#include <array>
#include <chrono>
#include <ctime>
#include <filesystem>
#include <fmt/format.h>
#include <fstream>
#include <unistd.h>

using namespace engine;

#ifdef __SANITIZE_ADDRESS__
// Graphics drivers keep memory until the process ends. Were they unloaded before, it would count as leaked by us.
extern "C" int dlclose(void*)
{
    // 0 reports success, so the caller goes on as if the library were gone.
    return 0;
}
#endif

namespace
{

constexpr double FrameTime = 1.0 / 60;
constexpr int Finger = 1;

// Compares whole parts of a path: "payButton" fits "Form/payButton" but not "Form/repayButton",
// since a slash must stand before the match unless it is the entire path.
bool EndsWith(const std::string& path, std::string_view name)
{
    return path.ends_with(name) && (path.size() == name.size() || path[path.size() - name.size() - 1] == '/');
}

// The graphics driver keeps some memory for as long as it is loaded. Unloaded before the process ends, it would leave that
// behind, and the sanitizer would blame the test.
void KeepGraphicsLoaded()
{
    // The static makes this happen once per process. SDL counts its users, and this one is never
    // given back, so the driver stays loaded after a Program has ended.
    [[maybe_unused]] static const bool isKept =
        SDL_InitSubSystem(SDL_INIT_VIDEO) == 0 && SDL_GL_LoadLibrary(nullptr) == 0;
}

// Whoever knows the game is not stopped by the comic, by a pointing hand or by a story.
void RememberTutorial()
{
    using namespace Corvane;
    Store& settings = Store::Settings();
    for (const SavedEntry<int>& guide : {Saved::FirstBattleGuide,
                                         Saved::PlayerBtnGuide,
                                         Saved::BattleFoodFirstFreeGuide,
                                         Saved::UpgradleGuide,
                                         Saved::UpgradleFoodGuide,
                                         Saved::EvolutionGuide,
                                         Saved::SunGuide,
                                         Saved::ActivityGuide,
                                         Saved::CardGuide,
                                         Saved::SignGuide,
                                         Saved::QuestGuide,
                                         Saved::WheelSpinGuide,
                                         Saved::BuyCoinGuide,
                                         Saved::BuyCardGuide,
                                         Saved::SkillGuide,
                                         Saved::HeroGuide,
                                         Saved::BattleHeroGuide,
                                         Saved::RuneGuide,
                                         Saved::DailyTaskAwardGuide,
                                         Saved::StoryDialog1Guide,
                                         Saved::StoryDialog2Guide,
                                         Saved::StoryDialog3Guide,
                                         Saved::StoryDialog4Guide,
                                         Saved::StoryDialog5Guide,
                                         Saved::StoryDialog6Guide})
        settings.Set(guide.key, int64_t(1));
    // The stories 1007 to 1013 have keys that are built from their number.
    for (int story = 7; story <= 13; ++story)
        settings.Set(fmt::format("Story_Guide_{}", 1000 + story), int64_t(1));
    settings.Set(IntroComicComponent::c_SettingKeyHasPlayedIntroComic, int64_t(1));
    settings.Set("Setting.BattleBuffFreeRefreshGuideDone", int64_t(1));
    // Nor by offers that open by themselves.
    settings.Set("fundFirstOpenKey", int64_t(1));
    settings.Set("seasonFirstOpenKey", int64_t(1));
    settings.Set("Setting.StarterPackBuy", std::string("2026-01-01 00:00:00"));
    settings.Set(Saved::DoubleCoins, std::string("2026-01-01 00:00:00"));
    settings.Save();
}

// Nobody finds his way so fast. TapAt is for hasty fingers.
void AwaitSecondTap(Driver& game)
{
    // Running frames is what lets the time pass until a tap counts again.
    while (SecondTap::IsIgnored())
        game.Frames(1);
}

double Milliseconds(std::chrono::steady_clock::duration duration)
{
    return std::chrono::duration<double, std::milli>(duration).count();
}

} // namespace

Driver::Driver(const Options& options)
{
    std::string data = options.data;
    if (data.empty()) {
        // The process id keeps plays that run side by side apart. m_Folder is set only here, so
        // the destructor removes a folder of its own making and leaves given data in place.
        data = m_Folder = std::filesystem::temp_directory_path() / fmt::format("play-{}", getpid());
        std::filesystem::remove_all(m_Folder);
    }
    // The 0 keeps a driver that was chosen from outside, while the language is overwritten in any
    // case.
    setenv("SDL_AUDIODRIVER", "dummy", 0);
    setenv("LANG", options.language.c_str(), 1);
    Log::SetLevel(std::getenv("PLAY_LOG") ? Log::Level::Info : Log::Level::Warning);
    // Before the start, so that its warnings are collected too; the first CheckLog throws them.
    Listen();
    // Clock, server time and reachability belong to the process and would carry over from an
    // earlier Driver, so they are set before the program starts and reads them.
    Clock::Reset();
    Corvane::ValidateManager::ForgetServerTime();
    Clock::SetZoneOffset(options.zone);
    Clock::SetUtc(options.utc);
    Reachability::Set(options.network);
    std::string content = ContentFolder();
    // The altered copy lies in the data folder and has to be complete before the program starts on
    // it.
    if (!options.open.empty())
        CopyContentWithOpen(content = data + "/content", options.open);
    Program::Start({.content = content,
                    .data = data,
                    .services = options.services,
                    .width = options.width,
                    .height = options.height,
                    .offscreen = true,
                    .seed = options.seed});
    if (options.server > 0)
        TellServerTime(options.server);
    // After the start, because it writes into the settings of the running program.
    if (!options.newcomer)
        RememberTutorial();
    KeepGraphicsLoaded();
}

Driver::~Driver()
{
    // The program ends while its folder and the listener are still there. The listener holds
    // `this` and so must be gone before the object is. Warnings from the end itself are collected
    // but no longer checked.
    Program::End();
    Log::SetListener(nullptr);
    if (!m_Folder.empty())
        std::filesystem::remove_all(m_Folder);
}

void Driver::Listen()
{
    Log::SetListener([this](Log::Level level, std::string_view line) {
        if (level >= Log::Level::Warning)
            m_Complaints.emplace_back(line);
    });
}

void Driver::CheckLog()
{
    for (const std::string& line : m_Complaints) {
        const auto named = [&line](std::string_view part) { return line.find(part) != line.npos; };
        // A complaint passes if some allowed text occurs anywhere in it. After a throw the list is
        // not cleared, so the next check reports the same line again.
        if (std::ranges::none_of(m_Allowed, named))
            throw std::runtime_error("the log complains: " + line);
    }
    m_Complaints.clear();
}

void Driver::Frames(int count)
{
    for (int i = 0; i < count; ++i) {
        if (OnFrame)
            OnFrame();
        FrameLoop::Run(FrameTime, false, true);
    }
    CheckLog();
}

void Driver::Wait(double seconds)
{
    // Rounded, not cut: 0.5 s are 30 frames even if the division ends a hair below that.
    Frames(static_cast<int>(std::lround(seconds / FrameTime)));
}

void Driver::Until(const std::function<bool()>& test, double seconds, const std::string& what)
{
    // The test comes before the frame: what already holds costs no time, and even 0 s give one
    // try.
    for (int frame = 0; frame <= std::lround(seconds / FrameTime); ++frame) {
        if (test())
            return;
        Frames(1);
    }
    throw std::runtime_error(fmt::format("{} within {} s", what, seconds));
}

void Driver::Until(std::string_view name, double seconds)
{
    // Holds the last reason CanTap gave, or this text if the object was never found, so that the
    // error can tell the two apart.
    std::string why = "it is not there";
    for (int frame = 0; frame <= std::lround(seconds / FrameTime); ++frame) {
        if (const SceneObject* object = Find(name); object && Touch::CanTap(*object, &why))
            return;
        Frames(1);
    }
    throw std::runtime_error(fmt::format("'{}' can not be tapped within {} s: {}", name, seconds, why));
}

// An object that is merely inactive counts as gone, since Find passes it over.
void Driver::Gone(std::string_view name, double seconds)
{
    Until([&] { return !Find(name); }, seconds, fmt::format("'{}' is not gone", name));
}

SceneObject* Driver::Find(std::string_view name) const
{
    SceneObject* found = nullptr;
    // Without a slash rfind gives npos, and npos + 1 wraps to 0, so the whole name is taken.
    const std::string_view last = name.substr(name.rfind('/') + 1);
    // A lambda can't name itself, so it gets itself as an argument in order to descend.
    const auto look = [&](const auto& self, const SceneObject& object) -> void {
        for (const auto& child : object.Children()) {
            // This skips everything below as well: a child of a hidden object can't be seen
            // either.
            if (!child->IsActive())
                continue;
            if (child->Name() == last && EndsWith(child->Path(), name)) {
                // The search goes on after a match, so that a second one is an error and a tap
                // never lands on whichever came first. A longer piece of the path, as in
                // "WheelSpinForm/closeButton", settles it.
                if (found)
                    throw std::runtime_error(
                        fmt::format("'{}' fits both '{}' and '{}'", name, found->Path(), child->Path()));
                found = child.get();
            }
            self(self, *child);
        }
    };
    look(look, World::Root());
    return found;
}

void Driver::Tap(std::string_view name)
{
    AwaitSecondTap(*this);
    // Looked up after the waiting, whose frames may have removed or replaced objects.
    const SceneObject* object = Find(name);
    if (!object)
        throw std::runtime_error(fmt::format("there is no '{}' to be seen", name));
    std::string why;
    if (!Touch::CanTap(*object, &why))
        throw std::runtime_error(fmt::format("'{}' can not be tapped: {}", name, why));
    // The place is taken once, at the press. The object is not touched again, as the frames that
    // follow may destroy it.
    Touch::Press(Finger, Touch::MiddleOf(*object));
    Frames(3);
    Touch::Release(Finger);
    Frames(1);
}

// False means that the object is absent or can't be tapped now. A name that fits two objects still
// throws.
bool Driver::TapIfPossible(std::string_view name)
{
    AwaitSecondTap(*this);
    const SceneObject* object = Find(name);
    if (!object || !Touch::CanTap(*object))
        return false;
    Tap(name);
    return true;
}

// A place on the reference screen, which covers the middle of a taller or wider window.
Vec2 Driver::ToPixels(Vec2 place) const
{
    const Vec2 window(static_cast<float>(Window::Width()), static_cast<float>(Window::Height()));
    const float scale = std::min(window.x / Canvas::Reference.x, window.y / Canvas::Reference.y);
    // Places count from the top left downwards and pixels from the bottom up, hence the swapped
    // sides for y. In a window as high as the reference but twice as wide the scale is 1, and (0,
    // 0) lies half a reference width left of the middle and half its height above it.
    const Vec2 fromMiddle(place.x - Canvas::Reference.x / 2, Canvas::Reference.y / 2 - place.y);
    return window / 2 + fromMiddle * scale;
}

// The path of what the tutorial points at, or "" if there is nothing or the light is still moving
// there.
std::string Driver::Lit() const
{
    const auto& shared = Corvane::GameEntry::CommonItem;
    const Corvane::GuideMaskController* guide = shared ? shared->ActiveGuide() : nullptr;
    return guide && !guide->IsAnimatingFocus() && guide->Params().Target ? guide->Params().Target->Path() : "";
}

void Driver::Follow(std::string_view name, double seconds)
{
    Until([&] { return EndsWith(Lit(), name); }, seconds, fmt::format("the tutorial does not light '{}'", name));
    Tap(name);
}

void Driver::TapAt(Vec2 place)
{
    // Presses whatever lies at this place, with none of the checks that Tap makes.
    Touch::Press(Finger, ToPixels(place));
    Frames(3);
    Touch::Release(Finger);
    Frames(1);
}

void Driver::Drag(Vec2 from, Vec2 to, double seconds)
{
    // At least one step, so that even a drag of 0 s moves and the division below has a divisor.
    const int steps = std::max(1, static_cast<int>(std::lround(seconds / FrameTime)));
    Touch::Press(Finger, ToPixels(from));
    for (int step = 1; step <= steps; ++step) {
        // The frame comes before the move, so the press is seen at its starting place first. The
        // last step has the share 1 and ends exactly at `to`.
        Frames(1);
        Touch::Move(Finger, ToPixels(Lerp(from, to, static_cast<float>(step) / static_cast<float>(steps))));
    }
    Touch::Release(Finger);
    Frames(1);
}

// A card bears the name of its quality.
bool Driver::ChooseCard(int place)
{
    // `place` counts from 1 and the names from 0. The quality isn't known beforehand, so all four
    // are tried.
    for (const char* quality : {"green", "blue", "purple", "gold"})
        if (TapIfPossible(fmt::format("Buff{}_Runtime_{}", quality, place - 1)))
            return true;
    return false;
}

// Taps the three cards in turn until the battle has a result or `until` can be tapped. Only the
// pauses of half a second count against `seconds`; the frames that taps take come on top.
void Driver::Fight(double seconds, std::string_view until)
{
    static constexpr std::array cards{"spawnButton", "spawnButton2", "spawnButton3"};
    constexpr double reaction = 0.5;
    // 0 while the count is not on the screen, because TextOf would throw.
    const auto food = [this] { return Find("meatCountText") ? std::stoi(TextOf("meatCountText")) : 0; };
    const auto canTap = [this](std::string_view name) {
        const SceneObject* button = Find(name);
        return button && Touch::CanTap(*button);
    };
    size_t turn = 0;
    for (double left = seconds; left > 0; left -= reaction) {
        // Where nothing was earned there is nothing to confirm.
        const bool isBack = Find("StartBtn") && !Find("LoadingForm"); // the tutorial may lie above it
        if (canTap("LevelCompleteForm/ConfirmButton") || isBack || (!until.empty() && canTap(until)))
            return;
        if (const std::string lit = Lit(); !lit.empty())
            Tap(lit); // nothing else takes a tap
        ChooseCard();
        // Whoever is still too dear is waited for.
        const int before = food();
        // The tap has to come before the second look at the food. If the button can't be tapped,
        // or the food has fallen because the card was bought, the next card has its turn. If a tap
        // cost nothing, the same card is tried again.
        if (!TapIfPossible(cards[turn]) || food() < before)
            turn = (turn + 1) % cards.size();
        Wait(reaction);
    }
    throw std::runtime_error(fmt::format("the battle has no result within {} s", seconds));
}

// The text may sit on the object or below it, so a button's name is enough.
std::string Driver::TextOf(std::string_view name) const
{
    const SceneObject* object = Find(name);
    const Text* text = object ? object->GetBelow<Text>() : nullptr;
    if (!text)
        throw std::runtime_error(fmt::format("there is no text '{}' to be seen", name));
    return text->Content();
}

void Driver::Expect(std::string_view name, std::string_view text) const
{
    if (const std::string shown = TextOf(name); shown != text)
        throw std::runtime_error(fmt::format("'{}' shows \"{}\" and not \"{}\"", name, shown, text));
}

void Driver::Picture(const std::string& file)
{
    if (!Screen::SavePicture(file))
        throw std::runtime_error("the picture '" + file + "' can not be written");
}

namespace
{

double ReadTime(const std::string& dateAndTime)
{
    if (const auto time = engine::Dates::Parse(dateAndTime, engine::Dates::Second))
        return *time;
    throw std::runtime_error("'" + dateAndTime + "' is no time like 2027-01-03 08:00:00");
}

} // namespace

void Driver::SetLocalClock(const std::string& dateAndTime)
{
    const double local = ReadTime(dateAndTime);
    // Clock keeps UTC, so the offset is taken off: 08:00 in a zone one hour ahead is set as 07:00.
    Clock::SetUtc(local - Clock::ZoneOffset(local));
}

void Driver::SleepUntil(const std::string& dateAndTime)
{
    // The whole gap passes as one single frame, 3600 s from 08:00 to 09:00, whereas SetLocalClock
    // moves the clock without running the loop. The frame after it also checks the log.
    FrameLoop::Run(ReadTime(dateAndTime) - Clock::LocalNow(), false, true);
    Frames(1);
}

void Driver::SetServerClock(const std::string& dateAndTime)
{
    // Taken as UTC, without the zone that SetLocalClock applies.
    TellServerTime(ReadTime(dateAndTime));
}

void Driver::TellServerTime(double utc)
{
    // Keeps the distance and not the time, so ServerTime goes on running with RealTime. A distance
    // of exactly 0 means that no time was told.
    m_ServerAhead = utc - Clock::RealTime();
    Corvane::ValidateManager::SetServerTime(Dates::FormatIso(utc));
}

double Driver::ServerTime() const
{
    return m_ServerAhead == 0 ? 0 : m_ServerAhead + Clock::RealTime();
}

std::string Driver::Figures()
{
    // Done once before measuring, so that the first sample does not carry the loading.
    Screen::Gather(); // the first time, it reads all textures
    std::vector<double> cpu, draw;
    for (int i = 0; i < 60; ++i) {
        // The first span covers the frame and the gathering, the second the drawing up to the
        // finished picture.
        const auto begin = std::chrono::steady_clock::now();
        FrameLoop::Run(FrameTime, false, true);
        Screen::Gather();
        const auto gathered = std::chrono::steady_clock::now();
        Screen::Draw();
        ShowFrame();
        draw.push_back(Milliseconds(std::chrono::steady_clock::now() - gathered));
        cpu.push_back(Milliseconds(gathered - begin));
    }
    std::ranges::sort(cpu);
    std::ranges::sort(draw);
    // Of 60 sorted samples, index 30 is the median and 59 the slowest, which is what p99 reports
    // here.
    return fmt::format("cpu_ms_median={:.3f} cpu_ms_p99={:.3f} draw_ms_median={:.3f} draw_batches={} triangles={} "
                       "entities={} memory_mb={:.0f}",
                       cpu[30], cpu[59], draw[30], Screen::List().BatchCount(), Screen::List().TriangleCount(),
                       framework::Service::Find<framework::EntityComponent>()->GetAllLoadedEntities().size(),
                       Megabytes());
}

void Driver::ShowFrame()
{
    SDL_RenderPresent(Window::Renderer());
    uint32_t pixel = 0;
    const SDL_Rect first{0, 0, 1, 1};
    // Reading a pixel back makes the renderer finish its work. Without it the drawing might only
    // be queued and the time come out too short.
    SDL_RenderReadPixels(Window::Renderer(), &first, SDL_PIXELFORMAT_RGBA32, &pixel, sizeof(pixel));
}

double Driver::Megabytes()
{
    std::ifstream file("/proc/self/statm");
    long pages = 0, resident = 0, fromFiles = 0;
    file >> pages >> resident >> fromFiles;
    // statm counts pages. Those that come from files are taken off, which leaves the process's own
    // memory: 25600 pages of 4096 bytes are 100 MB.
    return static_cast<double>(resident - fromFiles) * static_cast<double>(sysconf(_SC_PAGESIZE)) / (1 << 20);
}
