/*
 * Declares a component that keeps a sprite as large as the main camera's view, rechecking at
 * intervals while it is enabled.
 */
#pragma once

#include "engine/draw/Camera.h"
#include "engine/draw/SpriteRenderer.h"

namespace Corvane
{

// Stretches a picture over exactly what the main camera sees.
class BackgroundScaler : public engine::Component
{
public:
    void ScaleBackground();
    bool NeedUpdate() const;
    bool ValidateComponents();
    void UpdateCameraReference() { _mainCam = engine::Camera::Main(); }

    void Describe(engine::Fields& f) override;
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void OnBeforeDraw();

    float checkInterval = 0.5f;
    engine::Ref<engine::SpriteRenderer> _sr;
    engine::Ref<engine::Camera> _mainCam;
    // Zero matches no real window, so the first check scales the background.
    int _lastScreenWidth = 0, _lastScreenHeight = 0;
    double _nextCheckTime = 0;
};

} // namespace Corvane
