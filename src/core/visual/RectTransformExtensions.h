#pragma once

#include "engine/ui/Canvas.h"

namespace Corvane
{

class RectTransformExtensions
{
public:
    // Whether the nearest canvas above lies over the window, and not in the world.
    static bool IsInCanvasSpace(const engine::SceneObject& object)
    {
        const engine::Canvas* canvas = engine::Canvas::Of(object);
        return canvas && canvas->IsOnScreen();
    }
};

} // namespace Corvane
