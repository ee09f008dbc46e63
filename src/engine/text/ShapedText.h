#pragma once

#include "engine/base/Math.h"
#include "engine/text/Fonts.h"

#include <cstdint>
#include <string_view>
#include <vector>

namespace engine
{

// A text turned into the signs of its fonts, before it is broken into lines. All lengths are shares of the letters'
// size.
class ShapedText
{
public:
    struct Glyph
    {
        const Font* font;
        uint32_t id;
        Vec2 offset;
        float advance;
    };

    // What stays together: a letter with its marks, a syllable, a ligature. They stand in the order of reading, the
    // glyphs of each from left to right.
    struct Letter
    {
        size_t glyph, glyphCount;
        float advance = 0;
        int color = -1;        // of the markup
        uint8_t level = 0;     // how deep it is nested in parts of the other direction; odd ones run to the left
        bool blank = false;            // vanishes at the end of a line
        bool mayBreak = false;         // a line may begin with it
        bool mayBreakIfNeeded = false; // so it may when there is no better place
        bool endsLine = false;
    };

    void Shape(std::string_view text);

    std::vector<Letter> letters;
    std::vector<Glyph> glyphs;
    std::vector<Color> colors;
    bool rightToLeft = false;
    float lineHeight = 0;

private:
    void ReadMarkup(std::string_view text);
    void FindDirections();
    void ShapeParagraph(size_t begin, size_t end);
    void ShapeRun(size_t begin, size_t end, const Font& font, uint32_t script); // of HarfBuzz

    std::vector<char32_t> m_Text;
    std::vector<int> m_TextColors;
    std::vector<int8_t> m_Levels;
};

} // namespace engine
