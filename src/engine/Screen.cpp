/*
 * Builds a frame as lists of batches and then hands them to the SDL renderer. Gather sorts the
 * visible drawables of the world and writes them to s_List, followed by the canvases; where the
 * window leaves room at its left, the world alone goes to s_Beyond as well. Submit clears the
 * window, fills the sides and draws what the last Gather left in these shared lists, so it needs a
 * Gather before it. Draw does both in order.
 */
#include "engine/Screen.h"

#include "engine/draw/Camera.h"
#include "engine/draw/Drawable.h"
#include "engine/draw/Sides.h"
#include "engine/platform/Sprite.h"
#include "engine/platform/Window.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"

#include <SDL_image.h>
#include <SDL_render.h>
#include <algorithm>
#include <tuple>
#include <utility>
#include <vector>

namespace engine
{
namespace
{

DrawList s_List, s_Beyond; // what is seen, and what goes on beside it in a wide window

struct InWorld
{
    Layer layer;
    float depth;
    size_t order;
    Drawable* drawable;
};
std::vector<InWorld> s_World; // from back to front

void DrawWorld(const Camera& camera, DrawList& list)
{
    list.SetView(camera.GetView());
    for (const InWorld& thing : s_World)
        thing.drawable->Draw(list);
}

} // namespace

void Screen::Gather()
{
    Sprites::BeforeDrawing();
    s_List.Begin(Window::Width(), Window::Height());
    s_Beyond.Begin(Window::Width(), Window::Height());
    if (Window::Width() == 0 || Window::Height() == 0)
        return;
    Canvas::UpdateAll();

    if (const Camera* camera = Camera::Main()) {
        // Raised before the visible drawables are collected and the view is read, so what a
        // listener moves still counts in this frame.
        Camera::OnBeforeDraw.Raise();
        s_World.clear();
        const std::span<Drawable* const> visible = Drawable::Visible();
        for (size_t i = 0; i < visible.size(); ++i)
            if (Drawable* drawable = visible[i]; drawable && Canvas::IsInWorld(*drawable))
                s_World.push_back({drawable->GetLayer(), drawable->Object().WorldMatrix().origin.z, i, drawable});
        // The depths are swapped between the two sides, so within a layer the larger z comes
        // first: 5 is drawn before 2 and lies behind it. The order settles ties, because this sort
        // is not stable and equal things could change places between frames.
        std::ranges::sort(s_World, [](const InWorld& a, const InWorld& b) {
            return std::tie(a.layer, b.depth, a.order) < std::tie(b.layer, a.depth, b.order);
        });
        DrawWorld(*camera, s_List);
        if (Window::Left() > 0)
            DrawWorld(*camera, s_Beyond);
    }
    for (Canvas* canvas : Canvas::Sorted())
        canvas->Draw(s_List);
    s_List.JoinLater();
}

void Screen::Draw()
{
    Gather();
    Submit();
}

void Screen::Submit()
{
    SDL_Renderer* renderer = Window::Renderer();
    SDL_SetRenderDrawColor(renderer, 0, 0, 0, 255);
    SDL_RenderClear(renderer);
    Sides::Draw(renderer, s_Beyond.BatchCount() ? s_Beyond : s_List);
    s_List.Submit(renderer);
}

const DrawList& Screen::List()
{
    return s_List;
}

bool Screen::SavePicture(const std::string& path)
{
    Draw(); // what was presented may be gone from the back buffer
    SDL_Renderer* renderer = Window::Renderer();
    SDL_Rect game, whole;
    SDL_RenderGetViewport(renderer, &game);
    // Reading pixels without a rectangle takes the current viewport, so it is widened to include
    // the sides and put back at the end.
    SDL_RenderSetViewport(renderer, nullptr);
    SDL_RenderGetViewport(renderer, &whole);
    SDL_Surface* picture = SDL_CreateRGBSurfaceWithFormat(0, whole.w, whole.h, 24, SDL_PIXELFORMAT_RGB24);
    const bool saved =
        SDL_RenderReadPixels(renderer, nullptr, SDL_PIXELFORMAT_RGB24, picture->pixels, picture->pitch) == 0 &&
        IMG_SavePNG(picture, path.c_str()) == 0;
    SDL_FreeSurface(picture);
    SDL_RenderSetViewport(renderer, &game);
    return saved;
}

} // namespace engine
