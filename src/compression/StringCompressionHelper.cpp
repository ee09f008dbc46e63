/*
 * Packs text for storage or sending and unpacks it again. Compression runs Brotli and then Base64;
 * decompression goes the other way and ends by replacing bytes that aren't valid UTF-8. The two
 * string methods wrap these layers in Try, which turns their exceptions into an empty answer and a
 * line for OnFailure, while direct callers of the layers get the exceptions themselves.
 */
#include "compression/StringCompressionHelper.h"

#include <algorithm>
#include <array>
#include <brotli/decode.h>
#include <brotli/encode.h>
#include <memory>
#include <stdexcept>
#include <string_view>

namespace Corvane
{
namespace
{

// Brotli takes this as a power of two: repeats are found up to about 4 MB back.
constexpr int Window = 22;
constexpr std::string_view Letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

// The way back from a letter to its six bits: 'A' gives 0, 'a' 26 and '/' 63. Anything else, '='
// included, gives -1, which is why the type must be signed.
constexpr std::array<signed char, 256> Values = [] {
    std::array<signed char, 256> values{};
    values.fill(-1);
    for (size_t i = 0; i < Letters.size(); ++i)
        values[static_cast<unsigned char>(Letters[i])] = static_cast<signed char>(i);
    return values;
}();

// How many bytes the character at this place takes; 0 when there is no sound one.
size_t CharacterLength(std::string_view text)
{
    // Past the end this reads 0, which is no continuation byte, so a character cut off by the end
    // of the text fails in the loop below.
    const auto byte = [text](size_t i) { return i < text.size() ? static_cast<unsigned char>(text[i]) : 0u; };
    const unsigned first = byte(0);
    // Bytes from 0x80 to 0xC1 and above 0xF4 also land on 4 here; the next check turns them away.
    const size_t length = first < 0x80 ? 1 : first >= 0xC2 && first < 0xE0 ? 2 : first >= 0xE0 && first < 0xF0 ? 3 : 4;
    if (first >= 0x80 && (first < 0xC2 || first > 0xF4))
        return 0;
    for (size_t i = 1; i < length; ++i)
        if ((byte(i) & 0xC0) != 0x80)
            return 0;
    // Overlong forms spell a character in more bytes than it needs, such as E0 80 80 for zero.
    const bool overlong = (first == 0xE0 && byte(1) < 0xA0) || (first == 0xF0 && byte(1) < 0x90);
    // ED A0 begins the surrogates from U+D800 on, and F4 90 lies above U+10FFFF, the last code
    // point.
    const bool surrogate = first == 0xED && byte(1) >= 0xA0, beyond = first == 0xF4 && byte(1) >= 0x90;
    return overlong || surrogate || beyond ? 0 : length;
}

std::string SoundUtf8(const std::string& bytes)
{
    std::string text;
    text.reserve(bytes.size());
    for (size_t at = 0; at < bytes.size();) {
        const size_t length = CharacterLength(std::string_view(bytes).substr(at));
        if (length == 0)
            text += "\uFFFD";
        else
            text.append(bytes, at, length);
        // Only one byte is skipped after a bad one, so a sound character right behind it survives:
        // E2 41 becomes the replacement mark and "A".
        at += length == 0 ? 1 : length;
    }
    return text;
}

template <class Step>
std::string Try(const char* failure, const Step& step)
{
    try {
        return step();
    } catch (const std::exception& error) {
        // The empty answer looks the same as that for an empty text; only this call tells a caller
        // of a failure.
        if (StringCompressionHelper::OnFailure)
            StringCompressionHelper::OnFailure(failure + std::string(error.what()));
        return "";
    }
}

} // namespace

std::string StringCompressionHelper::CompressStringFast(const std::string& text)
{
    if (text.empty())
        return "";
    return Try("快速压缩失败: ", [&] { return ToBase64(BrotliCompressBytes(text)); });
}

std::string StringCompressionHelper::DecompressStringFast(const std::string& text)
{
    if (text.empty())
        return "";
    return Try("快速解压缩失败: ", [&] { return SoundUtf8(BrotliDecompressBytes(FromBase64(text))); });
}

std::string StringCompressionHelper::BrotliCompressBytes(const std::string& bytes, int quality)
{
    // Goes in as the room available and comes back as the bytes written. A bound of 0 means that
    // the size doesn't fit a size_t.
    size_t length = BrotliEncoderMaxCompressedSize(bytes.size());
    std::string compressed(length, '\0');
    if (length == 0 || !BrotliEncoderCompress(quality, Window, BROTLI_MODE_GENERIC, bytes.size(),
                                              reinterpret_cast<const uint8_t*>(bytes.data()), &length,
                                              reinterpret_cast<uint8_t*>(compressed.data())))
        throw std::runtime_error("the text can't be compressed");
    compressed.resize(length);
    return compressed;
}

std::string StringCompressionHelper::BrotliDecompressBytes(const std::string& bytes, size_t limit)
{
    // Owned by the pointer, so the decoder is freed on the throwing paths too.
    const std::unique_ptr<BrotliDecoderState, decltype(&BrotliDecoderDestroyInstance)> decoder(
        BrotliDecoderCreateInstance(nullptr, nullptr, nullptr), BrotliDecoderDestroyInstance);
    size_t left = bytes.size();
    const uint8_t* next = reinterpret_cast<const uint8_t*>(bytes.data());
    std::string text;
    for (;;) {
        size_t none = 0;
        // With no room offered for output, the decoder holds it back and asks for more;
        // BrotliDecoderTakeOutput then fetches it piece by piece. The whole input is there from
        // the first call, so a wish for more input means a stream cut short and counts as a
        // failure.
        const BrotliDecoderResult result =
            BrotliDecoderDecompressStream(decoder.get(), &left, &next, &none, nullptr, nullptr);
        if (result != BROTLI_DECODER_RESULT_SUCCESS && result != BROTLI_DECODER_RESULT_NEEDS_MORE_OUTPUT)
            throw std::runtime_error("this is no whole Brotli stream");
        if (result == BROTLI_DECODER_RESULT_SUCCESS)
            return text;
        size_t length = 0;
        const uint8_t* piece = BrotliDecoderTakeOutput(decoder.get(), &length);
        // Subtracting can't wrap, as the text never outgrows the limit, while adding the two sizes
        // could overflow.
        if (length > limit - text.size())
            throw std::runtime_error("the text is too long");
        text.append(reinterpret_cast<const char*>(piece), length);
    }
}

std::string StringCompressionHelper::ToBase64(const std::string& bytes)
{
    std::string text;
    text.reserve((bytes.size() + 2) / 3 * 4);
    for (size_t at = 0; at < bytes.size(); at += 3) {
        unsigned group = 0;
        for (size_t i = at; i < at + 3; ++i)
            group = group << 8 | (i < bytes.size() ? static_cast<unsigned char>(bytes[i]) : 0u);
        // So many bytes fill one letter more than their number, and '=' takes the remaining
        // places. The single byte 0x41 makes the group 0x410000 and so "QQ==".
        const size_t count = std::min<size_t>(bytes.size() - at, 3);
        for (size_t i = 0; i < 4; ++i)
            text += i <= count ? Letters[group >> (18 - 6 * i) & 63] : '=';
    }
    return text;
}

std::string StringCompressionHelper::FromBase64(const std::string& text)
{
    if (text.size() % 4 != 0)
        throw std::runtime_error("this is no Base64");
    const size_t padding = text.ends_with("==") ? 2 : text.ends_with("=") ? 1 : 0;
    std::string bytes;
    bytes.reserve(text.size() / 4 * 3);
    for (size_t at = 0; at < text.size(); at += 4) {
        unsigned group = 0;
        for (size_t i = at; i < at + 4; ++i) {
            // Padding counts as zero bits only in the last one or two places; an '=' anywhere
            // earlier finds -1 and throws.
            const int value = i < text.size() - padding ? Values[static_cast<unsigned char>(text[i])] : 0;
            if (value < 0)
                throw std::runtime_error("this is no Base64");
            group = group << 6 | static_cast<unsigned>(value);
        }
        bytes += {static_cast<char>(group >> 16), static_cast<char>(group >> 8), static_cast<char>(group)};
    }
    // Drops the zero bytes that the padding produced: "QQ==" yields three bytes, of which one
    // stays.
    bytes.resize(bytes.size() - padding);
    return bytes;
}

} // namespace Corvane
