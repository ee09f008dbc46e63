#pragma once

struct SDL_Renderer;

namespace engine
{

class DrawList;

// A window may be wider than the game. Then the scene goes on beside it: mirrored, blurred and dim, as if seen out of
// the corner of the eye.
class Sides
{
public:
    static void Draw(SDL_Renderer* renderer, DrawList& scene);

    static void Close(); // with the window
};

} // namespace engine
