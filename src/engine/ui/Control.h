#pragma once

#include "engine/platform/Sprite.h"
#include "engine/ui/Listeners.h"
#include "engine/ui/Touch.h"

namespace engine
{

class Image;

// What buttons, toggles, sliders and input fields share: they can be locked, they dim, and they give under the finger.
//
//   Button: { interactable: false, face: Picture, disabledColor: "#808080", tint: false }
//
// The face is the image that dims; without one given, the image on the object itself.
class Control : public Component, public TouchTarget, public TouchListener
{
public:
    // One that is locked takes touches, is dimmed, and calls nobody.
    bool IsInteractable() const { return m_Interactable; }
    void SetInteractable(bool interactable);

    // Whether it would answer now: neither it nor a group above is locked.
    bool MayAct() const;

    Image* Face() const; // also while the control has never been shown

    // Whether the face changes its colour while the control is pressed or locked.
    void SetHasTint(bool tint);

    // For code that gives a button that can still be tapped the look of a locked one.
    Color NormalColor() const { return m_NormalColor; }
    Color DisabledColor() const { return m_DisabledColor; }
    const Sprite* HighlightedSprite() const { return m_HighlightedSprite.Get(); }
    const Sprite* DisabledSprite() const { return m_DisabledSprite.Get(); }

    // The size at which it is drawn with all that lies on it; 1 when nobody touches it. Its rectangle stays as it is.
    float Zoom() const;
    // What lies on a locked control fades into its dimmed face.
    float ContentAlpha() const { return m_HasTint && !m_Interactable ? 0.6f : 1; }

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnDisabled() override;
    void OnPointerEnter(const Pointer&) override;
    void OnPointerExit(const Pointer&) override;
    void OnPointerDown(const Pointer&) override;
    void OnPointerUp(const Pointer&) override;

protected:
    // An object that the template names without saying where: the nearest one around the control.
    SceneObject* FindAround(std::string_view name) const;

    bool IsHeld() const { return m_Held; }

private:
    void SetPressed(bool pressed);
    void ShowTint();

    Ref<Image> m_Face;
    SpriteRef m_HighlightedSprite, m_DisabledSprite;
    Color m_NormalColor, m_DisabledColor{0.62f, 0.6f, 0.58f, 1};
    bool m_Interactable = true, m_HasTint = true;
    bool m_Held = false;    // a finger is down that began here
    bool m_Pressed = false; // and it is still on the control
    float m_ZoomBefore = 1;
    double m_PressedAt = -1; // or let go, in unscaled time
};

} // namespace engine
