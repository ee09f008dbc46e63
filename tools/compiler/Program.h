#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace content
{

// Runs a program, found on the PATH, and returns what it prints. Throws std::runtime_error with its own complaint when
// it fails, and with a hint when it is not installed. May be called from several threads.
std::string RunProgram(const std::vector<std::string>& arguments, std::string_view input = {});

} // namespace content
