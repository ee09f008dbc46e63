#pragma once

#include "engine/draw/DrawList.h"
#include "engine/text/Fonts.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine
{

struct GlyphMask;

// How a text is set. Lengths are in units of the space in which it is drawn.
struct TextStyle
{
    enum class Across : uint8_t
    {
        Start, // left, or right where the language and the text read from right to left
        Center,
        End,
    };
    enum class Down : uint8_t
    {
        Top,
        Middle,
        Bottom,
    };

    float size = 46;
    float outline = 0; // width of the pen that draws the line around the letters; half of it shows
    Across across = Across::Center;
    Down down = Down::Middle;
    bool wrap = false; // into several lines
    bool fit = false;  // grows smaller until it fits its box
    bool mirrored = false; // numbers and foreign names too, where people read from right to left

    bool operator==(const TextStyle&) const = default;
};

// A text set into a box: any language and direction, `<color=#rrggbb>…</color>`, line breaks. Setting happens when it
// is first needed after a change.
class TextBlock
{
public:
    const std::string& Content() const { return m_Content; }
    void SetContent(std::string_view content);

    const TextStyle& Style() const { return m_Style; }
    void SetStyle(const TextStyle& style);

    void SetBox(Vec2 size);

    // What the lines take up.
    Vec2 Size();

    // Letters with all that belongs to them; a text that appears letter by letter shows more and more of them.
    int LetterCount();

    // Around the origin of `place`, which is the middle of the box.
    void Draw(DrawList& list, const Matrix& place, const Color& color, const Color& outline, int letters = INT32_MAX);

private:
    struct Glyph
    {
        const Font* font;
        uint32_t id;
        int letter; // counted in the order of reading
        int color;  // of the markup, or -1 for the colour of the whole text
        Vec2 at;
        const GlyphMask *fill, *line;
    };

    void Set();
    void FillLines();
    void PlaceLines();
    void FindMasks(int drawnSize, int pen);

    std::string m_Content;
    TextStyle m_Style;
    Vec2 m_Box;
    int m_SetIn = 0; // generation of the fonts in which the following was derived from the above; 0: anew

    std::vector<Glyph> m_Glyphs;
    std::vector<Color> m_Colors;
    Vec2 m_Size;
    float m_LetterSize = 0; // after fitting
    int m_LetterCount = 0;

    int m_MasksIn = 0, m_DrawnSize = 0, m_Pen = 0; // generation, size and outline of the masks
};

} // namespace engine
