#pragma once

#include <cstdint>
#include <string>

// Starts and ends the game around the frame loop, for the window as for plays and tests.
struct Program
{
    struct Options
    {
        std::string content; // holds the compiled Assets
        std::string data;    // holds the saved state
        std::string services; // the address of our server; none for a game without one
        int width = 0, height = 0; // 0: as large as the player left the window
        bool offscreen = false;
        uint64_t seed = 0; // 0: another one at each start
    };

    // Throws with a plain reason.
    static void Start(const Options& options);
    static void End();

    // Before the end: what the player has done last still goes to his other devices, if the server is quick. He sees
    // and hears nothing of it.
    static void SendLast();
};
