/*
 * Turns any bytes into a fixed-length hexadecimal name by hashing them one by one.
 */
#include "compiler/Digest.h"

#include <fmt/format.h>

namespace content
{

std::string Digest(std::string_view bytes)
{
    // FNV-1a with 128 bits.
    __extension__ using Wide = unsigned __int128;
    constexpr Wide Prime = (Wide(1) << 88) + 0x13b;
    Wide hash = (Wide(0x6c62272e07bb0142) << 64) + 0x62b821756295c58d;
    // Unsigned, or bytes above 127 could change the upper bits too.
    for (const char byte : bytes)
        hash = (hash ^ static_cast<unsigned char>(byte)) * Prime;
    return fmt::format("{:016x}{:016x}", static_cast<uint64_t>(hash >> 64), static_cast<uint64_t>(hash));
}

} // namespace content
