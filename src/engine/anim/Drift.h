#pragma once

#include "engine/scene/SceneObject.h"

namespace engine
{

// Keeps a picture alive without end, also while the game is paused:
//
//   Drift: { sway: 40, seconds: 17 }         from side to side, in pixels
//   Drift: { turn: 4 }                       degrees a second
//   Drift: { breathe: 0.015, seconds: 1.1 }  grows and shrinks, taller when narrower
class Drift : public Component
{
public:
    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnAnimate() override;

private:
    float m_Sway = 0, m_Turn = 0, m_Breathe = 0, m_Seconds = 2;
    Vec3 m_Place, m_Scale;
};

} // namespace engine
