/*
 * Decodes UTF-8 one character at a time, so that a caller can step through a text by the returned
 * length, and tells which code points are white space.
 */
#pragma once

#include <string>
#include <string_view>

namespace engine
{

// The character at a byte, and its length. Broken bytes read as U+FFFD, one at a time.
struct Utf8Char
{
    char32_t code;
    size_t length;
};

// Reads the first byte unchecked, so `at` must be below text.size().
inline Utf8Char ReadUtf8(std::string_view text, size_t at)
{
    const auto byte = [&](size_t i) { return static_cast<unsigned char>(text[at + i]); };
    const unsigned char first = byte(0);
    if (first < 0x80)
        return {first, 1};
    const size_t length = first >= 0xf0 && first < 0xf5 ? 4 : first >= 0xe0 ? 3 : first >= 0xc2 ? 2 : 0;
    if (length == 0 || first >= 0xf5 || at + length > text.size())
        return {0xfffd, 1};
    // For e2 82 ac the mask is 0x0f, which leaves 2; the next bytes make it 0x82 and then 0x20ac.
    char32_t code = first & (0x7f >> length);
    for (size_t i = 1; i < length; ++i) {
        if ((byte(i) & 0xc0) != 0x80)
            return {0xfffd, 1};
        code = code << 6 | (byte(i) & 0x3f);
    }
    // Rejects characters written longer than needed: e0 80 80 gives 0, below 0x800.
    constexpr char32_t least[] = {0, 0, 0x80, 0x800, 0x10000};
    if (code < least[length] || code > 0x10ffff || (code >= 0xd800 && code < 0xe000))
        return {0xfffd, 1};
    return {code, length};
}

inline bool IsSpace(char32_t c)
{
    return (c >= 9 && c <= 13) || c == ' ' || c == 0x85 || c == 0xa0 || c == 0x1680 || (c >= 0x2000 && c <= 0x200a) ||
           c == 0x2028 || c == 0x2029 || c == 0x202f || c == 0x205f || c == 0x3000;
}

} // namespace engine
