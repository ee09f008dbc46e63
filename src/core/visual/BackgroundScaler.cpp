/*
 * Fits the background to the camera's view and centres it there. While enabled it listens to the
 * event before drawing, but compares the window's size only once per checkInterval and rescales
 * when that size has changed.
 */
#include "core/visual/BackgroundScaler.h"

#include "core/utils/DebugUtils.h"
#include "engine/base/Clock.h"
#include "engine/platform/Window.h"
#include "engine/scene/Fields.h"

namespace Corvane
{

REGISTER_COMPONENT(BackgroundScaler);

void BackgroundScaler::Describe(engine::Fields& f)
{
    f("checkInterval", checkInterval);
}

void BackgroundScaler::OnCreated()
{
    _sr = Object().Get<engine::SpriteRenderer>();
    UpdateCameraReference();
}

void BackgroundScaler::OnEnabled()
{
    m_Events += engine::Camera::OnBeforeDraw.Subscribe(this, &BackgroundScaler::OnBeforeDraw);
}

void BackgroundScaler::OnDisabled()
{
    m_Events.Release();
}

void BackgroundScaler::OnBeforeDraw()
{
    if (engine::Clock::UnscaledTime() < _nextCheckTime)
        return;
    // Counted from now on the unscaled clock, so checks go on while the game is paused. With 0.5,
    // a check at 10.2 allows the next at 10.7.
    _nextCheckTime = engine::Clock::UnscaledTime() + checkInterval;
    if (NeedUpdate())
        ScaleBackground();
}

bool BackgroundScaler::NeedUpdate() const
{
    return engine::Window::Width() != _lastScreenWidth || engine::Window::Height() != _lastScreenHeight;
}

bool BackgroundScaler::ValidateComponents()
{
    if (!_sr || !_sr->GetSprite()) {
        DebugUtils::LogWarning("The sprite renderer of the background is not set up.");
        return false;
    }
    if (!_mainCam)
        UpdateCameraReference();
    return static_cast<bool>(_mainCam);
}

// The window size is stored only after validation, so a missing sprite or camera leaves NeedUpdate
// true and the next check tries again.
void BackgroundScaler::ScaleBackground()
{
    if (!ValidateComponents())
        return;
    _lastScreenWidth = engine::Window::Width();
    _lastScreenHeight = engine::Window::Height();

    const float viewHeight = 2 * _mainCam->Size(), viewWidth = viewHeight * _mainCam->Aspect();
    // A sprite size of 100 counts as one world unit. With camera size 5 and aspect 2 the view is
    // 20 by 10; a 1000 by 500 picture measures 10 by 5, so both scales are 2.
    const engine::Vec2 picture = _sr->GetSprite()->size / 100;
    Object().SetLocalScale({viewWidth / picture.x, viewHeight / picture.y, 1});
    const engine::Vec3 camera = _mainCam->Object().Position();
    Object().SetPosition({camera.x, camera.y, Object().Position().z});
}

} // namespace Corvane
