#include "engine/base/Dates.h"

#include <cmath>
#include <ctime>

#include <fmt/format.h>

namespace engine
{
namespace
{

std::tm Fields(double time)
{
    const auto seconds = static_cast<std::time_t>(std::floor(time));
    std::tm fields{};
    gmtime_r(&seconds, &fields);
    return fields;
}

} // namespace

std::string Dates::Format(double time, const char* form)
{
    const std::tm fields = Fields(time);
    char text[64];
    return {text, std::strftime(text, sizeof text, form, &fields)};
}

std::optional<double> Dates::Parse(const std::string& text, const char* form)
{
    std::tm fields{};
    const char* end = strptime(text.c_str(), form, &fields);
    if (!end || *end || text.empty())
        return {};
    return static_cast<double>(timegm(&fields));
}

std::string Dates::Week(double time)
{
    const std::tm now = Fields(time);
    const int weekdayOfFirst = ((now.tm_wday - now.tm_yday) % 7 + 7) % 7;
    return fmt::format("{}{:02}", now.tm_year + 1900, (now.tm_yday + weekdayOfFirst) / 7 + 1);
}

} // namespace engine
