/*
 * Sets the canvas's match value from the window's height divided by its width: 1920 / 1080 is 1.78
 * and gives 1, 2400 / 1080 is 2.22 and gives 0.
 */
#include "core/visual/CanvasMatchController.h"

#include "engine/platform/Window.h"

namespace Corvane
{

REGISTER_COMPONENT(CanvasMatchController);

void CanvasMatchController::UpdateCanvasMatch()
{
    auto* canvas = Object().Get<engine::Canvas>();
    if (!canvas || engine::Window::Width() == 0)
        return;
    const float aspect = static_cast<float>(engine::Window::Height()) / static_cast<float>(engine::Window::Width());
    canvas->SetMatch(aspect > ASPECT_THRESHOLD ? 0 : 1);
}

} // namespace Corvane
