#pragma once

struct SDL_Renderer;

namespace engine
{

class DrawList;

// A window may be wider than the game. Then the picture goes on beside it: mirrored, blurred and dim, as if seen out of
// the corner of the eye.
class Sides
{
public:
    // Draws the list, and the sides with it. False when there are none, or the device can't: nothing is drawn then.
    static bool Submit(SDL_Renderer* renderer, DrawList& list);

    static void Close(); // before the window does
};

} // namespace engine
