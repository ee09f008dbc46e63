#pragma once

#include "engine/FrameLoop.h"
#include "engine/base/Event.h"

namespace framework
{

// One run of the game's services, from the first scene to a restart or the end of the program.
//
// Three lifetimes meet here. The process keeps statics and the player's state; a run keeps services, tables, texts,
// screens and entities; a scene keeps its objects. Nothing may hold on to a shorter life than its own: a static that
// describes the run clears itself when OnShutdown is raised.
class Framework : public engine::FrameLoop::Client
{
public:
    static Framework& Instance();

    // Starts the first scene, whose components are the services.
    void Start();

    // Ends the run with the frame and starts the next one.
    static void Restart() { s_RestartWanted = true; }

    // Ends the run with the program.
    void Stop();

    static inline engine::Event<> OnShutdown;

    void Serve() override;
    void Step() override;
    void EndFrame() override;

private:
    static inline bool s_RestartWanted = false;
};

} // namespace framework
