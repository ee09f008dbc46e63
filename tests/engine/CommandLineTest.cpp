/*
 * Checks that CommandLine hands each value to the reader of its option and refuses the rest with a
 * message that quotes the offending word.
 */
#include "engine/base/CommandLine.h"

#include <gtest/gtest.h>
#include <stdexcept>
#include <vector>

namespace engine
{
namespace
{

TEST(CommandLine, RefusesWhatItDoesNotUnderstand)
{
    uint64_t seed = 0;
    std::pair<int, int> size;
    // Gives the message of the refusal, or an empty text when all words were taken, so both
    // outcomes can be compared in one line.
    const auto read = [&](const std::vector<const char*>& words) -> std::string {
        try {
            CommandLine::Read(words.data(), words.data() + words.size(),
                              {{"--seed", [&](const std::string& value) { seed = CommandLine::Whole(value); }},
                               {"--size", [&](const std::string& value) { size = CommandLine::Size(value); }}});
            return "";
        } catch (const std::invalid_argument& error) {
            return error.what();
        }
    };
    EXPECT_EQ(read({"--seed", "5", "--size", "540x1200"}), "");
    EXPECT_EQ(seed, 5);
    EXPECT_EQ(size, std::pair(540, 1200));
    EXPECT_EQ(read({"--sedd", "5"}), "there is no option '--sedd'");
    EXPECT_EQ(read({"--seed"}), "--seed needs a value");
    // Digits at the start aren't enough: the whole word has to be a number.
    EXPECT_EQ(read({"--seed", "5x"}), "'5x' is no whole number");
    // One part missing, either side of the x empty, something left over at the end, and a negative
    // width.
    for (const char* wrong : {"540", "x1200", "540x", "540x1200x", "-540x1200"})
        EXPECT_EQ(read({"--size", wrong}), "'" + std::string(wrong) + "' is no size like 540x1200");
}

} // namespace
} // namespace engine
