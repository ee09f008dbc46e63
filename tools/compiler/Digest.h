#pragma once

#include <string>
#include <string_view>

namespace content
{

// A short name for any bytes, the same for the same bytes only. 32 hexadecimal digits.
std::string Digest(std::string_view bytes);

} // namespace content
