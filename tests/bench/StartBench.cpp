// From the start of the process to a main screen that answers a finger: what a player waits for, in real time. The
// title alone takes 0.3 s of it.

#include "driver/Driver.h"
#include "driver/Given.h"
#include "engine/FrameLoop.h"
#include "engine/ui/Touch.h"

#include <benchmark/benchmark.h>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <thread>

namespace
{

using Time = std::chrono::steady_clock;

// Frames at the pace of a display, until a test holds.
template <class Test>
void Run(Test isDone)
{
    for (Time::time_point last = Time::now(); !isDone();) {
        const Time::time_point now = Time::now();
        engine::FrameLoop::Run(std::chrono::duration<double>(now - last).count(), true);
        Driver::ShowFrame();
        last = now;
        std::this_thread::sleep_until(now + std::chrono::microseconds(16667));
    }
}

// Says when the main screen answers, and some frames later how much memory the game has.
int Start(int age)
{
    Driver driver({.width = 540, .height = 960}); // as ./run opens its window
    if (age > 1) {
        const Given given(driver);
        given.Camp(age, 5);
        given.Stage(age, 5);
    }
    Run([&] {
        const engine::SceneObject* button = driver.Find("StartBtn");
        return button && engine::Touch::CanTap(*button);
    });
    std::puts("ready");
    std::fflush(stdout);
    Run([frames = 0]() mutable { return ++frames > 60; });
    std::printf("%f\n", Driver::Megabytes());
    return 0;
}

void StartToMainScreen(benchmark::State& state)
{
    const std::string command =
        std::filesystem::read_symlink("/proc/self/exe").string() + " --start-once " + std::to_string(state.range(0));
    double megabytes = 0;
    for (auto _ : state) {
        const Time::time_point begin = Time::now();
        FILE* game = popen(command.c_str(), "r");
        char word[16] = "";
        const bool isReady = std::fscanf(game, "%15s", word) == 1;
        state.SetIterationTime(std::chrono::duration<double>(Time::now() - begin).count());
        if (!isReady || std::fscanf(game, "%lf", &megabytes) != 1)
            state.SkipWithError("the game did not start");
        pclose(game);
    }
    state.counters["memory_mb"] = megabytes;
}
BENCHMARK(StartToMainScreen)
    ->ArgName("age")
    ->DenseRange(1, 10)
    ->Unit(benchmark::kMillisecond)
    ->UseManualTime()
    ->Iterations(5);

} // namespace

int main(int count, char** arguments)
{
    if (count > 2 && std::strcmp(arguments[1], "--start-once") == 0)
        return Start(std::atoi(arguments[2]));
    benchmark::Initialize(&count, arguments);
    benchmark::RunSpecifiedBenchmarks();
}
