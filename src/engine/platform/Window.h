#pragma once

#include "engine/base/Event.h"
#include "engine/base/Math.h"

#include <algorithm>
#include <string>
#include <utility>

struct SDL_Renderer;
struct SDL_Window;

namespace engine
{

// The game's window, or the picture of one when it runs off screen.
class Window
{
public:
    struct Options
    {
        int width = 0, height = 0; // 0: as large as the player left it
        bool offscreen = false; // draws only into memory
    };

    // Of the window, and of what is said without one.
    static void SetTitle(std::string title) { s_Title = std::move(title); }

    // Answers with the reason when there can be no window.
    static std::string Open(const Options& options);
    static void Hide(); // the game goes on without it
    static void Close();
    static inline Event<> OnClose; // whoever holds pictures of it lets go

    // Of the part that the game fills, in pixels; both can be 0 while the window is minimised. The game is made for
    // phones and tablets held upright: in a window that is wider than that it stands in the middle.
    static int Width() { return s_Width; }
    static int Height() { return s_Height; }
    static Vec2 Size() // at least 1, to divide by
    {
        return {static_cast<float>(std::max(s_Width, 1)), static_cast<float>(std::max(s_Height, 1))};
    }
    static int Left() { return s_Left; } // what the window has beside it, at each side
    static void Resize(int width, int height);

    static std::string SystemName(); // "Linux", "Mac OS X"

    static SDL_Renderer* Renderer() { return s_Renderer; }

    // Shows a web page or begins a mail ("mailto:…") in the program that the device has for it.
    static void OpenAddress(const std::string& address);

    // Says something in a box, also before there is a window, and waits until the player has read it. Off screen nobody
    // would.
    static void Tell(const std::string& message);

private:
    friend class FrameLoop;
    static void FindSize(int& width, int& height);
    static void Fit(int width, int height); // the game into a window of that size
    static Vec2 PixelsAt(Vec2 share); // of the whole window, from its top left; answers as the game counts, y up
    static void RememberSize(int width, int height);

    static inline std::string s_Title;
    static inline int s_Width = 1080, s_Height = 1920, s_Left = 0;
    static inline SDL_Window* s_Window = nullptr;
    static inline SDL_Renderer* s_Renderer = nullptr;
};

} // namespace engine
