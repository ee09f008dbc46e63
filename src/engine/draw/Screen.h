#pragma once

#include "engine/draw/DrawList.h"

namespace engine
{

class Drawable;

// Draws the frame: the world through the main camera, then the canvases of the screen.
class Screen
{
public:
    // Gathers everything that is visible, without drawing it.
    static void Gather();
    static void Submit(); // what was gathered, to the window
    static void Draw();

    static const DrawList& List();

private:
    friend class Drawable;
    static void Add(Drawable& drawable);
    static void Remove(Drawable& drawable);
};

} // namespace engine
