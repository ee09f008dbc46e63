/*
 * Fits the camera's size to its aspect, once by force at the start and then whenever a step finds
 * the window's dimensions changed.
 */
#include "core/visual/DynamicCameraSize.h"

#include "engine/platform/Window.h"
#include "engine/scene/Fields.h"

namespace Corvane
{

REGISTER_COMPONENT(DynamicCameraSize);

void DynamicCameraSize::Describe(engine::Fields& f)
{
    f("referenceAspectRatio", referenceAspectRatio);
    f("referenceSize", referenceSize);
    f("minSize", minSize);
    f("maxSize", maxSize);
}

void DynamicCameraSize::OnStarted()
{
    orthoCamera = Object().Get<engine::Camera>();
    UpdateCameraSize(true);
}

void DynamicCameraSize::OnStep()
{
    const int width = engine::Window::Width(), height = engine::Window::Height();
    if (width == lastScreenWidth && height == lastScreenHeight)
        return;
    UpdateCameraSize(false);
    lastScreenWidth = width;
    lastScreenHeight = height;
}

void DynamicCameraSize::UpdateCameraSize(bool force)
{
    if (!orthoCamera || engine::Window::Width() == 0 || engine::Window::Height() == 0)
        return;
    // The product 20 * 0.5625 = 11.25 is what stays the same: an aspect of 0.45 gives size 25, and
    // below 0.375 the size stops at 30.
    const float size = std::clamp(referenceSize * referenceAspectRatio / orthoCamera->Aspect(), minSize, maxSize);
    if (force || std::abs(size - orthoCamera->Size()) > 0.01f)
        orthoCamera->SetSize(size);
}

} // namespace Corvane
