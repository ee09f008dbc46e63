#include "engine/platform/Window.h"

#include "engine/base/Log.h"
#include "engine/platform/Store.h"

#include <SDL.h>
#include <algorithm>
#include <string_view>
#include <utility>

namespace engine
{
namespace
{

constexpr int SmallestWidth = 270, SmallestHeight = 360, FirstWidth = 540, FirstHeight = 960;
constexpr SDL_Point WidestShape{3, 4};
constexpr const char *WidthKey = "Window.Width", *HeightKey = "Window.Height";

} // namespace

std::string Window::Open(const Options& options)
{
    if (options.offscreen) {
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1"); // nobody would hear SDL's event that asks the game to end
    }
    // A finger's touches come as touches only, not as a mouse beside them.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
        return SDL_GetError();
    // Without a display SDL falls back to drawing into memory, where nobody would see the game.
    const bool wanted = options.offscreen || SDL_getenv("SDL_VIDEODRIVER");
    if (!wanted && std::string_view(SDL_GetCurrentVideoDriver()) == "offscreen")
        return "none was found";

    s_Width = options.width;
    s_Height = options.height;
    if (s_Width <= 0 || s_Height <= 0)
        FindSize(s_Width, s_Height);
    s_Window = SDL_CreateWindow(s_Title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, s_Width, s_Height,
                                SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!s_Window)
        return SDL_GetError();

    s_Renderer = SDL_CreateRenderer(s_Window, -1, options.offscreen ? 0 : SDL_RENDERER_PRESENTVSYNC);
    if (!s_Renderer)
        s_Renderer = SDL_CreateRenderer(s_Window, -1, SDL_RENDERER_SOFTWARE);
    if (!s_Renderer)
        return SDL_GetError();
    // The renderer may have made the window anew. Off screen the size is exactly what was asked for.
    if (!options.offscreen)
        SDL_SetWindowMinimumSize(s_Window, SmallestWidth, SmallestHeight);
    SDL_GetRendererOutputSize(s_Renderer, &s_Width, &s_Height);
    Fit(s_Width, s_Height);
    return {};
}

void Window::Hide()
{
    SDL_HideWindow(s_Window);
}

void Window::Close()
{
    OnClose.Raise();
    SDL_DestroyRenderer(std::exchange(s_Renderer, nullptr));
    SDL_DestroyWindow(std::exchange(s_Window, nullptr));
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

// The size of the last time, or a phone's, as large as the display allows.
void Window::FindSize(int& width, int& height)
{
    const Store& store = Store::Installation();
    const auto *lastWidth = store.Get<int64_t>(WidthKey), *lastHeight = store.Get<int64_t>(HeightKey);
    width = lastWidth ? static_cast<int>(*lastWidth) : FirstWidth;
    height = lastHeight ? static_cast<int>(*lastHeight) : FirstHeight;

    constexpr int titleBar = 40;
    SDL_Rect display;
    if (SDL_GetDisplayUsableBounds(0, &display) != 0 || height <= display.h - titleBar)
        return;
    width = std::max(SmallestWidth, width * (display.h - titleBar) / height);
    height = std::max(SmallestHeight, display.h - titleBar);
}

void Window::Fit(int width, int height)
{
    s_Height = height;
    s_Width = std::min(width, height * WidestShape.x / WidestShape.y);
    s_Left = (width - s_Width) / 2;
    const SDL_Rect part{s_Left, 0, s_Width, s_Height};
    SDL_RenderSetViewport(s_Renderer, &part);
}

Vec2 Window::PixelsAt(Vec2 share)
{
    const int whole = s_Width + 2 * s_Left;
    return {share.x * static_cast<float>(whole) - static_cast<float>(s_Left), (1 - share.y) * static_cast<float>(s_Height)};
}

void Window::RememberSize(int width, int height)
{
    Store::Installation().Set(WidthKey, int64_t(width));
    Store::Installation().Set(HeightKey, int64_t(height));
}

void Window::Resize(int width, int height)
{
    SDL_SetWindowSize(s_Window, width, height);
    s_Width = width;
    s_Height = height;
}

std::string Window::SystemName()
{
    return SDL_GetPlatform();
}

void Window::OpenAddress(const std::string& address)
{
    if (SDL_OpenURL(address.c_str()) != 0)
        Log::Warning("Can not open '{0}': {1}", address, SDL_GetError());
}

void Window::Tell(const std::string& message)
{
    const char* driver = SDL_GetCurrentVideoDriver(); // none yet when the start fails early
    if (!driver)
        driver = SDL_getenv("SDL_VIDEODRIVER");
    if (!driver || std::string_view(driver) != "offscreen")
        SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, s_Title.c_str(), message.c_str(), s_Window);
}

} // namespace engine
