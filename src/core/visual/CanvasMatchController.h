#pragma once

#include "engine/ui/Canvas.h"

namespace Corvane
{

// Lets a canvas scale with the window's width on phones, and with its height on anything wider.
class CanvasMatchController : public engine::Component
{
public:
    void UpdateCanvasMatch();

    void OnCreated() override { UpdateCanvasMatch(); }
    void OnRectChanged() override { UpdateCanvasMatch(); }

private:
    static constexpr float ASPECT_THRESHOLD = 1.794f;
};

} // namespace Corvane
