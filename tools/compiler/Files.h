#pragma once

#include <filesystem>
#include <string>
#include <string_view>

namespace content
{

// Throws std::runtime_error when the file can not be read.
std::string ReadFile(const std::filesystem::path& file);

// Makes the folders above it. Others see the old file or the new one, never a part.
void WriteFile(const std::filesystem::path& file, std::string_view bytes);

// For messages: the line of this place in a text, from 1.
int LineAt(std::string_view text, size_t place);

} // namespace content
