#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Tween.h"

namespace engine
{

// A movement that a template gives to its object, played at each activation.
//
//   TweenAnimation: { scale: [0.7, 0.7], seconds: 0.3, ease: OutBack, unscaled: true }    pops in
//   TweenAnimation: { move: [0, 18], seconds: 0.5, ease: InOutSine, endless: true }       bobs
//   TweenAnimation: { alpha: 0, seconds: 0.2, delay: 0.1 }                                fades in
//   TweenAnimation: { alpha: 0, seconds: 0.4, delay: 1, away: true }                      fades out
//
// It leads from the values given here (a factor on the scale, a distance, an alpha) to the object's own look; an
// endless one goes back and forth between the two, and one that goes `away` begins with the own look. Code may place
// and scale the object meanwhile: that is then its own look.
class TweenAnimation : public Component
{
public:
    // Also for a movement that is going on.
    void SetUnscaled(bool unscaled);

    bool IsPlaying() const { return m_Tween.IsRunning(); }

    // Stops, and puts the object where the movement begins.
    void Rewind();
    // From the beginning, whether or not it was going on. Does nothing while it is switched off.
    void Play();

    void Describe(Fields& f) override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void Show(float share);
    Vec2 Place() const;
    void SetPlace(Vec2 place);

    Vec2 m_Scale{1, 1}, m_Move;
    float m_Alpha = 1;
    float m_Seconds = 0.3f, m_Delay = 0;
    Easing m_Easing = Easing::OutQuad;
    bool m_Away = false, m_Endless = false, m_Unscaled = false;

    Tween m_Tween;
    Vec2 m_OwnPlace, m_ShownPlace; // equal ones mean that nobody else has moved it
    Vec2 m_OwnScale, m_ShownScale;
};

} // namespace engine
