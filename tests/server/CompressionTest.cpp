/*
 * Tries the packing of texts, which compresses with Brotli and writes the result as Base64, in
 * both directions and with broken input. The functions for strings turn a failure into an empty
 * result and a call of OnFailure, while the one for bytes throws.
 */
#include "compression/StringCompressionHelper.h"

#include <gtest/gtest.h>

using Corvane::StringCompressionHelper;

TEST(Compression, TextsComeBack)
{
    std::string lines;
    for (int i = 0; i < 20'000; ++i)
        lines += "line " + std::to_string(i * i) + "\r\n";
    // The single zero byte needs its length, since a plain literal would end before it.
    for (const std::string& text : {std::string("a"), std::string("ab"), std::string("abc"),
                                    std::string("战斗 🐸\n\"x\""), std::string("\0", 1), lines})
    {
        const std::string packed = StringCompressionHelper::CompressStringFast(text);
        EXPECT_EQ(packed.find_first_not_of("ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/="),
                  std::string::npos);
        EXPECT_EQ(StringCompressionHelper::DecompressStringFast(packed), text);

        // Packs the two steps by hand with another setting, which the reader does not have to
        // know.
        const std::string quick = StringCompressionHelper::BrotliCompressBytes(text, 2);
        EXPECT_EQ(StringCompressionHelper::DecompressStringFast(StringCompressionHelper::ToBase64(quick)), text);
    }
    // Made by another encoder.
    EXPECT_EQ(StringCompressionHelper::DecompressStringFast("0AAQSGVsbG8g5LiW55WMISED"), "Hello 世界!!");
    EXPECT_EQ(StringCompressionHelper::CompressStringFast(""), "");
    // An empty result alone therefore does not tell an empty text from a failure; OnFailure does.
    EXPECT_EQ(StringCompressionHelper::DecompressStringFast(""), "");
}

TEST(Compression, FailuresAreEmptyAndReported)
{
    std::vector<std::string> lines;
    StringCompressionHelper::OnFailure = [&lines](const std::string& line) { lines.push_back(line); };
    const std::string packed = StringCompressionHelper::CompressStringFast("a text that is whole");
    // Cut after eight bytes and encoded again, so the Base64 is correct and only the compressed
    // data is incomplete.
    const std::string half =
        StringCompressionHelper::ToBase64(StringCompressionHelper::FromBase64(packed).substr(0, 8));
    for (const std::string& broken :
         {std::string("ab*d"), std::string("abc"), std::string("===="), std::string("/////w=="), half})
        EXPECT_EQ(StringCompressionHelper::DecompressStringFast(broken), "") << broken;
    // The callback is shared by the whole program and refers to a local vector, so it must be
    // removed before the test ends.
    StringCompressionHelper::OnFailure = nullptr;
    // One line for each of the five broken texts, and none for the successful compression before
    // them.
    ASSERT_EQ(lines.size(), 5u);
    EXPECT_EQ(lines[0].find("快速解压缩失败: "), 0u);

    // Unpacks to fifty times the limit.
    const std::string bomb = StringCompressionHelper::BrotliCompressBytes(std::string(50'000'000, 'a'), 5);
    EXPECT_THROW(StringCompressionHelper::BrotliDecompressBytes(bomb, 1'000'000), std::runtime_error);

    // One byte that UTF-8 never uses, and two that begin a character of three: each of the three
    // bytes is replaced by its own U+FFFD.
    const std::string odd = StringCompressionHelper::BrotliCompressBytes("a\xFF\xE4\xB8z");
    EXPECT_EQ(StringCompressionHelper::DecompressStringFast(StringCompressionHelper::ToBase64(odd)),
              "a\uFFFD\uFFFD\uFFFDz");
}
