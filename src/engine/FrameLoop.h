#pragma once

namespace engine
{

// One frame after another, in the order that everybody may rely on:
//
//   clocks, window and touches → replies of servers → the client's services (finished loads, queued events, screens and
//   entities that were asked for) → physics → the client's steps (procedure, screens, entities) → component steps → due
//   routines → tweens → animators and skeletons → late steps → drawing → memory of destroyed objects
class FrameLoop
{
public:
    // What the framework does in a frame.
    class Client
    {
    public:
        virtual ~Client() = default;
        virtual void Serve() = 0;
        virtual void Step() = 0;
        virtual void EndFrame() = 0; // a restart is carried out here
    };
    static void SetClient(Client* client)
    {
        s_Client = client;
        s_Quitting = s_IsQuitPutOff = false; // that was another run's
    }

    // What covers the whole game, as a call covers it on a phone. While it does, it alone goes on, and it alone may take
    // touches; the game's clocks stand still. Afterwards the game has noticed nothing.
    class Cover
    {
    public:
        virtual ~Cover() = default;
        virtual void Step(float seconds) = 0;
    };
    static void SetCover(Cover* cover) { s_Cover = cover; }

    // `stepped` runs wait for everything that is being loaded, so that they repeat exactly.
    static void Run(double seconds, bool draw, bool stepped = false);

    // A frame while the window is minimised: servers are heard and real time passes, but nothing moves that a player
    // would have to see. Whatever has paused the game goes on pausing it afterwards.
    static void RunUnseen(double seconds, bool stepped = false);

    // Runs frames in real time until somebody quits.
    static void RunWindow();

    // Takes effect at the end of the frame. Who quits while nothing can be saved is to learn first what he would lose:
    // then only the next save that succeeds ends the game, or quitting again.
    static void Quit() { s_Quitting = true; }
    static bool IsQuitting() { return s_Quitting; }
    static bool IsQuitPutOff() { return s_IsQuitPutOff; }

private:
    static void HandleWindow();
    static void RunGame(double seconds, bool stepped);
    static void RunCover(double seconds, bool stepped);

    static inline Client* s_Client = nullptr;
    static inline Cover* s_Cover = nullptr;
    static inline bool s_Quitting = false, s_IsQuitPutOff = false;
};

} // namespace engine
