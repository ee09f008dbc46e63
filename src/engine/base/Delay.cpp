/*
 * Keeps a list of calls with the real time at which each is due. Call adds to it, Step takes out
 * and runs what is due, and Clear drops the rest without running it.
 */
#include "engine/base/Delay.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"

namespace engine
{
namespace
{

struct Waiting
{
    double due;
    std::function<void()> call;
};
std::vector<Waiting> s_Waiting;

} // namespace

void Delay::Call(double seconds, std::function<void()> call)
{
    s_Waiting.push_back({Clock::RealTime() + seconds, std::move(call)});
}

void Delay::Step()
{
    const auto isDue = [](const Waiting& waiting) { return waiting.due <= Clock::RealTime(); };
    if (std::ranges::none_of(s_Waiting, isDue))
        return;
    // Due calls leave the list before they run, since a call may add another and so reallocate it.
    // The stable partition keeps them in the order in which they were asked for.
    const auto due = std::ranges::stable_partition(s_Waiting, std::not_fn(isDue));
    std::vector<Waiting> calls(std::make_move_iterator(due.begin()), std::make_move_iterator(due.end()));
    s_Waiting.erase(due.begin(), due.end());
    for (const Waiting& waiting : calls) {
        try {
            waiting.call();
        }
        catch (const std::exception& error) {
            Log::Error("A delayed call failed: {0}", error.what());
        }
    }
}

void Delay::Clear()
{
    while (!s_Waiting.empty()) // what ends with a call may ask for another
        std::exchange(s_Waiting, {}).clear();
}

} // namespace engine
