/*
 * Turns a key or a given content into what a TextBlock lays out and draws. SetKey stores a key,
 * Localize sends it through the one translator that all texts share, and SetPattern keeps the
 * result. SetContent and Fill set m_Written, after which a new pattern is stored but not shown
 * until SetKey clears the flag. The block learns the rectangle in FitBox, so whatever measures or
 * draws calls that first.
 */
#include "engine/ui/Text.h"

#include "engine/base/Log.h"
#include "engine/scene/Fields.h"
#include "engine/text/Pattern.h"

namespace engine
{
namespace
{

std::function<std::string(const std::string&)> s_Translate;

void ReadAlignment(std::string_view words, TextStyle& style)
{
    using enum TextStyle::Across;
    using enum TextStyle::Down;
    for (size_t begin = 0; begin < words.size();) {
        // "top-right" gives "top" and moves begin to 4; for the last word the search finds
        // nothing, and substr cuts the huge length to what is left.
        const std::string_view word = words.substr(begin, words.find_first_of("- ", begin) - begin);
        begin += word.size() + 1;
        if (word == "left")
            style.across = Start;
        else if (word == "center")
            style.across = Center;
        else if (word == "right")
            style.across = End;
        else if (word == "top")
            style.down = Top;
        else if (word == "middle")
            style.down = Middle;
        else if (word == "bottom")
            style.down = Bottom;
        else
            Log::Warning("A text can not be aligned to '{0}'.", word);
    }
}

} // namespace

REGISTER_COMPONENT(Text);

void Text::SetTranslator(std::function<std::string(const std::string&)> translator)
{
    s_Translate = std::move(translator);
}

void Text::SetKey(std::string key)
{
    m_Key = std::move(key);
    m_Localize = true;
    // Cleared before the pattern is set, or SetPattern would leave an earlier written content on
    // show.
    m_Written = false;
    if (m_Key.empty())
        SetPattern("");
    Localize();
}

void Text::Localize()
{
    if (IsLocalized() && s_Translate)
        SetPattern(s_Translate(m_Key));
}

void Text::SetPattern(std::string pattern)
{
    m_Pattern = std::move(pattern);
    if (!m_Written)
        m_Block.SetContent(m_Pattern);
}

void Text::Fill(std::string_view value)
{
    // The pattern itself stays unfilled, so the next call can put another value into it.
    SetContent(FillPattern(m_Pattern, value));
}

void Text::SetContent(std::string_view content)
{
    m_Written = true;
    m_Block.SetContent(content);
}

void Text::FitBox()
{
    if (const RectTransform* rect = Object().Rect())
        m_Block.SetBox(rect->Size());
}

Vec2 Text::TextSize()
{
    FitBox();
    return m_Block.Size();
}

int Text::LetterCount()
{
    FitBox();
    return m_Block.LetterCount();
}

void Text::Draw(DrawList& list)
{
    FitBox();
    Matrix place = Object().WorldMatrix();
    if (const RectTransform* rect = Object().Rect())
        place.origin = place.Point(Vec3(rect->LocalRect().Center()));
    m_Block.Draw(list, place, m_Color, m_Outline, m_Shown);
}

void Text::Describe(Fields& f)
{
    TextStyle style = m_Block.Style();
    std::string key, content, align;
    f("key", key);
    f("content", content);
    f("localize", m_Localize);
    f("size", style.size);
    f("color", m_Color);
    f("outline", m_Outline);
    f("width", style.outline);
    f("align", align);
    f("wrap", style.wrap);
    f("fit", style.fit);
    DescribeLayer(f);

    ReadAlignment(align, style);
    m_Block.SetStyle(style);
    // With neither key nor content the present texts stay, and only the look changes.
    if (key.empty() && content.empty())
        return;
    m_Key = key;
    // The key itself shows until Localize puts a translation in its place.
    m_Pattern = key.empty() ? content : key;
    m_Block.SetContent(m_Pattern);
}

} // namespace engine
