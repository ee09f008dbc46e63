/*
 * Decides from the characters around a place in a text whether a line may end there; nothing is
 * kept between calls. MayBreak holds the basic rule as a chain of tests in which the first that
 * applies decides. The Japanese and Chinese rules only narrow it, and MayBreakHiragana gives
 * places that the Japanese rule refuses. HoldsTogether looks further along the text.
 */
#include "engine/text/LineBreaks.h"

#include "engine/text/Utf8.h"

#include <algorithm>
#include <string_view>

namespace engine
{
namespace
{

constexpr std::u32string_view NotAtStart =
    U"!%),.:;?]}¢°’”‰′″℃、。々〉》」』】〕〗〞…‥—ーぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ・"
    U"！％），．：；？］｝～";
constexpr std::u32string_view NotAtEnd = U"$([{£¥‘“〈《「『【〔〖〝＄（［｛￥第";

bool IsIdeographic(char32_t c)
{
    // Hangul syllables, from 0xac00, lie outside these ranges, so MayBreak finds no place between
    // two of them.
    return (c >= 0x2e80 && c < 0xa4d0) || (c >= 0xf900 && c < 0xfb00) || (c >= 0xfe30 && c < 0xfe50) ||
           (c >= 0xff00 && c < 0xffa0) || (c >= 0xffe0 && c < 0xfff0) || (c >= 0x1f300 && c < 0x1fb00) ||
           (c >= 0x20000 && c < 0x32000);
}

bool IsLetter(char32_t c)
{
    // From 0xc0 on everything but spaces counts, so accented, Cyrillic and also Chinese characters
    // do.
    return (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || (c >= 0xc0 && !IsSpace(c));
}

// Behind a space or a sign a line ends well in every language.
bool EndsPhrase(char32_t c)
{
    constexpr std::u32string_view signs = U"%、。・…」』】〕〉》！），：；？";
    return IsSpace(c) || c == 0x200b || signs.find(c) != signs.npos;
}

bool IsHiragana(char32_t c)
{
    return c >= 0x3041 && c < 0x30a0;
}

bool IsHyphen(char32_t c)
{
    return c == '-' || c == 0x2010 || c == 0x2013;
}

// "a boss", "за тебя"
bool FollowsShortWord(std::u32string_view text, size_t space)
{
    constexpr char32_t cyrillic = 0x400, otherScripts = 0x530;
    size_t letters = 0;
    while (letters < space && IsLetter(text[space - letters - 1]))
        ++letters;
    if (letters == 0 || text[space - 1] >= otherScripts)
        return false;
    const size_t longest = text[space - 1] < cyrillic ? 1 : 2;
    // The word must begin the text or follow a space: the "a" of "l'a " stands behind an
    // apostrophe and does not count.
    return letters <= longest && (letters == space || IsSpace(text[space - letters - 1]));
}

// "vence-se", "est-elle"
bool PrecedesShortEnding(std::u32string_view text, size_t hyphen)
{
    constexpr size_t longest = 4;
    const auto end = std::find_if_not(text.begin() + hyphen + 1, text.end(), IsLetter);
    // In "vence-se" the hyphen is at 5 and the letters end at 8, within the 10 allowed.
    return static_cast<size_t>(end - text.begin()) <= hyphen + 1 + longest;
}

} // namespace

bool MayBreak(char32_t before, char32_t after)
{
    // This comes first so that an invisible space allows a break even before a sign of NotAtStart.
    if (before == 0x200b)
        return true;
    if (IsSpace(after) || after == 0x200b)
        return false; // the line ends after them
    if (IsSpace(before))
        return before != 0xa0 && before != 0x202f;
    if (NotAtStart.find(after) != NotAtStart.npos || NotAtEnd.find(before) != NotAtEnd.npos)
        return false;
    const auto isDigit = [](char32_t c) { return c >= '0' && c <= '9'; };
    // "1-3" and "-5" stay whole.
    if (IsHyphen(before))
        return !isDigit(after);
    if (isDigit(before)) // what it counts follows
        return false;
    return IsIdeographic(before) || IsIdeographic(after);
}

bool HoldsTogether(std::u32string_view text, size_t space)
{
    if (!IsSpace(text[space]))
        return IsHyphen(text[space]) && PrecedesShortEnding(text, space);
    if (FollowsShortWord(text, space))
        return true;
    constexpr size_t longest = 4;
    const auto isDigit = [&text](size_t at) { return at < text.size() && text[at] >= '0' && text[at] <= '9'; };
    // A point counts only before a digit: "2.5" is one figure, but the full stop of "level 1." is
    // left out.
    const auto isFigure = [&](size_t at) { return isDigit(at) || (isDigit(at + 1) && text[at] == '.'); };
    const auto isWord = [&text](size_t at) { return at < text.size() && IsLetter(text[at]); };
    size_t begin = space, end = space + 1;
    while (begin > 0 && isFigure(begin - 1))
        --begin;
    while (end < text.size() && isFigure(end))
        ++end;
    const size_t before = space - begin, after = end - space - 1;
    if (before > 0)
        return before <= longest && (begin == 0 || IsSpace(text[begin - 1]) || text[begin - 1] == '+') &&
               isWord(space + 1);
    // In "level 1 of" a space follows the number, so it is not held.
    const bool isLast = end == text.size() || (!IsSpace(text[end]) && !isWord(end));
    return after > 0 && after <= longest && isLast;
}

bool MayBreakJapanese(char32_t before, char32_t after)
{
    constexpr std::u32string_view goesOn = U"おごっ"; // お隣, 引っ越し
    constexpr char32_t thing = U'物';                 // 贈り物
    if (!MayBreak(before, after) || EndsPhrase(before))
        return MayBreak(before, after);
    // A line ends where hiragana gives way to something else: in 私は学生 between は and 学.
    return IsHiragana(before) && !IsHiragana(after) && after != thing && goesOn.find(before) == goesOn.npos;
}

bool MayBreakChinese(char32_t before, char32_t after)
{
    // Between two plain characters this refuses; ShapeRun then offers MayBreak as the second
    // choice.
    return MayBreak(before, after) && EndsPhrase(before);
}

bool MayBreakHiragana(char32_t before, char32_t after)
{
    return IsHiragana(before) && IsHiragana(after) && MayBreak(before, after);
}

} // namespace engine
