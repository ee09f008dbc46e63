#pragma once

#include <algorithm>
#include <cctype>
#include <string_view>

namespace Corvane
{

// Whether two names of the tables are the same, capitals aside.
inline bool IsSameWord(std::string_view a, std::string_view b)
{
    const auto lower = [](unsigned char c) { return std::tolower(c); };
    return std::ranges::equal(a, b, {}, lower, lower);
}

} // namespace Corvane
