/*
 * Passes log lines to a single spdlog logger that writes to stderr and, after SetFile, to a file
 * as well. The logger itself lets every level through, so s_Level alone decides what is written. A
 * listener gets each line that passes, after the logger.
 */
#include "engine/base/Log.h"

#include <memory>

#include <spdlog/sinks/basic_file_sink.h>
#include <spdlog/sinks/stdout_color_sinks.h>
#include <spdlog/spdlog.h>

namespace engine
{
namespace
{

std::function<void(Log::Level, std::string_view)> s_Listener;

spdlog::logger& Logger()
{
    static spdlog::logger logger = [] {
        spdlog::logger made("game", std::make_shared<spdlog::sinks::stderr_color_sink_mt>());
        made.set_level(spdlog::level::trace);
        made.set_pattern("%H:%M:%S.%e %^%L%$ %v");
        return made;
    }();
    return logger;
}

} // namespace

void Log::Line(Level level, std::string_view line)
{
    // Indexed by Level, so the order must match that enumeration.
    constexpr spdlog::level::level_enum levels[] = {spdlog::level::debug, spdlog::level::info, spdlog::level::warn,
                                                    spdlog::level::err};
    if (level < s_Level)
        return;
    Logger().log(levels[static_cast<int>(level)], line);
    if (s_Listener)
        s_Listener(level, line);
}

void Log::SetLevel(Level level)
{
    s_Level = level;
}

void Log::SetFile(const std::string& path)
{
    // The true empties an existing file.
    auto file = std::make_shared<spdlog::sinks::basic_file_sink_mt>(path, true);
    // Set on this sink alone, so the console keeps its shorter pattern.
    file->set_pattern("%Y-%m-%d %H:%M:%S.%e %L %v");
    Logger().sinks().push_back(std::move(file));
    // Lines below a warning may stay in the buffer until a later flush.
    Logger().flush_on(spdlog::level::warn);
}

void Log::SetListener(std::function<void(Level, std::string_view)> listener)
{
    s_Listener = std::move(listener);
}

} // namespace engine
