#pragma once

#include <string>

namespace server
{

// 32 random bytes in hex digits.
std::string NewSecret();

// What the database keeps of a secret that is random itself.
std::string HashOf(const std::string& secret);

// What only somebody with the key can say about a text.
std::string SealOf(const std::string& text, const std::string& key);
bool IsSealOf(const std::string& seal, const std::string& text, const std::string& key);

// Both take about a tenth of a second and 64 MB, so that nobody tries many.
std::string HashOfPassword(const std::string& password);
bool IsPassword(const std::string& password, const std::string& hash);

} // namespace server
