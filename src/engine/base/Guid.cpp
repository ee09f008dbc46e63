/*
 * Builds a random UUID from four 32-bit words, overwriting the bits that state its version and
 * variant.
 */
#include "engine/base/Guid.h"

#include <array>
#include <random>

#include <fmt/format.h>

namespace engine
{

std::string NewGuid()
{
    std::random_device device; // the system's own source
    std::array<unsigned, 4> words;
    for (unsigned& word : words)
        word = device();
    words[1] = (words[1] & 0xffff0fff) | 0x4000; // version 4: random
    // The top two bits become 10, so the fourth group starts with 8, 9, a or b.
    words[2] = (words[2] & 0x3fffffff) | 0x80000000;
    return fmt::format("{:08x}-{:04x}-{:04x}-{:04x}-{:04x}{:08x}", words[0], words[1] >> 16, words[1] & 0xffff,
                       words[2] >> 16, words[2] & 0xffff, words[3]);
}

} // namespace engine
