#pragma once

#include "engine/draw/Drawable.h"

namespace engine
{

// A picture in the world, 100 pixels to the unit.
class SpriteRenderer : public Drawable
{
public:
    void Describe(Fields& f) override;
    void Draw(DrawList& list) override;

    const Sprite* GetSprite() const { return m_Sprite.Get(); }
    void SetSprite(const Sprite* sprite) { m_Sprite = sprite; }

    Color GetColor() const { return m_Color; }
    void SetColor(Color color) { m_Color = color; }

    // Mixes the picture toward a colour, 0 to 1, for flashes. Needs a picture that was packed with a white copy.
    void SetFill(Color color, float phase);

private:
    SpriteRef m_Sprite;
    Color m_Color, m_Fill;
    float m_FillPhase = 0;
};

} // namespace engine
