// What a frame costs before and beside SDL: the promises that the engine makes to a crowded battle.

#include "driver/Driver.h"
#include "engine/FrameLoop.h"
#include "engine/Screen.h"
#include "engine/anim/Skeleton.h"
#include "engine/base/Clock.h"
#include "engine/draw/Camera.h"
#include "engine/platform/Window.h"
#include "engine/scene/Fields.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/Framework.h"

#include <benchmark/benchmark.h>
#include <chrono>
#include <cstdlib>
#include <new>

// Three benchmarks measure a frame's work: a field of 500 animated figures with bars and numbers,
// the main screen at rest, and 10,000 waiting routines. The replaced operator new counts
// allocations in this variable; two of the benchmarks read it just before and just after their
// loops and report the difference per iteration. The figures and the routines advance through
// Step, which gathers nothing to draw, while the main screen runs through FrameLoop.
static size_t s_Allocations = 0;

// Never inlined: a caller that sees only one half of a pair would warn that free() gets what new returned.
[[gnu::noinline]] void* operator new(size_t size)
{
    // Array new ends up here by default and is counted too; types with extended alignment use
    // another operator and are not.
    ++s_Allocations;
    if (void* memory = std::malloc(size))
        return memory;
    throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept
{
    std::free(memory);
}
[[gnu::noinline]] void operator delete(void* memory, size_t) noexcept
{
    std::free(memory);
}

namespace engine
{
namespace
{

constexpr int Figures = 500;

// A figure of eight parts or more, with a bar over its head and a number that changes. As in a battle, bars and numbers
// are layers of their own.
struct Extra
{
    Ref<Text> number;
    Ref<Image> bar;
};

// Places the figures on a grid of 25 columns and 20 rows, with the row also as depth. Figure 137
// is in column 12 and row 5, so it stands at x 10.8, y -3.5, z 5.
std::vector<Extra> AddFigures()
{
    std::vector<Extra> extras;
    for (int i = 0; i < Figures; ++i) {
        SceneObject& object = SceneObject::Create("Figure");
        object.SetLocalPosition({static_cast<float>(i % 25) * 0.9f, static_cast<float>(i / 25) * 0.9f - 8,
                                 static_cast<float>(i / 25)});
        auto& skeleton = object.Add<Skeleton>();
        skeleton.SetLayer(Layer::Units);
        skeleton.SetFigure("10101");
        skeleton.Play("walk", true);

        // Each call makes one board with its own canvas, so a figure gets two. The scale of 0.01
        // turns canvas units into world units: a number of 200 by 60 covers 2 by 0.6.
        const auto addBoard = [&object](Layer layer, Vec2 size) -> SceneObject& {
            SceneObject& board = SceneObject::Create("Board", &object);
            board.SetLocalPosition({0, 1.6f});
            board.SetLocalScale({0.01f, 0.01f, 1});
            board.Add<Canvas>().SetLayer(layer);
            SceneObject& shown = SceneObject::Create("Shown", &board);
            shown.AddRect().SetSize(size);
            return shown;
        };
        extras.push_back({&addBoard(Layer::Numbers, {200, 60}).Add<Text>(),
                          &addBoard(Layer::Bars, {120, 16}).Add<Image>()});
        extras.back().bar->SetSprite(Sprites::Find("ui/white"));
    }
    return extras;
}

// Time moves by a fixed sixtieth of a second however long the step really takes, so iterations
// simulate equal spans on slow and fast machines.
void Step()
{
    Clock::Advance(1.0 / 60);
    World::Step();
    Routines::Step();
    World::Animate();
    World::LateStep();
}

void FiguresBarsAndTexts(benchmark::State& state)
{
    const Driver driver;
    framework::Framework::Instance().Stop(); // leaves an empty world
    SceneObject& eye = SceneObject::Create("Camera");
    eye.SetLocalPosition({11.25f, 2.3f, -100});
    eye.Add<Camera>();
    const std::vector<Extra> extras = AddFigures();
    for (int i = 0; i < 30; ++i) // the textures arrive
        FrameLoop::Run(1.0 / 60, true, true);

    int frame = 0;
    for (auto _ : state) {
        ++frame;
        // 50 of the 500 numbers change in each iteration. Because frame grows, a text never gets
        // the content it already has.
        for (int i = 0; i < Figures; i += 10)
            extras[i].number->SetContent(std::to_string(frame + i));
        Step();
        Screen::Gather();
    }
    state.counters["batches"] = static_cast<double>(Screen::List().BatchCount());
    state.counters["triangles"] = static_cast<double>(Screen::List().TriangleCount());

    // The same triangles through SDL, for comparison.
    const auto begin = std::chrono::steady_clock::now();
    // Submits the list of the last iteration again and again without gathering, so the average
    // holds only the drawing side.
    for (int i = 0; i < 20; ++i) {
        Screen::Submit();
        Driver::ShowFrame();
    }
    state.counters["sdl_ms"] =
        std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - begin).count() / 20;
}
BENCHMARK(FiguresBarsAndTexts)->Unit(benchmark::kMillisecond);

void MainScreen(benchmark::State& state)
{
    Driver driver;
    driver.Until("StartBtn", 20);
    driver.Wait(5); // whatever flies in has arrived
    // Read after the set-up, so that the loading and the first frames don't count as allocations
    // of a frame.
    const size_t before = s_Allocations;
    for (auto _ : state) {
        FrameLoop::Run(1.0 / 60, false, true);
        Screen::Gather();
    }
    state.counters["allocations"] =
        benchmark::Counter(static_cast<double>(s_Allocations - before), benchmark::Counter::kAvgIterations);
    state.counters["batches"] = static_cast<double>(Screen::List().BatchCount());
}
BENCHMARK(MainScreen)->Unit(benchmark::kMillisecond);

struct Stepping : Component
{
    int steps = 0;
    void OnStep() override { ++steps; }
};

// Sleeps for half a second of game time again and again, so in most steps a routine only waits.
Routine Wander(Ref<Stepping> self)
{
    while (self) {
        co_await Seconds(0.5);
        self->steps = 0;
    }
}

void RoutinesAndComponents(benchmark::State& state)
{
    for (int i = 0; i < 1000; ++i) {
        auto& stepping = SceneObject::Create("Stepping").Add<Stepping>();
        for (int k = 0; k < 10; ++k)
            stepping.StartRoutine(Wander(&stepping));
    }
    // One simulated second before the count begins, enough for the routines to wake and wait
    // again, so that first-time growth stays out of the figure.
    for (int i = 0; i < 60; ++i)
        Step();
    const size_t before = s_Allocations;
    for (auto _ : state)
        Step();
    state.counters["allocations"] =
        benchmark::Counter(static_cast<double>(s_Allocations - before), benchmark::Counter::kAvgIterations);
    // The library may call this function several times to settle the number of iterations. Without
    // clearing, a second call would step 2,000 components.
    World::Clear();
}
BENCHMARK(RoutinesAndComponents)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace engine

BENCHMARK_MAIN();
