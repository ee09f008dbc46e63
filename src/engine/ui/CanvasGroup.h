#pragma once

#include "engine/scene/Component.h"

namespace engine
{

// Fades or locks its object with everything below: `CanvasGroup: { alpha: 0.5 }`.
class CanvasGroup : public Component
{
public:
    // Multiplied down the tree.
    float Alpha() const { return m_Alpha; }
    void SetAlpha(float alpha) { m_Alpha = alpha; }

    // A locked group still takes touches, and nothing answers them.
    bool IsInteractable() const { return m_Interactable; }
    void SetInteractable(bool interactable) { m_Interactable = interactable; }

    // Otherwise touches go to what lies behind.
    bool TakesTouches() const { return m_TakesTouches; }
    void SetTakesTouches(bool takes) { m_TakesTouches = takes; }

    // What all groups on and above an object make of it.
    static float AlphaOf(const SceneObject& object);
    static bool IsInteractable(const SceneObject& object);

    void Describe(Fields& f) override;

private:
    float m_Alpha = 1;
    bool m_Interactable = true, m_TakesTouches = true;
};

} // namespace engine
