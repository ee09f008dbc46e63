#pragma once

#include <functional>

namespace engine
{

// Calls that come after some real time, however fast or paused the game is. Nothing cancels them, so let them hold their
// caller by a Ref.
class Delay
{
public:
    static void Call(double seconds, std::function<void()> call);

    static void Step(); // once a frame, before anything that runs by game time
    static void Clear(); // before the process ends
};

} // namespace engine
