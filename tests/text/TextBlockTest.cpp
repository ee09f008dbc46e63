/*
 * Follows text from its letters to the pixels: shaping, direction, faces, line ends, colours,
 * fitting into a box and drawing. Shape shows what is known about single letters and glyphs, while
 * Block gives the size of the finished layout. The language set through Fonts is shared by the
 * process and affects shaping, so tests that depend on it set it before they shape. The final test
 * opens an offscreen window, draws through a DrawList and reads the picture back.
 */
#include "engine/text/TextBlock.h"

#include "Typeface.h"
#include "engine/platform/Window.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/text/LineBreaks.h"
#include "engine/text/ShapedText.h"
#include "engine/text/Utf8.h"

#include <SDL_hints.h>
#include <SDL_render.h>

namespace engine
{
namespace
{

class TextBlockTest : public Typeface
{
protected:
    static ShapedText Shape(std::string_view text)
    {
        ShapedText shaped;
        shaped.Shape(text);
        return shaped;
    }

    static TextBlock Block(std::string_view text, Vec2 box, const TextStyle& style)
    {
        TextBlock block;
        block.SetContent(text);
        block.SetBox(box);
        block.SetStyle(style);
        return block;
    }
};

TEST_F(TextBlockTest, ArabicIsJoinedAndKeepsItsNumbers)
{
    const ShapedText word = Shape("سس"), letter = Shape("س");
    // A letter standing alone has another form than the same letter joined to a neighbour, so the
    // glyphs must differ.
    EXPECT_NE(word.glyphs[0].id, letter.glyphs[0].id);
    EXPECT_NE(word.glyphs[0].id, word.glyphs[1].id) << "the first and the last letter of a word differ";

    for (const char* text : {"المستوى 123", "المستوى 1-3", "المستوى +4%", "المستوى ×10"}) {
        const ShapedText level = Shape(text);
        ASSERT_TRUE(level.rightToLeft);
        const size_t count = level.letters.size();
        // Odd levels run to the left, even ones to the right. Each text ends in three letters of
        // figures and signs. By the general rules a hyphen between figures behind Arabic letters
        // would stay at level 1, and 1-3 would read as 3-1.
        for (size_t i = count - 3; i < count; ++i)
            EXPECT_EQ(level.letters[i].level, 2) << text << ": figures run to the right, and their signs with them";
        EXPECT_EQ(level.letters[0].level, 1);
    }
}

TEST_F(TextBlockTest, ALongWordStaysInItsBox)
{
    // 257 letters without a single space, so there is no ordinary place to end a line.
    const std::string address = std::string(64, 'm') + "@" + std::string(180, 'w') + ".example.org";
    const Vec2 box(740, 116);
    for (const bool wrap : {false, true}) {
        const Vec2 size = Block(address, box, {.size = 42, .wrap = wrap, .fit = true}).Size();
        EXPECT_LE(size.x, box.x) << wrap;
        // The lower limit rejects a text that keeps to its box merely by becoming tiny. In height
        // a fifth more than the box is allowed.
        EXPECT_GT(size.x, box.x * 0.8f) << wrap;
        EXPECT_LE(size.y, box.y * 1.2f) << wrap;
    }
}

TEST_F(TextBlockTest, DirectionFollowsLettersAndLanguage)
{
    struct Case
    {
        const char *language, *text;
        bool rightToLeft;
    };
    // In English the first letter with a direction decides. In Arabic one Arabic letter anywhere
    // is enough, so "Ali علي" changes sides with the language, while figures or an empty text stay
    // left to right.
    for (const Case& c : {Case{"English", "Ali علي", false},
                          {"English", "علي Ali", true},
                          {"Arabic", "Ali علي", true},
                          {"Arabic", "Ali", false},
                          {"Arabic", "+35 12.4k", false},
                          {"Arabic", "", false}})
    {
        Fonts::SetLanguage(c.language);
        EXPECT_EQ(Shape(c.text).rightToLeft, c.rightToLeft) << c.text;
    }
}

TEST_F(TextBlockTest, LettersKeepWhatBelongsToThem)
{
    // A letter is what a reader sees as one, not a code point: this one has three, a consonant
    // with a tone mark and a vowel. Counting them apart would let a line end between them.
    EXPECT_EQ(Shape("น้ำ").letters.size(), 1u);
    EXPECT_EQ(Shape("กี่").letters.size(), 1u);
    EXPECT_EQ(Shape("ẫ").letters.size(), 1u);
    const ShapedText conjunct = Shape("क्ष");
    EXPECT_EQ(conjunct.letters.size(), 1u);
    // The font also draws the three code points as a single glyph.
    EXPECT_EQ(conjunct.glyphs.size(), 1u);
}

TEST_F(TextBlockTest, EachLanguageHasItsOwnFace)
{
    const auto face = [](const char* language, std::string_view text) {
        Fonts::SetLanguage(language);
        // The last glyph counts, so "直。" asks for the face of the full stop and "直7" for that of
        // the figure.
        return Shape(text).glyphs.back().font;
    };
    // Both languages share this code point, so the text alone can not tell which face is meant.
    EXPECT_NE(face("Japanese", "直"), face("ChineseSimplified", "直"));
    EXPECT_EQ(face("Japanese", "直"), face("Japanese", "直。"));
    EXPECT_EQ(face("Japanese", "直7"), face("English", "7")) << "figures look the same everywhere";
}

TEST_F(TextBlockTest, LinesEndWhereReadersExpectIt)
{
    struct Case
    {
        char32_t before, after;
        bool may;
    };
    // A space ends its line and never begins one. A hyphen before a figure may be a minus and
    // stays with it. Closing signs and small kana do not begin a line, and opening brackets do not
    // end one. Korean breaks at its spaces, not between syllables, and Thai where a zero-width
    // space marks it.
    for (const Case& c : {Case{U' ', U'a', true},
                          {U'a', U' ', false},
                          {U'a', U'b', false},
                          {U'\u00a0', U'!', false},
                          {U'-', U'F', true},
                          {U'-', U'5', false},
                          {U'中', U'国', true},
                          {U'中', U'。', false},
                          {U'「', U'中', false},
                          {U'ャ', U'中', true},
                          {U'キ', U'ャ', false},
                          {U'第', U'1', false},
                          {U'1', U'个', false},
                          {U'1', U'0', false},
                          {U'한', U'국', false},
                          {U'\u200b', U'ก', true},
                          {U'ก', U'ข', false}})
        EXPECT_EQ(MayBreak(c.before, c.after), c.may)
            << std::hex << static_cast<int>(c.before) << " " << static_cast<int>(c.after);
}

TEST_F(TextBlockTest, NumbersAndShortWordsStayWithTheirWord)
{
    // An underscore marks a space at which the line must not end. Short words hold on to the next
    // word, and small numbers to their unit, but "15%" and "10000" let go.
    for (const char32_t* marked : {U"A_name stays for 7_days.", U"It begins at level_1. Then it rises",
                                   U"15% of all hits", U"10000 cards", U"Имя остаётся на_7_дней. Все за_тебя",
                                   U"Place_3, and a_boss", U"Лечит 4.64_с_(+0.2_с)", U"Bitwy dają butelki, a_zadania"})
    {
        std::u32string text = marked;
        // One letter replaces another, so an index means the same place in text and in marked.
        std::ranges::replace(text, U'_', U' ');
        for (size_t i = text.find(' '); i != text.npos; i = text.find(' ', i + 1))
            EXPECT_EQ(HoldsTogether(text, i), marked[i] == '_') << text.size() << " letters, at " << i;
    }
    // The index is that of the hyphen. A short ending like "se" stays with its verb, while a full
    // word may move to the next line.
    EXPECT_TRUE(HoldsTogether(U"vence-se depressa", 5));
    EXPECT_FALSE(HoldsTogether(U"Krit-Chance", 4));
}

TEST_F(TextBlockTest, JapaneseLinesEndBetweenWords)
{
    Fonts::SetLanguage("Japanese");
    const std::string_view text = "次の兵士、ボスが10%増える！お題と贈り物を引っ越し";
    std::string marked;
    size_t at = 0;
    for (const auto& letter : Shape(text).letters) {
        // Moves on by one code point for each letter, which fits this text because none of its
        // letters has more.
        const size_t length = ReadUtf8(text, at).length;
        // mayBreak speaks of the place before its letter, so the bar is put in first.
        marked += letter.mayBreak ? "|" : "";
        marked += text.substr(at, length);
        at += length;
    }
    EXPECT_EQ(marked, "次の|兵士、|ボスが|10%|増える！|お題と|贈り物を|引っ越し");

    const TextStyle wrap{.size = 50, .wrap = true};
    // Thirteen letters at size 50 need about 650, and without fit they can not shrink. The line
    // therefore has to end at 400 at the latest, even within a word.
    EXPECT_LE(Block("さっきまでここにあったのに", {400, 200}, wrap).Size().x, 400) << "no word is longer than its line";
}

TEST_F(TextBlockTest, ChineseLinesEndWithinAWordOnlyIfNeeded)
{
    Fonts::SetLanguage("ChineseSimplified");
    // The zero-width space is a letter of its own at index 2, so the two 星 are 3 and 4, the comma
    // is 5 and 好 is 6.
    const auto letters = Shape("它的\u200b星星，好").letters;
    EXPECT_TRUE(letters[3].mayBreak) << "where the text is marked";
    // Two grades of permission: this place inside a word serves when no better one leaves the line
    // short enough.
    EXPECT_TRUE(!letters[4].mayBreak && letters[4].mayBreakIfNeeded);
    EXPECT_TRUE(letters[6].mayBreak) << "behind a sign";
}

TEST_F(TextBlockTest, OnlyColoursAreMarkup)
{
    const ShapedText text = Shape("<color=#ff0000>a<color=#00FF0080>b</color></color>c");
    ASSERT_EQ(text.letters.size(), 3u);
    // A letter holds an index into colors, and -1 stands for no colour of its own.
    EXPECT_EQ(text.colors.at(static_cast<size_t>(text.letters[0].color)), (Color{1, 0, 0, 1}));
    EXPECT_EQ(text.colors.at(static_cast<size_t>(text.letters[1].color)).g, 1);
    EXPECT_EQ(text.letters[2].color, -1);
    // What is not a complete colour tag stays text. The letters can be compared with the bytes
    // because these texts are plain ASCII.
    for (const char* plain : {"< 1h", "<b>", "</color>", "<color=red>", "<color=#12345", "a<"})
        EXPECT_EQ(Shape(plain).letters.size(), std::string_view(plain).size()) << plain;
}

TEST_F(TextBlockTest, TextsShrinkIntoTheirBox)
{
    const TextStyle plain{.size = 50}, fit{.size = 50, .fit = true}, wrap{.size = 50, .wrap = true, .fit = true};
    const char* text = "Geschwindigkeitsbegrenzung einhalten";
    EXPECT_GT(Block(text, {600, 60}, plain).Size().x, 600);
    EXPECT_LE(Block(text, {600, 60}, fit).Size().x, 600);
    // A width of 100 would need far less than half the size, so shrinking stops at 25 and the
    // height is halved, give or take a fortieth of the full one.
    const float full = Block(text, {600, 60}, plain).Size().y, small = Block(text, {100, 60}, fit).Size().y;
    EXPECT_NEAR(small, full / 2, full / 40) << "but never below half their size";

    TextBlock two = Block(text, {750, 130}, wrap);
    EXPECT_LE(two.Size().x, 750);
    // Wrapping comes before shrinking: two lines fit into 130, so the size stays at 50.
    EXPECT_FLOAT_EQ(two.Size().y, 2 * Block("x", {750, 130}, wrap).Size().y) << "two lines at full size";
    // The empty line between the two breaks takes its full height.
    EXPECT_FLOAT_EQ(Block("a\n\nb", {750, 300}, wrap).Size().y, 3 * Block("x", {750, 130}, wrap).Size().y);
    // The space counts as a letter.
    EXPECT_EQ(Block("a b", {750, 130}, wrap).LetterCount(), 3);
}

// A frame in which the texture of letters is exchanged still shows what it drew from the old one.
TEST_F(TextBlockTest, AFullTextureGivesWayToANewOne)
{
    // Without a graphics driver, which would leak a little.
    SDL_SetHint(SDL_HINT_RENDER_DRIVER, "software");
    // Hints have to be set before the window opens, since SDL looks at them when it creates the
    // renderer.
    SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
    ASSERT_EQ(Window::Open({.width = 200, .height = 300, .offscreen = true}), "");
    SDL_SetRenderDrawColor(Window::Renderer(), 0, 0, 0, 255);
    SDL_RenderClear(Window::Renderer());
    DrawList list;
    list.Begin(200, 300);
    list.SetView({{1, -1}, {0, 100}});
    TextBlock block = Block("MM", {100, 100}, {.size = 50});
    Matrix place;
    place.origin = {50, 50, 0};
    block.Draw(list, place, {}, {});

    const ShapedText letters = Shape("ABCDEFGHIJKLMNOPQRSTUVWXYZ");
    const int before = GlyphAtlas::Generation();
    // Each width of outline needs new pictures of the 26 letters, which fills the texture until it
    // is exchanged. The limit makes the test fail, instead of running for ever, if that does not
    // happen.
    for (int outline = 1; GlyphAtlas::Generation() == before; ++outline) {
        ASSERT_LT(outline, 50);
        for (const ShapedText::Glyph& glyph : letters.glyphs)
            GlyphAtlas::Find(*glyph.font, glyph.id, 200, outline);
    }
    // Exactly 100 further right, so the second copy falls into the half that ink(100) counts.
    place.origin.x = 150;
    block.Draw(list, place, {}, {});
    // Submitted once, after both draws: the first letters still refer to the old texture, the
    // second to the new one.
    list.Submit(Window::Renderer());

    std::vector<uint32_t> pixels(200 * 100);
    const SDL_Rect top{0, 0, 200, 100};
    SDL_RenderReadPixels(Window::Renderer(), &top, SDL_PIXELFORMAT_RGBA32, pixels.data(), 200 * 4);
    const auto ink = [&](int left) {
        int count = 0;
        // Counts bright pixels in a square of 100 by 100, by one colour channel. The background
        // was cleared to black, so what is counted comes from the letters.
        for (int y = 0; y < 100; ++y)
            for (int x = left; x < left + 100; ++x)
                count += (pixels[static_cast<size_t>(y * 200 + x)] & 0xff) > 128;
        return count;
    };
    // Without this, two empty halves would pass as equal below.
    EXPECT_GT(ink(0), 500);
    EXPECT_EQ(ink(0), ink(100));
    // Closed before the window, because SDL textures belong to the renderer and go with it.
    GlyphAtlas::Close();
    Window::Close();
}

} // namespace
} // namespace engine
