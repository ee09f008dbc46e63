#pragma once

#include <fmt/core.h>
#include <functional>
#include <string>
#include <string_view>

namespace engine
{

// The log of the whole program. Texts carry numbered places: "Can not load scene '{0}'".
class Log
{
public:
    enum class Level
    {
        Debug,
        Info,
        Warning,
        Error,
    };

    template <class... Args>
    static void Debug(std::string_view text, const Args&... args)
    {
        Write(Level::Debug, text, args...);
    }
    template <class... Args>
    static void Info(std::string_view text, const Args&... args)
    {
        Write(Level::Info, text, args...);
    }
    template <class... Args>
    static void Warning(std::string_view text, const Args&... args)
    {
        Write(Level::Warning, text, args...);
    }
    template <class... Args>
    static void Error(std::string_view text, const Args&... args)
    {
        Write(Level::Error, text, args...);
    }

    // Writes a finished line, braces and all.
    static void Line(Level level, std::string_view line);

    // Lines below this level are neither formatted nor written.
    static void SetLevel(Level level);
    static void SetFile(const std::string& path);

    // Sees every line that is written; the tests judge a run by its warnings.
    static void SetListener(std::function<void(Level, std::string_view)> listener);

private:
    template <class... Args>
    static void Write(Level level, std::string_view text, const Args&... args)
    {
        if (level < s_Level)
            return;
        if constexpr (sizeof...(args) == 0)
            Line(level, text);
        else
            Line(level, fmt::vformat(text, fmt::make_format_args(args...)));
    }

    static inline Level s_Level = Level::Info;
};

} // namespace engine
