/*
 * Puts one frame together and shows it. Gather sorts the world's drawables from back to front,
 * lets them and then the canvases fill s_List, and Submit sends that to the renderer. When
 * Window::Left() is above 0, the world is drawn a second time into s_Beyond, without canvases. Add
 * and Remove keep the list of drawables, in which each m_Place has to match its index.
 */
#include "engine/draw/Screen.h"

#include "engine/draw/Camera.h"
#include "engine/draw/Drawable.h"
#include "engine/draw/Sides.h"
#include "engine/platform/Window.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"

#include <SDL_render.h>
#include <algorithm>
#include <tuple>
#include <utility>
#include <vector>

namespace engine
{
namespace
{

std::vector<Drawable*> s_Visible; // in the order in which they were enabled, with gaps
size_t s_Gaps = 0;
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
    s_List.Begin(Window::Width(), Window::Height());
    s_Beyond.Begin(Window::Width(), Window::Height());
    if (Window::Width() == 0 || Window::Height() == 0)
        return;
    Canvas::UpdateAll();

    if (const Camera* camera = Camera::Main()) {
        // Raised before places and view are read, so that what listeners move still counts in this
        // frame.
        Camera::OnBeforeDraw.Raise();
        s_World.clear();
        for (size_t i = 0; i < s_Visible.size(); ++i)
            if (Drawable* drawable = s_Visible[i]; drawable && Canvas::IsInWorld(*drawable))
                s_World.push_back({drawable->GetLayer(), drawable->Object().WorldMatrix().origin.z, i, drawable});
        std::ranges::sort(s_World, [](const InWorld& a, const InWorld& b) {
            // The swapped depths put the larger z first, 5 before 2. The order settles ties, since
            // this sort isn't stable.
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
    // Comes before s_List, so that the frame itself ends up on top.
    Sides::Draw(renderer, s_Beyond.BatchCount() ? s_Beyond : s_List);
    s_List.Submit(renderer);
}

const DrawList& Screen::List()
{
    return s_List;
}

void Screen::Add(Drawable& drawable)
{
    // 100 gaps in 150 places leave 50 entries. The nulls must go first, because renumbering
    // dereferences every entry.
    if (s_Gaps > 64 && s_Gaps > s_Visible.size() / 2) {
        std::erase(s_Visible, nullptr);
        for (size_t i = 0; i < s_Visible.size(); ++i)
            s_Visible[i]->m_Place = static_cast<int>(i);
        s_Gaps = 0;
    }
    drawable.m_Place = static_cast<int>(s_Visible.size());
    s_Visible.push_back(&drawable);
}

void Screen::Remove(Drawable& drawable)
{
    if (drawable.m_Place < 0)
        return;
    // Nulled, not erased, so that the other indexes stay right; the -1 makes a second removal do
    // nothing.
    s_Visible[std::exchange(drawable.m_Place, -1)] = nullptr;
    ++s_Gaps;
}

} // namespace engine
