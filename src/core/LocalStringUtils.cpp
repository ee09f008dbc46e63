/*
 * Prepares translated texts for widgets: looks them up, strips markup, and puts numbers in.
 * UpdateLocalization runs a whole object tree through TrimSpacesAndHtmlTags and
 * UpdateTextWithReplacement, which keeps a key made of figures instead of its translation. The
 * rest are string helpers that callers can use alone; apart from the two that ask
 * GameEntry::Localization, they depend on their arguments only.
 */
#include "core/LocalStringUtils.h"

#include "core/GameEntry.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Pattern.h"
#include "engine/text/Utf8.h"
#include "engine/ui/Text.h"

namespace Corvane
{
namespace
{

bool IsDigit(char c)
{
    return c >= '0' && c <= '9';
}

std::string_view Trim(std::string_view text)
{
    // Starts with begin behind end, so a text of nothing but white space, or an empty one, gives
    // an empty result.
    size_t begin = text.size(), end = 0;
    for (size_t at = 0; at < text.size();) {
        const engine::Utf8Char next = engine::ReadUtf8(text, at);
        if (!engine::IsSpace(next.code)) {
            begin = std::min(begin, at);
            end = at + next.length;
        }
        at += next.length;
    }
    return begin < end ? text.substr(begin, end - begin) : std::string_view();
}

// Whether a text is made of numbers, numbers behind an "x", fractions, ">" and white space, in any order and number and
// with nothing between them. Two digits can belong to two numbers, so a second digit makes a new beginning possible.
bool HasOnlyFigures(std::string_view text)
{
    char lead = 0; // the sign before the digits that belongs to them: x . /
    size_t digits = 0;
    for (size_t at = 0; at < text.size();) {
        const engine::Utf8Char next = engine::ReadUtf8(text, at);
        const char c = next.code < 0x80 ? text[at] : 0;
        at += next.length;
        if (IsDigit(c)) {
            ++digits;
            continue;
        }
        // A sign must be followed by digits, so "x>" is refused.
        if (lead && digits == 0)
            return false;
        // After a sign, one digit belongs to that sign's number, and only a second can start
        // another. "1/2/3" fails at its second slash, while "1/23/4" passes as 1/2 and 3/4.
        const bool beginsAnew = lead == 0 || digits > 1;
        // A number behind an "x" may have decimals even after a single digit, as in "x1.5"; a
        // slash has no such exception.
        if (c == '.' && digits > 0 && (beginsAnew || lead == 'x'))
            lead = '.';
        else if (c == '/' && digits > 0 && beginsAnew)
            lead = '/';
        else if (c == 'x')
            lead = 'x';
        else if (c == '>' || engine::IsSpace(next.code))
            lead = 0;
        else
            return false;
        digits = 0;
    }
    // The text can't end on a sign: "3/" fails, while ">" and the empty text pass.
    return !lead || digits > 0;
}

} // namespace

void LocalStringUtils::UpdateLocalization(const engine::SceneObject& object)
{
    object.ForEachBelow<engine::Text>([](engine::Text& text) {
        if (!text.IsLocalized())
            return;
        const std::string translation = GameEntry::Localization->GetString(text.Key());
        // The key doubles as the source text, so a key such as "3/10" is shown as it is, whatever
        // the lookup gave.
        text.SetPattern(UpdateTextWithReplacement(text.Key(), TrimSpacesAndHtmlTags(translation)));
    });
}

std::string LocalStringUtils::TrimSpacesAndHtmlTags(std::string_view text)
{
    text = Trim(text);
    std::string plain;
    size_t done = 0;
    for (size_t at = text.find('<'); at != text.npos; at = text.find('<', at)) {
        const size_t end = text.find('>', at + 1);
        if (end == text.npos)
            break;
        if (end == at + 1) { // "<>" is no tag
            ++at;
            continue;
        }
        // Copies what stands between the last tag and this one. In "a<b>c" that is "a"; the search
        // goes on at "c", which the return appends.
        plain.append(text, done, at - done);
        done = at = end + 1;
    }
    return plain.append(text, done);
}

std::string LocalStringUtils::UpdateTextWithReplacement(std::string_view source, std::string_view replacement)
{
    return std::string(HasOnlyFigures(source) ? source : replacement);
}

std::string LocalStringUtils::FormatSkillLevelLine(int level)
{
    static constexpr const char* key = "Level {1}";
    const std::string line = TrimSpacesAndHtmlTags(GameEntry::Localization->GetString(key));
    // An empty translation falls back to the key, whose placeholder is filled in the same way.
    return ReplaceContent4BracketedOrNum(line.empty() ? key : line, std::to_string(level));
}

std::string LocalStringUtils::ReplaceContent4BracketedOrNum(std::string_view source, std::string_view replacement)
{
    return engine::FillPattern(source, replacement);
}

std::string LocalStringUtils::ReplaceNumberWithAnother(std::string_view source, int number)
{
    const std::string digits = std::to_string(number);
    std::string replaced;
    for (size_t at = 0; at < source.size(); ++at) {
        // The first digit of a run writes the new number and the others vanish. With 7, "12 of 5"
        // becomes "7 of 7", and "1.5" becomes "7.7", as the point parts two runs.
        if (!IsDigit(source[at]))
            replaced += source[at];
        else if (at == 0 || !IsDigit(source[at - 1]))
            replaced += digits;
    }
    return replaced;
}

std::string LocalStringUtils::RemoveNoKeyPrefix(std::string_view text)
{
    static constexpr std::string_view mark = "<NoKey>";
    const size_t at = text.find(mark);
    // Whatever stands before the mark goes with it; a text without the mark comes back whole.
    return std::string(at == text.npos ? text : text.substr(at + mark.size()));
}

} // namespace Corvane
