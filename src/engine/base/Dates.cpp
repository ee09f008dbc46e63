#include "engine/base/Dates.h"

#include <cmath>
#include <cstdlib>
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

std::optional<double> Dates::ParseIso(const std::string& text)
{
    std::tm fields{};
    const char* rest = strptime(text.c_str(), "%Y-%m-%d", &fields);
    if (!rest || (*rest != 'T' && *rest != ' ') || !(rest = strptime(rest + 1, "%H:%M:%S", &fields)))
        return {};
    double time = static_cast<double>(timegm(&fields));
    if (*rest == '.') {
        char* end = nullptr;
        time += std::strtod(rest, &end);
        rest = end;
    }
    if (*rest == 'Z')
        ++rest;
    else if (*rest == '+' || *rest == '-') {
        std::tm zone{};
        const char* end = strptime(rest + 1, "%H:%M", &zone);
        if (!end)
            return {};
        time += (*rest == '+' ? -60 : 60) * (zone.tm_hour * 60 + zone.tm_min);
        rest = end;
    }
    return *rest ? std::nullopt : std::optional(time);
}

std::string Dates::Week(double time)
{
    const std::tm now = Fields(time);
    const int weekdayOfFirst = ((now.tm_wday - now.tm_yday) % 7 + 7) % 7;
    return fmt::format("{}{:02}", now.tm_year + 1900, (now.tm_yday + weekdayOfFirst) / 7 + 1);
}

} // namespace engine
