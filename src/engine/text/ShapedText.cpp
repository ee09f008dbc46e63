/*
 * Turns a marked-up string into letters and glyphs. Shape first takes out the colour tags, then
 * finds the direction level of each character, and then cuts each paragraph into runs of one font,
 * script and level, which HarfBuzz shapes one by one. The text, its colours and its levels run in
 * parallel, one entry for each character, so an index found in one step holds in the next. The
 * static buffers are shared by all objects, so calls must not overlap.
 */
#include "engine/text/ShapedText.h"

#include "engine/scene/Fields.h"
#include "engine/text/LineBreaks.h"
#include "engine/text/Utf8.h"

#include <algorithm>
#include <fribidi.h>
#include <hb.h>
#include <tuple>

namespace engine
{
namespace
{

constexpr std::string_view ColorTag = "<color=", ColorEnd = "</color>";

// The first character that is written from right to left in any script.
constexpr char32_t FirstRightToLeft = 0x590;

hb_script_t ScriptOf(char32_t character)
{
    const hb_script_t script = hb_unicode_script(hb_unicode_funcs_get_default(), character);
    // Figures, spaces and most signs are common to many scripts, and marks inherit theirs; they
    // have no script of their own that could end a run.
    const bool any = script == HB_SCRIPT_COMMON || script == HB_SCRIPT_INHERITED || script == HB_SCRIPT_UNKNOWN;
    return any ? HB_SCRIPT_INVALID : script;
}

} // namespace

void ShapedText::Shape(std::string_view text)
{
    letters.clear();
    glyphs.clear();
    lineHeight = 0;
    ReadMarkup(text);
    FindDirections();

    for (size_t begin = 0; begin < m_Text.size();) {
        const auto end = std::find(m_Text.begin() + static_cast<ptrdiff_t>(begin), m_Text.end(), U'\n');
        const size_t length = static_cast<size_t>(end - m_Text.begin()) - begin;
        ShapeParagraph(begin, begin + length);
        begin += length + 1;
        // A line feed becomes a letter without glyphs, so empty lines are kept: "a\n\nb" gives
        // four letters, the middle two ending their lines.
        if (end != m_Text.end())
            letters.push_back({.glyph = glyphs.size(), .glyphCount = 0, .blank = true, .endsLine = true});
    }
}

void ShapedText::ReadMarkup(std::string_view text)
{
    m_Text.clear();
    m_TextColors.clear();
    colors.clear();
    static std::vector<int> s_Open;
    // The stack of open colours, as indices into `colors`. The -1 at the bottom means no colour
    // from markup and is not popped, so back() is valid throughout.
    s_Open.assign(1, -1);
    for (size_t at = 0; at < text.size();) {
        if (text[at] == '<') {
            const std::string_view rest = text.substr(at);
            const size_t end = rest.starts_with(ColorTag) ? rest.find('>') : rest.npos;
            Color color;
            // A tag whose colour cannot be read falls through and stays in the text as it is
            // written.
            if (end != rest.npos && ParseColor(rest.substr(ColorTag.size(), end - ColorTag.size()), color)) {
                s_Open.push_back(static_cast<int>(colors.size()));
                colors.push_back(color);
                at += end + 1;
                continue;
            }
            // An end tag counts only while a colour is open; otherwise it is shown like other
            // text. Closing an inner colour brings back the outer one.
            if (s_Open.size() > 1 && rest.starts_with(ColorEnd)) {
                s_Open.pop_back();
                at += ColorEnd.size();
                continue;
            }
        }
        const Utf8Char next = ReadUtf8(text, at);
        at += next.length;
        // Other control characters are dropped. The line feed must stay, as paragraphs are split
        // at it later.
        if (next.code < ' ' && next.code != '\n' && next.code != '\t')
            continue;
        m_Text.push_back(next.code == '\t' ? ' ' : next.code);
        m_TextColors.push_back(s_Open.back());
    }
}

// A text reads from right to left when its first letter does, or, in a language that does, any letter: sentences may
// begin with a foreign name. Figures alone never do.
void ShapedText::FindDirections()
{
    rightToLeft = false;
    m_Levels.assign(m_Text.size(), 0);
    // Without such characters all levels stay 0 and FriBidi is not needed. Chinese or Japanese
    // texts pass this test too, and leave at the next one.
    if (std::ranges::none_of(m_Text, [](char32_t c) { return c >= FirstRightToLeft; }))
        return;

    static std::vector<FriBidiCharType> s_Types;
    static std::vector<FriBidiBracketType> s_Brackets;
    s_Types.resize(m_Text.size());
    s_Brackets.resize(m_Text.size());
    const auto* characters = reinterpret_cast<const FriBidiChar*>(m_Text.data());
    fribidi_get_bidi_types(characters, static_cast<int>(m_Text.size()), s_Types.data());
    const auto isLetter = [](FriBidiCharType type) { return FRIBIDI_IS_LETTER(type); };
    const auto first = std::ranges::find_if(s_Types, isLetter);
    const bool any =
        std::ranges::any_of(s_Types, [](FriBidiCharType t) { return FRIBIDI_IS_LETTER(t) && FRIBIDI_IS_RTL(t); });
    if (!any)
        return;
    // A letter that runs to the left has been found, so `first` points to a letter here.
    rightToLeft = Fonts::IsRightToLeft() || FRIBIDI_IS_RTL(*first);

    // "1-3" is one number of a stage, and a sign belongs to its number: behind Arabic letters they would change places.
    const auto isFigure = [](char32_t c) { return c >= '0' && c <= '9'; };
    // Behind Arabic letters the bidi rules treat figures as Arabic numbers, and between two of
    // those only a common separator joins them into one.
    for (size_t i = 1; i + 1 < m_Text.size(); ++i)
        if (m_Text[i] == '-' && isFigure(m_Text[i - 1]) && isFigure(m_Text[i + 1]))
            s_Types[i] = FRIBIDI_TYPE_CS;
    for (size_t i = 0; i < m_Text.size(); ++i) {
        const bool follows = i > 0 && isFigure(m_Text[i - 1]), leads = i + 1 < m_Text.size() && isFigure(m_Text[i + 1]);
        // A sign that counts as a figure itself moves with its number: the "%" of "50%", the "+"
        // of "+5". In "5+3" a figure stands before the "+", so it keeps its type.
        if ((m_Text[i] == '%' && follows) || ((m_Text[i] == '+' || m_Text[i] == U'×') && leads && !follows))
            s_Types[i] = FRIBIDI_TYPE_EN;
    }

    // The bracket types are derived from the character types, so this follows the changes above.
    fribidi_get_bracket_types(characters, static_cast<int>(m_Text.size()), s_Types.data(), s_Brackets.data());
    for (size_t begin = 0; begin < m_Text.size();) {
        const auto end = std::find(m_Text.begin() + static_cast<ptrdiff_t>(begin), m_Text.end(), U'\n');
        const size_t length = static_cast<size_t>(end - m_Text.begin()) - begin;
        // Set anew for each paragraph, because FriBidi writes the direction it settled on back
        // into it.
        FriBidiParType base = rightToLeft ? FRIBIDI_PAR_RTL : FRIBIDI_PAR_LTR;
        std::ignore = fribidi_get_par_embedding_levels_ex(&s_Types[begin], &s_Brackets[begin], static_cast<int>(length),
                                                          &base, &m_Levels[begin]);
        begin += length + 1;
    }
}

void ShapedText::ShapeParagraph(size_t begin, size_t end)
{
    const Font* font = nullptr;
    hb_script_t script = HB_SCRIPT_INVALID;
    for (size_t run = begin, at = begin; at < end; ++at) {
        const Font* next = Fonts::For(m_Text[at], font);
        if (!next)
            return;
        const hb_script_t nextScript = ScriptOf(m_Text[at]);
        const bool otherScript = nextScript != HB_SCRIPT_INVALID && script != HB_SCRIPT_INVALID && nextScript != script;
        // A run ends where the font, the script or the level changes. Characters without a script
        // of their own do not end it, so a comma between Cyrillic words stays in their run.
        if (at > run && (next != font || otherScript || m_Levels[at] != m_Levels[at - 1])) {
            ShapeRun(run, at, *font, script);
            run = at;
            // The new run takes its script from the first character that has one, even if signs
            // stand before it.
            script = HB_SCRIPT_INVALID;
        }
        font = next;
        if (nextScript != HB_SCRIPT_INVALID)
            script = nextScript;
        // No change follows the last character, so the last run is shaped here.
        if (at + 1 == end)
            ShapeRun(run, end, *font, script);
    }
}

void ShapedText::ShapeRun(size_t begin, size_t end, const Font& font, uint32_t script)
{
    static hb_buffer_t* s_Buffer = hb_buffer_create();
    const bool toLeft = m_Levels[begin] % 2 == 1;
    hb_buffer_clear_contents(s_Buffer);
    // HarfBuzz gets the whole text with the run marked in it, so that it sees the neighbours when
    // it joins letters across the edge of a run. Its clusters are then indices into m_Text, which
    // the loop below relies on.
    hb_buffer_add_utf32(s_Buffer, reinterpret_cast<const uint32_t*>(m_Text.data()), static_cast<int>(m_Text.size()),
                        static_cast<unsigned>(begin), static_cast<int>(end - begin));
    hb_buffer_set_direction(s_Buffer, toLeft ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
    // A run of figures or signs alone has found no script.
    hb_buffer_set_script(s_Buffer, script == HB_SCRIPT_INVALID ? HB_SCRIPT_LATIN : hb_script_t(script));
    hb_buffer_set_language(s_Buffer, Fonts::Language());
    hb_shape(font.shape, s_Buffer, nullptr, 0);

    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(s_Buffer, &count);
    const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(s_Buffer, &count);
    const std::string_view language = hb_language_to_string(Fonts::Language());
    const bool isJapanese = language == "ja", isChinese = language.starts_with("zh");
    const auto mayBreakWell = isJapanese ? MayBreakJapanese : isChinese ? MayBreakChinese : MayBreak;
    const auto mayBreakWord = [&](char32_t before, char32_t after) {
        // The second choice, for words longer than a line: within hiragana in Japanese, wherever
        // the basic rule allows in Chinese, nowhere in other languages.
        return isJapanese ? MayBreakHiragana(before, after) : isChinese && before && MayBreak(before, after);
    };
    const std::u32string_view text(m_Text.data(), m_Text.size());
    const auto share = [](hb_position_t units) { return static_cast<float>(units) / Font::UnitsPerEm; };
    const size_t firstLetter = letters.size();
    for (unsigned i = 0; i < count; ++i) {
        const size_t character = infos[i].cluster;
        // Glyphs of the same cluster stand side by side and form one letter, such as a base with
        // its marks.
        if (i == 0 || character != infos[i - 1].cluster) {
            const char32_t code = m_Text[character], before = character > 0 ? m_Text[character - 1] : 0;
            const bool mayBreak = before && mayBreakWell(before, code);
            // A good place that would part "7 days" is not lost but becomes one of the second
            // choice.
            const bool joins = mayBreak && HoldsTogether(text, character - 1);
            letters.push_back({.glyph = glyphs.size(),
                               .glyphCount = 0,
                               .color = m_TextColors[character],
                               .level = static_cast<uint8_t>(m_Levels[character]),
                               .blank = IsSpace(code) || code == 0x200b,
                               .mayBreak = mayBreak && !joins,
                               .mayBreakIfNeeded = joins || mayBreakWord(before, code)});
        }
        Letter& letter = letters.back();
        ++letter.glyphCount;
        letter.advance += share(positions[i].x_advance);
        glyphs.push_back({&font,
                          infos[i].codepoint,
                          {share(positions[i].x_offset), share(positions[i].y_offset)},
                          share(positions[i].x_advance)});
    }
    // HarfBuzz gives a run to the left in the order seen from left to right. Turning round only
    // the letters of this run restores the order of reading, while each still points to its glyphs
    // from left to right.
    if (toLeft)
        std::reverse(letters.begin() + static_cast<ptrdiff_t>(firstLetter), letters.end());
    // The highest font used sets the height for all lines of the text.
    lineHeight = std::max(lineHeight, font.lineHeight);
}

} // namespace engine
