/*
 * Copies a pattern piece by piece and puts the value in the place of each span that the chosen
 * search finds; the search goes on in the pattern behind that span, so digits in the value are not
 * searched.
 */
#include "engine/text/Pattern.h"

#include <utility>

namespace engine
{
namespace
{

using Span = std::pair<size_t, size_t>; // begin and end; empty when there is none

Span NextPlaceholder(std::string_view text, size_t from)
{
    const size_t end = text.find('}', text.find('{', from));
    if (end == text.npos)
        return {};
    // Of "{ {0}" only the inner pair counts.
    return {text.rfind('{', end), end + 1};
}

bool IsDigit(std::string_view text, size_t at)
{
    return at < text.size() && text[at] >= '0' && text[at] <= '9';
}

Span NextNumber(std::string_view text, size_t from)
{
    const size_t begin = text.find_first_of("0123456789", from);
    if (begin == text.npos)
        return {};
    size_t end = begin;
    while (IsDigit(text, end))
        ++end;
    // The point of "1.5" belongs to the number, a full stop behind "100." does not.
    if (end < text.size() && text[end] == '.' && IsDigit(text, end + 1))
        for (++end; IsDigit(text, end);)
            ++end;
    return {begin, end};
}

} // namespace

std::string FillPattern(std::string_view pattern, std::string_view value)
{
    // One placeholder anywhere settles the search for the whole pattern: "{0} of 10" filled with 7
    // gives "7 of 10".
    const auto next = NextPlaceholder(pattern, 0).second > 0 ? NextPlaceholder : NextNumber;
    std::string filled;
    size_t done = 0;
    for (Span found = next(pattern, 0); found.second > 0; found = next(pattern, done)) {
        filled.append(pattern, done, found.first - done).append(value);
        done = found.second;
    }
    return filled.append(pattern, done);
}

} // namespace engine
