#pragma once

#include "battle/units/UnitAnimation.h"

namespace Corvane
{

// The look of a soldier: walks, strikes at the speed of his attacks, and wears the colours that skills give him.
class PlayerAnimation : public UnitAnimation
{
public:
    PlayerAnimation() { _aniSpeed = 0; } // until he is told his speed

    void SkipInitialAndPlayWalk();
    void SetAnimationSpeed(float speed); // takes effect when a frozen pose is let go

    // Until the colours are reset.
    void FlashRedEffect(); // pulses
    void RedEffect();      // stays red
    void ApplyPetrifyGrayscale(bool on);
    void SetPetrifiedGray(bool on) { ApplyPetrifyGrayscale(on); }
    void SetSplitBuffCyanTint(bool on);
    void ResetColor() override;

    void OnEnabled() override;

private:
    engine::Routine PulseRed();
    engine::Routine StayRed();
    void Fill(engine::Color color, float phase);

    engine::RoutineHandle flashRedCoroutine, redCoroutine;
    bool m_IsPetrifiedGray = false;
};

} // namespace Corvane
