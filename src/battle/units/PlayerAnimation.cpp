/*
 * Colours a soldier's figure and sets the pace of his animation. The two red effects are endless
 * routines that write the fill in each frame until ResetColor stops them. Grey is kept as a flag
 * besides, because it has to outlive such a reset.
 */
#include "battle/units/PlayerAnimation.h"

#include "engine/base/Clock.h"
#include "engine/scene/SceneObject.h"

#include <cmath>

using namespace engine;

namespace Corvane
{

REGISTER_COMPONENT(PlayerAnimation);

namespace
{

constexpr Color FlashColorRed{0.5f, 0, 0, 0.5f};
constexpr float FlashRedDuration = 0.2f; // up, and as long down
constexpr Color SplitBuffCyanTint{0, 0.9411765f, 1, 1};

} // namespace

void PlayerAnimation::OnEnabled()
{
    m_IsPetrifiedGray = false; // he may have died as a stone
    UnitAnimation::OnEnabled();
}

void PlayerAnimation::SkipInitialAndPlayWalk()
{
    SetFigureDepth(0);
    // Asked before Play, which changes the state.
    const bool appears = _animator->State() == "initial";
    _animator->Play("walk");
    if (appears) // he may still be in the air
        _animator->Cut();
}

void PlayerAnimation::SetAnimationSpeed(float speed)
{
    _aniSpeed = speed;
    // While the pose is held the speed is merely remembered, so that a frozen figure does not
    // start to move.
    if (!isManuallyStopped)
        _animator->SetSpeed(speed);
}

void PlayerAnimation::FlashRedEffect()
{
    if (!flashRedCoroutine.IsRunning())
        flashRedCoroutine = StartRoutine(PulseRed());
}

Routine PlayerAnimation::PulseRed()
{
    for (float time = 0;; time += Clock::Delta()) {
        // Runs from 0 to 2 and is folded at 1, so the phase swings between 0.1 and 0.5: at 0.1
        // seconds it is 0.3, at 0.2 it is 0.5, and at 0.3 it is 0.3 again.
        const float half = std::fmod(time / FlashRedDuration, 2.0f);
        Fill(FlashColorRed, 0.1f + 0.4f * (half > 1 ? 2 - half : half));
        co_await NextFrame();
    }
}

void PlayerAnimation::RedEffect()
{
    if (!redCoroutine.IsRunning())
        redCoroutine = StartRoutine(StayRed());
}

// Each frame anew: the flash of a hit ends without any colour.
Routine PlayerAnimation::StayRed()
{
    for (;;) {
        Fill({1, 0, 0, 0.5f}, 0.4f);
        co_await NextFrame();
    }
}

void PlayerAnimation::Fill(Color color, float phase)
{
    // Starts from the present shade, so that grey survives a change of the fill.
    Skeleton::Shade shade = Figure().GetShade();
    shade.fill = color;
    shade.fillPhase = phase;
    Figure().SetShade(shade);
}

void PlayerAnimation::ApplyPetrifyGrayscale(bool on)
{
    m_IsPetrifiedGray = on;
    Skeleton::Shade shade = Figure().GetShade();
    shade.greyPhase = on ? 1.0f : 0.0f;
    Figure().SetShade(shade);
    // Grey takes the glow away in both directions, so a cyan tint does not return when the grey
    // ends.
    Figure().SetGlow(Skeleton::NoGlow);
}

void PlayerAnimation::SetSplitBuffCyanTint(bool on)
{
    Figure().SetGlow(on ? SplitBuffCyanTint : Skeleton::NoGlow);
}

void PlayerAnimation::ResetColor()
{
    // Both routines stop first, or the next frame would paint the red back over the reset.
    StopRoutine(flashRedCoroutine);
    StopRoutine(redCoroutine);
    UnitAnimation::ResetColor();
    if (m_IsPetrifiedGray)
        ApplyPetrifyGrayscale(true);
}

} // namespace Corvane
