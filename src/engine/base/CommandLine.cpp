/*
 * Reads program arguments as pairs of name and value. Read looks up each name in the caller's map
 * and hands the following word to the function found there, which can use Number, Whole or Size to
 * convert it. Failures here leave as std::invalid_argument with a text that quotes the offending
 * word.
 */
#include "engine/base/CommandLine.h"

#include <charconv>
#include <stdexcept>

namespace engine
{
namespace
{

// The whole text has to be consumed: "12x" stops at the x and throws, as do an empty text and a
// number out of range of T.
template <class T>
T Read(std::string_view text, const std::string& value, const char* wanted)
{
    T number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size())
        throw std::invalid_argument("'" + value + "' is no " + wanted);
    return number;
}

} // namespace

void CommandLine::Read(const char* const* words, const char* const* end, const Options& options)
{
    // Options act as they are met, so those before a faulty one have already been applied when it
    // throws.
    while (words != end) {
        const std::string name = *words++;
        const auto option = options.find(name);
        if (option == options.end())
            throw std::invalid_argument("there is no option '" + name + "'");
        if (words == end)
            throw std::invalid_argument(name + " needs a value");
        option->second(*words++);
    }
}

double CommandLine::Number(const std::string& value)
{
    return engine::Read<double>(value, value, "number");
}

uint64_t CommandLine::Whole(const std::string& value)
{
    return engine::Read<uint64_t>(value, value, "whole number");
}

std::pair<int, int> CommandLine::Size(const std::string& value)
{
    constexpr const char* wanted = "size like 540x1200";
    const size_t cross = value.find('x');
    const std::string_view text = value;
    const int width = engine::Read<int>(text.substr(0, cross), value, wanted);
    // "540x1200" splits at 3 into "540" and "1200"; without an x the height is read from an empty
    // text, which throws.
    const int height = engine::Read<int>(cross == text.npos ? "" : text.substr(cross + 1), value, wanted);
    if (width <= 0 || height <= 0)
        throw std::invalid_argument("'" + value + "' is no " + wanted);
    return {width, height};
}

} // namespace engine
