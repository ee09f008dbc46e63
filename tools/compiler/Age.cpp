/*
 * Reads an age from the first number after the last slash of a name.
 */
#include "compiler/Age.h"

#include <algorithm>
#include <charconv>

namespace content
{

int AgeOf(std::string_view name)
{
    constexpr int LastAge = 10;
    name.remove_prefix(name.rfind('/') + 1); // none: npos + 1 is 0
    // Without a digit the name becomes empty and number stays 0.
    name.remove_prefix(std::min(name.find_first_of("0123456789"), name.size()));
    int number = 0;
    std::from_chars(name.data(), name.data() + name.size(), number);
    const int age = number / 100 % 100;
    return age <= LastAge ? age : 0;
}

} // namespace content
