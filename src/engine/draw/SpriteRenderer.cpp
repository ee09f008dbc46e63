/*
 * Lists its sprite at the object's world matrix and, while a fill phase is set, lays the sprite's
 * white copy over it in the fill colour.
 */
#include "engine/draw/SpriteRenderer.h"

#include "engine/base/Log.h"
#include "engine/scene/Fields.h"

namespace engine
{

REGISTER_COMPONENT(SpriteRenderer);

void SpriteRenderer::Describe(Fields& f)
{
    DescribeLayer(f);
    f("color", m_Color);
    f("sprite", m_Sprite);
}

void SpriteRenderer::Draw(DrawList& list)
{
    if (!m_Sprite)
        return;
    const Matrix& place = Object().WorldMatrix();
    list.Picture(*m_Sprite, place, m_Color, 100);
    // The picture's own alpha counts too: at alpha 0.5 and phase 0.5 the fill has 0.25.
    if (m_FillPhase > 0)
        list.Copy(*m_Sprite, m_Sprite->white, place, m_Fill.WithAlpha(m_Color.a * m_FillPhase), 100);
}

void SpriteRenderer::SetFill(Color color, float phase)
{
    m_Fill = color;
    m_FillPhase = phase;
}

} // namespace engine
