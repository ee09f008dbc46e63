#include "engine/platform/Window.h"

#include <utility>

#include <SDL.h>
#include <SDL_image.h>

#include "engine/base/Log.h"
#include "engine/draw/Screen.h"

namespace engine
{

std::string Window::Open(const Options& options)
{
    if (options.offscreen)
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    // A finger's touches come as touches only, not as a mouse beside them.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
        return SDL_GetError();

    s_Width = options.width;
    s_Height = options.height;
    s_Window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, s_Width, s_Height,
                                SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!s_Window)
        return SDL_GetError();
    if (!options.offscreen) // there the size is exactly what was asked for
        SDL_SetWindowMinimumSize(s_Window, 270, 360);

    s_Renderer = SDL_CreateRenderer(s_Window, -1, options.offscreen ? 0 : SDL_RENDERER_PRESENTVSYNC);
    if (!s_Renderer)
        s_Renderer = SDL_CreateRenderer(s_Window, -1, SDL_RENDERER_SOFTWARE);
    if (!s_Renderer)
        return SDL_GetError();
    SDL_GetRendererOutputSize(s_Renderer, &s_Width, &s_Height);
    return {};
}

void Window::Close()
{
    SDL_DestroyRenderer(std::exchange(s_Renderer, nullptr));
    SDL_DestroyWindow(std::exchange(s_Window, nullptr));
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Window::Resize(int width, int height)
{
    SDL_SetWindowSize(s_Window, width, height);
    s_Width = width;
    s_Height = height;
}

void Window::OpenAddress(const std::string& address)
{
    if (SDL_OpenURL(address.c_str()) != 0)
        Log::Warning("Can not open '{0}': {1}", address, SDL_GetError());
}

bool Window::SavePicture(const std::string& path)
{
    Screen::Draw(); // what was presented may be gone from the back buffer
    SDL_Surface* picture = SDL_CreateRGBSurfaceWithFormat(0, s_Width, s_Height, 24, SDL_PIXELFORMAT_RGB24);
    const bool saved = SDL_RenderReadPixels(s_Renderer, nullptr, SDL_PIXELFORMAT_RGB24, picture->pixels,
                                            picture->pitch) == 0 &&
                       IMG_SavePNG(picture, path.c_str()) == 0;
    SDL_FreeSurface(picture);
    return saved;
}

} // namespace engine
