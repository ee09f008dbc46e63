/*
 * Fills the window on both sides of the game with a blurred, dimmed picture of the scene. The
 * scene is drawn once into a small texture, passed down a chain of ever smaller ones and back up,
 * and linear filtering on the way makes the blur. The textures stay between frames and are made
 * anew when the window's size changes. Drawing ends with the window as target and the viewport on
 * the game.
 */
#include "engine/draw/Sides.h"

#include "engine/draw/DrawList.h"
#include "engine/platform/Window.h"

#include <SDL_render.h>
#include <algorithm>
#include <array>
#include <memory>

namespace engine
{
namespace
{

struct Free
{
    void operator()(SDL_Texture* texture) const { SDL_DestroyTexture(texture); }
};

// The scene, smaller than the window, and then each time half as large.
std::array<std::unique_ptr<SDL_Texture, Free>, 4> s_Pictures;
constexpr int Smaller = 4;
int s_Width = 0, s_Height = 0;

constexpr uint8_t Dim = 150; // of 255

const auto s_Closing = Window::OnClose.Subscribe(&Sides::Close);

bool MakePictures(SDL_Renderer* renderer)
{
    // The size is remembered even if the textures could not be made, so a failure is not tried
    // again each frame. They are made in order, so the last one exists only if all do.
    if (s_Width == Window::Width() && s_Height == Window::Height())
        return s_Pictures.back() != nullptr;
    Sides::Close();
    s_Width = Window::Width();
    s_Height = Window::Height();
    if (!SDL_RenderTargetSupported(renderer))
        return false;
    // A game of 1280 by 720 gives 320 by 180, then 160 by 90, 80 by 45 and 40 by 22. The lower
    // bound of 1 keeps a tiny window from asking for an empty texture.
    int width = std::max(1, s_Width / Smaller), height = std::max(1, s_Height / Smaller);
    for (auto& picture : s_Pictures) {
        picture.reset(SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_TARGET, width, height));
        if (!picture) {
            s_Pictures.back().reset();
            return false;
        }
        SDL_SetTextureScaleMode(picture.get(), SDL_ScaleModeLinear);
        width = std::max(1, width / 2);
        height = std::max(1, height / 2);
    }
    return true;
}

} // namespace

void Sides::Draw(SDL_Renderer* renderer, DrawList& scene)
{
    const int left = Window::Left();
    if (left <= 0 || Window::Width() <= 0 || Window::Height() <= 0 || !MakePictures(renderer))
        return;

    SDL_SetRenderTarget(renderer, s_Pictures[0].get());
    SDL_RenderSetScale(renderer, 1.0f / Smaller, 1.0f / Smaller);
    SDL_RenderClear(renderer);
    scene.Submit(renderer);
    SDL_RenderSetScale(renderer, 1, 1);
    const auto copy = [renderer](size_t from, size_t to) {
        SDL_SetRenderTarget(renderer, s_Pictures[to].get());
        SDL_RenderCopy(renderer, s_Pictures[from].get(), nullptr, nullptr);
    };
    for (size_t i = 1; i < s_Pictures.size(); ++i)
        copy(i - 1, i);
    // The way up overwrites the sharper pictures, so the first one ends as the blur.
    for (size_t i = s_Pictures.size() - 1; i > 0; --i)
        copy(i, i - 1); // grows smoothly

    SDL_SetRenderTarget(renderer, nullptr);
    SDL_RenderSetViewport(renderer, nullptr);
    SDL_Texture* blur = s_Pictures[0].get();
    SDL_SetTextureColorMod(blur, Dim, Dim, Dim);
    // With a width of 1280 and 300 free on the left, one round is enough: copies at -980 and 1580
    // touch the game's edges. Odd copies are mirrored so that their edges match what they touch,
    // and even ones lie the right way round again.
    for (int away = 1; (away - 1) * s_Width < left; ++away)
        for (const int x : {left - away * s_Width, left + away * s_Width}) {
            const SDL_Rect beside{x, 0, s_Width, s_Height};
            SDL_RenderCopyEx(renderer, blur, nullptr, &beside, 0, nullptr,
                             away % 2 == 1 ? SDL_FLIP_HORIZONTAL : SDL_FLIP_NONE);
        }
    // The tint stays with the texture, and the next frame copies from it again, which would darken
    // the whole chain.
    SDL_SetTextureColorMod(blur, 255, 255, 255);
    const SDL_Rect game{left, 0, s_Width, s_Height};
    SDL_RenderSetViewport(renderer, &game);
}

void Sides::Close()
{
    for (auto& picture : s_Pictures)
        picture.reset();
    // A size of zero matches no window that Draw accepts, so the next drawing makes the textures
    // again.
    s_Width = s_Height = 0;
}

} // namespace engine
