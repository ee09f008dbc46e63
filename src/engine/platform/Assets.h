#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace engine
{

// The compiled content, by full asset name ("Assets/GameMain/…").
class Assets
{
public:
    static void SetRoot(std::string folder); // holds "Assets"
    static std::string Path(std::string_view asset);
    static bool Exists(std::string_view asset);

    // The whole file; throws std::runtime_error with a reason.
    static std::string Read(std::string_view asset);

    // For what the game can go on without, but not as it should: logs it, and tells the player the first time.
    static void Report(std::string_view asset, std::string_view reason);

    // Does `work` on another thread, and `done` on the main thread in a later frame. What `work` throws reaches
    // `failed` as a text. Results arrive in the order of the requests.
    static void Load(std::function<void()> work, std::function<void()> done, std::function<void(std::string)> failed,
                     bool survivesRun = false);

    // Hands over what is ready, once a frame. A stepped run waits for everything, so that it repeats exactly.
    static void Deliver(bool waitForAll);
    static bool IsLoading();

    // Forgets the requests of a run that ends, except for those that survive it.
    static void EndRun();
    static void StopThreads();
};

} // namespace engine
