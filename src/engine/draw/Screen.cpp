#include "engine/draw/Screen.h"

#include <algorithm>
#include <utility>

#include <SDL.h>

#include "engine/draw/Camera.h"
#include "engine/draw/Drawable.h"
#include "engine/platform/Window.h"
#include "engine/scene/World.h"

namespace engine
{
namespace
{

std::vector<Drawable*> s_Visible;
DrawList s_List;

} // namespace

void Screen::Gather()
{
    s_List.Begin(Window::Width(), Window::Height());
    if (const Camera* camera = Camera::Main()) {
        Camera::OnBeforeDraw.Raise();
        s_List.SetView(camera->GetView());
    }
}

void Screen::Draw()
{
    Gather();
    SDL_Renderer* renderer = Window::Renderer();
    SDL_SetRenderDrawColor(renderer, 0, 0, 0, 255);
    SDL_RenderClear(renderer);
    s_List.Submit(renderer);
}

const DrawList& Screen::List()
{
    return s_List;
}

void Screen::Add(Drawable& drawable)
{
    drawable.m_Place = static_cast<int>(s_Visible.size());
    s_Visible.push_back(&drawable);
}

void Screen::Remove(Drawable& drawable)
{
    if (drawable.m_Place < 0)
        return;
    s_Visible[std::exchange(drawable.m_Place, -1)] = nullptr;
}

} // namespace engine
