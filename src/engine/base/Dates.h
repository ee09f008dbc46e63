#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace engine
{

// Dates as texts in fixed forms that no region changes. Times are seconds since 1970, local or UTC as the caller means.
class Dates
{
public:
    static constexpr const char* Day = "%Y-%m-%d";
    static constexpr const char* PlainDay = "%Y%m%d";
    static constexpr const char* Minute = "%Y-%m-%d %H:%M";
    static constexpr const char* Second = "%Y-%m-%d %H:%M:%S";
    static constexpr const char* Invariant = "%m/%d/%Y %H:%M:%S";

    static std::string Format(double time, const char* form);
    // None when the whole text does not have that form.
    static std::optional<double> Parse(const std::string& text, const char* form);
    // "2027-01-04T08:00:00.5000000Z", for UTC.
    static std::string FormatIso(double time);
    // An ISO 8601 date and time as UTC, with or without fractions and zone; without a zone it is UTC already.
    static std::optional<double> ParseIso(const std::string& text);

    // "202653": the year and the week of the Sunday on which the week began, so no week ends with the year. The first
    // one holds 1 January.
    static std::string Week(double time);
};

} // namespace engine
