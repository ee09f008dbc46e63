#pragma once

#include "engine/draw/DrawList.h"
#include "engine/text/Fonts.h"

namespace engine
{

// A drawn letter on the shared texture: white, with its shape in the alpha. `place` is in pixels from the pen, y up.
struct GlyphMask
{
    Rect place, uv;
};

// The letters that all texts share, drawn when they are first needed.
class GlyphAtlas
{
public:
    // The size in which letters are drawn that appear `pixels` high. There are few sizes, so that a text that grows or
    // pulses, or a window of any size, needs few drawings.
    static int DrawnSize(float pixels);

    // `outline` is the thickness of the line around the letter, in quarter pixels; 0 gives the letter itself.
    // Masks stay where they are until the generation changes.
    static const GlyphMask& Find(const Font& font, uint32_t glyph, int size, int outline);

    // When the texture is full, a new one begins, and texts ask again for what they still show. What was gathered for
    // the current frame still draws from the old one.
    static int Generation();
    static const Texture& Current();

    // Gives back the textures, before the window closes.
    static void Close();
};

} // namespace engine
