#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <utility>

namespace engine
{

// The options of a program, each with its value. Whatever else stands there throws std::invalid_argument, with a reason
// for whoever typed it.
struct CommandLine
{
    using Options = std::map<std::string, std::function<void(const std::string& value)>>;

    static void Read(const char* const* words, const char* const* end, const Options& options);

    static double Number(const std::string& value);
    static uint64_t Whole(const std::string& value);
    static std::pair<int, int> Size(const std::string& value); // "540x1200"
};

} // namespace engine
