#pragma once

#include "engine/draw/DrawList.h"

#include <string>

namespace engine
{

// Draws the frame: the world through the main camera, then the canvases of the screen.
class Screen
{
public:
    // Gathers everything that is visible, without drawing it.
    static void Gather();
    static void Submit(); // what was gathered, to the window
    static void Draw();

    static const DrawList& List();

    // Writes what the player sees as a PNG.
    static bool SavePicture(const std::string& path);
};

} // namespace engine
