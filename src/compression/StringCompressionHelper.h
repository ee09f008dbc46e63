#pragma once

#include <cstddef>
#include <functional>
#include <limits>
#include <string>

namespace Corvane
{

// Turns a text into a compact printable one and back: UTF-8, one Brotli stream, Base64. Cloud copies hold such texts,
// and the game and its server talk in them.
class StringCompressionHelper
{
public:
    static constexpr int Densest = 11;
    static constexpr size_t Unlimited = std::numeric_limits<size_t>::max();

    // Both answer "" to "", and to a failure too, which goes to OnFailure.
    static std::string CompressStringFast(const std::string& text);
    static std::string DecompressStringFast(const std::string& text);

    // The layers below throw std::runtime_error, also when the result would be longer than the limit.
    static std::string BrotliCompressBytes(const std::string& bytes, int quality = Densest);
    static std::string BrotliDecompressBytes(const std::string& bytes, size_t limit = Unlimited);
    static std::string ToBase64(const std::string& bytes);
    static std::string FromBase64(const std::string& text);

    // Gets the line for the log. The game sets it to its error log at the start.
    static inline std::function<void(const std::string& line)> OnFailure;
};

} // namespace Corvane
