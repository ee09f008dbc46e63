#pragma once

#include "engine/draw/Drawable.h"
#include "engine/ui/Touch.h"

namespace engine
{

// A picture over its object's rectangle; one with borders keeps its corners and stretches between them.
//
//   Image: { sprite: ui/panel, color: "#ffffffc0", fill: horizontal, amount: 0.3, touch: false }
//
// With `fit: true` it keeps the picture's proportions and leaves free what they don't fill, around the object's pivot.
// Without a sprite it draws nothing. Only a template that names a colour and no sprite gets a plain square of it.
class Image : public Drawable, public TouchTarget
{
public:
    // How a part of the picture is shown: from the left, from the bottom, or clockwise from the top.
    enum class Fill : uint8_t
    {
        None,
        Horizontal,
        Vertical,
        Radial,
    };

    const Sprite* GetSprite() const { return m_Sprite.Get(); }
    void SetSprite(const Sprite* sprite) { m_Sprite = sprite; }

    Color GetColor() const { return m_Color; }
    void SetColor(Color color) { m_Color = color; }
    void SetAlpha(float alpha) { m_Color.a = alpha; }

    // Multiplies the colour; belongs to the control that the image is the face of.
    void SetTint(Color tint) { m_Tint = tint; }

    float FillAmount() const { return m_Amount; }
    void SetFillAmount(float amount) { m_Amount = Clamp01(amount); }
    Fill GetFill() const { return m_Fill; }
    void SetFill(Fill fill) { m_Fill = fill; }

    // Whether it keeps touches from what lies behind it; it does unless told otherwise.
    void SetTakesTouches(bool takes) { m_TakesTouches = takes; }
    bool IsHit(Vec2 pixels) const override;

    void Draw(DrawList& list) override;
    void Describe(Fields& f) override;
    void OnCreated() override;

private:
    SpriteRef m_Sprite;
    Color m_Color, m_Tint;
    Fill m_Fill = Fill::None;
    float m_Amount = 1;
    bool m_Fits = false;
    bool m_TakesTouches = true;
};

} // namespace engine
