// From the start of the process to a main screen that answers a finger: what a player waits for, in real time.

#include "driver/Driver.h"
#include "engine/platform/FrameLoop.h"
#include "engine/platform/Window.h"
#include "engine/ui/Touch.h"

#include <SDL_render.h>
#include <benchmark/benchmark.h>

#include <chrono>
#include <cstring>
#include <thread>

#include <spawn.h>
#include <sys/resource.h>
#include <sys/wait.h>

namespace
{

constexpr const char* StartOnce = "--start-once";

using Time = std::chrono::steady_clock;

int Start()
{
    const Driver driver;
    for (Time::time_point last = Time::now();;) {
        const Time::time_point now = Time::now();
        engine::FrameLoop::Run(std::chrono::duration<double>(now - last).count(), true);
        SDL_RenderPresent(engine::Window::Renderer());
        const engine::SceneObject* button = driver.Find("StartBtn");
        if (button && engine::Touch::CanTap(*button))
            std::_Exit(0); // the end is not measured
        last = now;
        std::this_thread::sleep_until(now + std::chrono::microseconds(16667)); // as a display would
    }
}

void StartToMainScreen(benchmark::State& state)
{
    long kilobytes = 0;
    for (auto _ : state) {
        char self[] = "/proc/self/exe";
        char once[16];
        std::strcpy(once, StartOnce);
        char* arguments[] = {self, once, nullptr};
        pid_t child = 0;
        int status = 1;
        rusage used{};
        if (posix_spawn(&child, self, nullptr, nullptr, arguments, environ) != 0 || wait4(child, &status, 0, &used) < 0 ||
            status != 0) {
            state.SkipWithError("the game did not start");
            break;
        }
        kilobytes = std::max(kilobytes, used.ru_maxrss);
    }
    state.counters["memory_mb"] = static_cast<double>(kilobytes) / 1024; // the most that it ever had
}
BENCHMARK(StartToMainScreen)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(5);

} // namespace

int main(int count, char** arguments)
{
    if (count > 1 && std::strcmp(arguments[1], StartOnce) == 0)
        return Start();
    benchmark::Initialize(&count, arguments);
    benchmark::RunSpecifiedBenchmarks();
}
