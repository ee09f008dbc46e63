#pragma once

#include "engine/anim/Tween.h"
#include "engine/scene/Component.h"

namespace engine
{

// A movement that a template gives to its object, played at each activation.
//
//   TweenAnimation: { scale: [0.7, 0.7], seconds: 0.3, ease: OutBack, unscaled: true }    pops in
//   TweenAnimation: { move: [0, 18], seconds: 0.5, ease: InOutSine, endless: true }       bobs
//   TweenAnimation: { alpha: 0, seconds: 0.2, delay: 0.1 }                                fades in, with a CanvasGroup
//
// It moves from the values given here (a factor on the scale, a distance, an alpha) to the object's own look; an
// endless one goes back and forth between the two.
class TweenAnimation : public Component
{
public:
    // Also switches a movement that is going on.
    void SetUnscaled(bool unscaled);

    bool IsPlaying() const { return m_Tween.IsRunning(); }

    // Puts the object where the movement begins.
    void Rewind();
    // Takes the object's present look for the one to arrive at, and forgets a movement that was going on.
    void Rebuild();
    // From the beginning. Does nothing while the component is switched off.
    void Play();

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    Tween m_Tween;
};

} // namespace engine
