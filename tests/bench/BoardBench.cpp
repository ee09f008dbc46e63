// What a frame costs while a finger throws the rankings' board of a hundred players up and down.

#include "core/screens/UIExtension.h"
#include "driver/Driver.h"
#include "engine/FrameLoop.h"
#include "engine/Screen.h"
#include "engine/ui/Touch.h"
#include "events/rankings/RankingInformationForm.h"
#include "events/rankings/RankingManager.h"

#include <algorithm>
#include <benchmark/benchmark.h>
#include <ctime>
#include <vector>

namespace Corvane
{
namespace
{

// Opens the rankings with made-up players, then presses, moves and releases a finger on the list
// while frames run, and takes the processor time of each frame. The same measured frame serves for
// the opening and for the scrolling, so the two costs can be compared. Reported are the longest
// frame of either, the most batches in a frame and the number of rows that exist at the end.
constexpr double FrameTime = 1.0 / 60;
constexpr int Finger = 1;

// The names repeat every five places, and the cups fall by 37 a place, from 5000 to 1337, so the
// list is already in order.
RankingManager::Response HundredPlayers()
{
    static constexpr const char* names[] = {"Kaya", "علي", "村の長", "Bront the Bold", "Людмила"};
    RankingManager::Response board;
    for (int place = 0; place < 100; ++place)
        board.leaderboards.goldCup.push_back(
            {.userName = names[place % std::size(names)], .goldCup = 5000 - 37 * place});
    return board;
}

// Of this thread alone: a wall clock would measure the machine's other work too.
double ProcessorSeconds()
{
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
}

double Frame()
{
    const double begin = ProcessorSeconds();
    engine::FrameLoop::Run(FrameTime, false, true);
    engine::Screen::Gather();
    return ProcessorSeconds() - begin;
}

void ScrolledBoard(benchmark::State& state)
{
    Driver game;
    game.Until("StartBtn", 30);
    game.Wait(5);
    // Its cost is thrown away: the first gathering does work that later ones do not, and would
    // otherwise be counted as part of the opening.
    Frame();
    UIExtension::OpenUIForm(UIFormId::RankingsForm, HundredPlayers());
    double opening = 0;
    for (int frame = 0; frame < 60; ++frame)
        opening = std::max(opening, Frame());

    // A throw takes 30 frames with its rest, and five down and five up make 300, just the number
    // of iterations, so the run covers one full round.
    constexpr int throwFrames = 12, restFrames = 18, throwsDown = 5;
    constexpr float way = 900; // pixels
    const engine::Vec2 middle = engine::Touch::MiddleOf(*game.Find("goldCupListView"));
    std::vector<double> costs;
    size_t batches = 0;
    for (int frame = 0; auto _ : state) {
        const int inThrow = frame % (throwFrames + restFrames);
        // The counter moves on here, after inThrow has been read from it, so both belong to the
        // same frame. Frame 149 is in throw 4 and still goes down, frame 150 is in throw 5 and
        // goes up.
        const bool isDown = frame++ / (throwFrames + restFrames) % (2 * throwsDown) < throwsDown;
        // Runs from -450 at the press to 375 at the last move, or the other way round. The cast
        // keeps the division from being one of whole numbers, which would give 0 for the entire
        // throw.
        const float at = way * (static_cast<float>(inThrow) / throwFrames - 0.5f) * (isDown ? 1.0f : -1.0f);
        if (inThrow == 0)
            engine::Touch::Press(Finger, {middle.x, middle.y + at});
        else if (inThrow < throwFrames)
            engine::Touch::Move(Finger, {middle.x, middle.y + at});
        else if (inThrow == throwFrames)
            engine::Touch::Release(Finger);
        // Frames after the release are measured too, so what the list does once the finger is gone
        // counts as well.
        costs.push_back(Frame());
        batches = std::max(batches, engine::Screen::List().BatchCount());
    }
    // Counts the rows that exist below the list, whether or not they can be seen.
    int rows = 0;
    game.Find("goldCupListView")->ForEachBelow<RankingInformationForm>([&rows](const auto&) { ++rows; });
    state.counters["opening_ms"] = opening * 1000;
    state.counters["worst_ms"] = *std::ranges::max_element(costs) * 1000;
    state.counters["batches"] = static_cast<double>(batches);
    state.counters["rows"] = rows;
}
BENCHMARK(ScrolledBoard)->Iterations(300)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace Corvane

BENCHMARK_MAIN();
