#pragma once

#include <string>
#include <string_view>

namespace engine
{

// Puts a value into a translated text: for every placeholder in braces ("{0}", "{1}"), or else for every number, so
// that a text may also carry a sample ("Attack 100").
std::string FillPattern(std::string_view pattern, std::string_view value);

} // namespace engine
