#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace Corvane
{

// How numbers look to the player, and how those too wide for the settings store are kept in it.
class NumberUtility
{
public:
    // "9.99k", "12.3k", "1.23m", "25aa". With `showFull` large numbers keep the two decimals of small ones.
    static std::string FormatForUI(double number, bool showFull);
    static std::string FormatNumber(int64_t number);
    static std::string FormatGameNumber(double number);

    // With three digits, or at most two decimals below 1.
    static std::string SimplifyAndRoundNumber(double number);
    static std::string SimplifyAndRoundNumber(float number);
    static std::string SimplifyAndRoundNumber(int64_t number);

    // A unit's template number holds its chapter and position: 10203 is 2 and 3.
    static bool TryParseNumberParts(int input, int& first, int& second);

    // The steps of the experience bar.
    static float GetExpRangeValue(float value);

    static void SetDouble(std::string_view key, double value);
    static double GetDouble(std::string_view key, double otherwise);
    static void SetLong(std::string_view key, int64_t value);
    static int64_t GetLong(std::string_view key, int64_t otherwise);

    static std::string FormatCached(int64_t number);
    static std::string FormatValue(float value);
    static std::string FormatLargeNumberWithSuffix(double number, int decimals);
};

} // namespace Corvane
