/*
 * Compiles an expression once through the POSIX regex functions, throwing if that fails, and then
 * uses it to search or mark text.
 */
#include "engine/base/Regex.h"

#include <stdexcept>

namespace engine
{

Regex::Regex(const char* expression, bool anyCase)
{
    if (regcomp(&m_Expression, expression, REG_EXTENDED | (anyCase ? REG_ICASE : 0)) != 0)
        throw std::logic_error(std::string("no regular expression: ") + expression);
}

bool Regex::IsIn(const std::string& text) const
{
    return regexec(&m_Expression, text.c_str(), 0, nullptr, 0) == 0;
}

std::string Regex::Wrap(const std::string& text, const std::string& before, const std::string& after) const
{
    std::string result;
    const char* rest = text.c_str();
    // Each search starts where the last match ended; an empty match at the start of the rest would
    // not advance, so it ends the loop. "l" in "hello" between [ and ] gives "he[l][l]o".
    for (regmatch_t match; regexec(&m_Expression, rest, 1, &match, 0) == 0 && match.rm_eo > 0; rest += match.rm_eo)
        result += std::string(rest, match.rm_so) + before + std::string(rest + match.rm_so, rest + match.rm_eo) + after;
    return result + rest;
}

} // namespace engine
