#include "engine/text/TextBlock.h"

#include "engine/text/Fonts.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/text/ShapedText.h"
#include "engine/text/Utf8.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <span>

namespace engine
{
namespace
{

// Text stands in the middle when the middle of its capitals does, so this much of the size lies below the line's
// centre.
constexpr float HalfCapital = 0.357f;

// What a single line needs, as a share of its size, before it counts as too high for its box.
constexpr float LineNeeds = 1;

constexpr float SmallestFit = 0.5f, FitStep = 0.97f;

ShapedText s_Text; // of the block that is being set

struct Line
{
    size_t begin, end; // letters; blanks at the end are left out
    float width;       // as a share of the size
};
std::vector<Line> s_Lines;

float WidestLine()
{
    float widest = 0;
    for (const Line& line : s_Lines)
        widest = std::max(widest, line.width);
    return widest;
}

// Fills lines up to a width, which a single long word may exceed. Answers how many end where they should not.
int BreakLines(float limit, size_t begin, size_t stop)
{
    struct Place
    {
        size_t end = 0, next = 0; // of the line if it ends here, and where the next begins
        float width = 0;
    };
    s_Lines.clear();
    int poorPlaces = 0;
    const auto& letters = s_Text.letters;
    while (begin < stop) {
        float width = 0, inked = 0;
        size_t end = begin, inkedEnd = begin; // of the line so far, and without the blanks at its end
        Place last, poor;
        for (; end < stop; ++end) {
            const auto& letter = letters[end];
            if ((letter.mayBreak || letter.mayBreakIfNeeded) && end > begin)
                (letter.mayBreak ? last : poor) = {inkedEnd, end, inked};
            width += letter.advance;
            if (!letter.blank) {
                if (width > limit && (last.next > 0 || poor.next > 0))
                    break;
                inked = width;
                inkedEnd = end + 1;
            }
            if (letter.endsLine)
                break;
        }
        if (end == stop || letters[end].endsLine)
            last = {inkedEnd, end + 1, inked};
        else if (last.next == 0) {
            last = poor;
            ++poorPlaces;
        }
        s_Lines.push_back({begin, last.end, last.width});
        begin = last.next;
    }
    return poorPlaces;
}

// Lines of a paragraph look best when they are about equally long.
void BalanceParagraph(float limit, size_t begin, size_t stop)
{
    const int poorPlaces = BreakLines(limit, begin, stop);
    const size_t count = s_Lines.size();
    float low = limit / 2, high = WidestLine();
    while (high - low > 0.25f) {
        const float middle = (low + high) / 2;
        const bool isWorse = BreakLines(middle, begin, stop) > poorPlaces;
        (isWorse || s_Lines.size() > count || WidestLine() > middle ? low : high) = middle;
    }
    BreakLines(high, begin, stop);
}

void BalanceLines(float limit)
{
    static std::vector<Line> s_Balanced;
    s_Balanced.clear();
    const auto& letters = s_Text.letters;
    for (auto begin = letters.begin(); begin != letters.end();) {
        auto end = std::ranges::find_if(begin, letters.end(), &ShapedText::Letter::endsLine);
        end += end != letters.end();
        BalanceParagraph(limit, begin - letters.begin(), end - letters.begin());
        s_Balanced.insert(s_Balanced.end(), s_Lines.begin(), s_Lines.end());
        begin = end;
    }
    s_Lines.swap(s_Balanced);
}

// So many characters of a text, half of them from its end.
std::string WithoutMiddle(std::string_view text, size_t kept)
{
    std::vector<size_t> begins;
    for (size_t at = 0; at < text.size(); at += ReadUtf8(text, at).length)
        begins.push_back(at);
    if (kept >= begins.size())
        return std::string(text);
    const size_t first = kept / 2, last = begins.size() - (kept - first);
    return std::string(text.substr(0, begins[first])) + "…" + std::string(text.substr(begins[last]));
}

// Puts the letters of a line into the order in which they stand from left to right: parts that run to the left are
// turned around, the most deeply nested ones first.
std::span<const size_t> VisualOrder(const Line& line)
{
    static std::vector<size_t> s_Order;
    s_Order.clear();
    int deepest = 0;
    for (size_t i = line.begin; i < line.end; ++i) {
        s_Order.push_back(i);
        deepest = std::max<int>(deepest, s_Text.letters[i].level);
    }
    for (int level = deepest; level > 0; --level) {
        const auto inside = [&](size_t letter) { return s_Text.letters[letter].level >= level; };
        for (auto from = s_Order.begin(); from != s_Order.end();) {
            from = std::find_if(from, s_Order.end(), inside);
            const auto to = std::find_if_not(from, s_Order.end(), inside);
            std::reverse(from, to);
            from = to;
        }
    }
    return s_Order;
}

} // namespace

void TextBlock::SetContent(std::string_view content)
{
    if (m_Content == content)
        return;
    m_Content = content;
    m_SetIn = 0;
}

void TextBlock::SetStyle(const TextStyle& style)
{
    if (m_Style == style)
        return;
    m_Style = style;
    m_SetIn = 0;
}

void TextBlock::SetBox(Vec2 size)
{
    if (m_Box == size)
        return;
    m_Box = size;
    m_SetIn = 0;
}

Vec2 TextBlock::Size()
{
    Set();
    return m_Size;
}

int TextBlock::LetterCount()
{
    Set();
    return m_LetterCount;
}

void TextBlock::Set()
{
    if (m_SetIn == Fonts::Generation())
        return;
    m_SetIn = Fonts::Generation();
    m_MasksIn = 0;
    s_Text.Shape(m_Content);
    FillLines();
    m_LetterCount = static_cast<int>(s_Text.letters.size());
    m_Colors = s_Text.colors;
    PlaceLines();
}

void TextBlock::FillLines()
{
    const float width = m_Box.x - m_Style.outline;
    const auto fill = [&] {
        BreakLines(m_Style.wrap ? width / m_LetterSize : std::numeric_limits<float>::max(), 0, s_Text.letters.size());
    };
    const auto fits = [&] {
        const float between = static_cast<float>(std::max<size_t>(s_Lines.size(), 1) - 1) * s_Text.lineHeight;
        return WidestLine() * m_LetterSize <= width && (between + LineNeeds) * m_LetterSize <= m_Box.y;
    };
    m_LetterSize = m_Style.size;
    fill();
    while (m_Style.fit && !fits() && m_LetterSize > m_Style.size * SmallestFit) {
        m_LetterSize *= FitStep;
        fill();
    }
    // An address may be one word that is longer than the box. It ends wherever the line does; and if that is not
    // enough, its middle goes.
    const auto breakAnywhere = [&] {
        for (ShapedText::Letter& letter : s_Text.letters)
            letter.mayBreakIfNeeded = true;
        fill();
    };
    if (m_Style.fit && WidestLine() * m_LetterSize > width) {
        breakAnywhere();
        for (size_t kept = s_Text.letters.size(); !fits() && kept > 2;) {
            kept -= std::max<size_t>(kept / 16, 1);
            s_Text.Shape(WithoutMiddle(m_Content, kept));
            breakAnywhere();
        }
    }
    if (m_Style.wrap && s_Lines.size() > 1)
        BalanceLines(width / m_LetterSize);
}

void TextBlock::PlaceLines()
{
    const float lineHeight = s_Text.lineHeight * m_LetterSize;
    m_Size = {WidestLine() * m_LetterSize, static_cast<float>(s_Lines.size()) * lineHeight};
    m_Glyphs.clear();

    // A foreign name stands below the others.
    const bool isMirrored = (s_Text.rightToLeft || m_Style.mirrored) && Fonts::IsRightToLeft();
    float middle = (m_Size.y - lineHeight) / 2;                           // of the first line
    if (m_Style.down != TextStyle::Down::Middle)
        middle += (m_Box.y - m_Size.y) / 2 * (m_Style.down == TextStyle::Down::Top ? 1.0f : -1.0f);
    for (const Line& line : s_Lines) {
        const float width = line.width * m_LetterSize;
        float x = -width / 2;
        if (m_Style.across != TextStyle::Across::Center) {
            const bool left = (m_Style.across == TextStyle::Across::Start) != isMirrored;
            const float edge = (m_Box.x - m_Style.outline) / 2;
            x = left ? -edge : edge - width;
        }
        const float base = middle - HalfCapital * m_LetterSize;
        for (const size_t number : VisualOrder(line)) {
            const ShapedText::Letter& letter = s_Text.letters[number];
            for (size_t i = letter.glyph; i < letter.glyph + letter.glyphCount; ++i) {
                const ShapedText::Glyph& glyph = s_Text.glyphs[i];
                if (!letter.blank)
                    m_Glyphs.push_back({glyph.font, glyph.id, static_cast<int>(number), letter.color,
                                        Vec2(x, base) + glyph.offset * m_LetterSize, nullptr, nullptr});
                x += glyph.advance * m_LetterSize;
            }
        }
        middle -= lineHeight;
    }
}

void TextBlock::FindMasks(int drawnSize, int pen)
{
    // Finding masks may begin a new texture, on which the earlier ones must be found again.
    while (m_MasksIn != GlyphAtlas::Generation() || m_DrawnSize != drawnSize || m_Pen != pen) {
        m_MasksIn = GlyphAtlas::Generation();
        m_DrawnSize = drawnSize;
        m_Pen = pen;
        for (Glyph& glyph : m_Glyphs) {
            glyph.fill = &GlyphAtlas::Find(*glyph.font, glyph.id, drawnSize, 0);
            if (pen > 0)
                glyph.line = &GlyphAtlas::Find(*glyph.font, glyph.id, drawnSize, pen);
        }
    }
}

void TextBlock::Draw(DrawList& list, const Matrix& place, const Color& color, const Color& outline, int letters)
{
    Set();
    const float pixels = m_LetterSize * std::hypot(place.y.x, place.y.y) * std::abs(list.GetView().scale.y);
    if (m_Glyphs.empty() || pixels < 1)
        return;
    const int drawnSize = GlyphAtlas::DrawnSize(pixels);
    const float unit = m_LetterSize / static_cast<float>(drawnSize);      // of a drawn pixel
    const float pen = outline.a > 0 ? m_Style.outline / m_Style.size : 0; // grows smaller with the letters
    FindMasks(drawnSize, static_cast<int>(std::min(pen, 1.0f) * static_cast<float>(drawnSize) * 2 + 0.5f));

    const Texture& texture = GlyphAtlas::Current();
    const auto draw = [&](const Glyph& glyph, const GlyphMask& mask, const Color& ink) {
        list.Quad(texture, place, {glyph.at + mask.place.min * unit, glyph.at + mask.place.max * unit}, mask.uv, ink);
    };
    if (m_Pen > 0)
        for (const Glyph& glyph : m_Glyphs)
            if (glyph.letter < letters)
                draw(glyph, *glyph.line, outline);
    for (const Glyph& glyph : m_Glyphs)
        if (glyph.letter < letters)
            draw(glyph, *glyph.fill,
                 glyph.color < 0 ? color : m_Colors[static_cast<size_t>(glyph.color)] * Color{1, 1, 1, color.a});
}

} // namespace engine
