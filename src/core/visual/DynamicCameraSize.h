#pragma once

#include "engine/draw/Camera.h"

namespace Corvane
{

// Shows the same width of the battlefield on every phone: a taller window sees more of its height.
class DynamicCameraSize : public engine::Component
{
public:
    void UpdateCameraSize(bool force);

    void Describe(engine::Fields& f) override;
    void OnStarted() override;
    void OnStep() override;

private:
    float referenceAspectRatio = 0.5625f; // width ÷ height
    float referenceSize = 20;
    float minSize = 10, maxSize = 30;
    engine::Ref<engine::Camera> orthoCamera;
    int lastScreenWidth = 0, lastScreenHeight = 0;
};

} // namespace Corvane
