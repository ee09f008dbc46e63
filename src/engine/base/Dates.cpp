/*
 * Turns seconds since 1970 into calendar fields and texts, and texts back into seconds. Both
 * directions go through UTC (gmtime_r and timegm), so the time zone of the machine has no
 * influence and a formatted time parses back to the same whole second.
 */
#include "engine/base/Dates.h"

#include <cmath>
#include <cstdlib>
#include <ctime>
#include <fmt/format.h>

namespace engine
{
namespace
{

std::tm CalendarOf(double time)
{
    const auto seconds = static_cast<std::time_t>(std::floor(time));
    std::tm fields{};
    gmtime_r(&seconds, &fields);
    return fields;
}

} // namespace

std::string Dates::Format(double time, const char* form)
{
    const std::tm fields = CalendarOf(time);
    char text[64];
    // strftime returns 0 when the result does not fit the buffer, which gives an empty string.
    return {text, std::strftime(text, sizeof text, form, &fields)};
}

std::string Dates::FormatIso(double time)
{
    const double seconds = std::floor(time);
    // Counted from the floor, the fraction is not negative even before 1970: -0.25 is second -1
    // and 0.75.
    const int fraction = static_cast<int>((time - seconds) * 1e7);
    return fmt::format("{}.{:07}Z", Format(seconds, "%Y-%m-%dT%H:%M:%S"), fraction);
}

std::optional<double> Dates::Parse(const std::string& text, const char* form)
{
    std::tm fields{};
    const char* end = strptime(text.c_str(), form, &fields);
    // Text left over after the form counts as a failure too.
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
    std::tm zone{};
    if (*rest && !(rest = strptime(rest, "%z", &zone)))
        return {};
    // "10:00:00+02:00" has an offset of 7200 seconds, which is subtracted to give 08:00 UTC.
    return *rest ? std::nullopt : std::optional(time - static_cast<double>(zone.tm_gmtoff));
}

std::string Dates::Week(double time)
{
    constexpr double Day = 86400;
    const std::tm sunday = CalendarOf(time - CalendarOf(time).tm_wday * Day);
    // Sunday 27 December 2026 has tm_yday 360, so (360 + 6) / 7 + 1 = 53; Sunday 3 January 2027
    // has 2 and gives week 2.
    return fmt::format("{}{:02}", sunday.tm_year + 1900, (sunday.tm_yday + 6) / 7 + 1);
}

} // namespace engine
