/*
 * Turns numbers into short texts for the screen, and stores and reads them as settings. The
 * formatters divide by 1000 until a suffix fits, and most of them leave the decimals to Fixed,
 * which rounds on the decimal digits rather than on the binary value. They differ in their suffix
 * lists, in the number of decimals, and in whether small numbers are cut or rounded. The setters
 * and getters go through GameEntry::Setting, so that must be bound first.
 */
#include "core/NumberUtility.h"

#include "core/GameEntry.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <unordered_map>
#include <vector>

namespace Corvane
{
namespace
{

// The value with so many decimals. It is rounded as a player would do it on paper: half away from zero, from its first
// 15 digits, so that 12.35 gives 12.4 although the nearest binary number lies below it.
std::string Fixed(double value, int decimals)
{
    constexpr int Digits = 15;
    char text[32];
    const auto end =
        std::to_chars(text, std::end(text), std::abs(value), std::chars_format::scientific, Digits - 1).ptr;
    // Infinity and NaN have no digits to round and go out as the words to_chars wrote.
    if (!std::isfinite(value))
        return {text, end};

    // For 12.35 with one decimal the digits are "01235" and more zeros, with the point at 3. Four
    // digits are kept, the next is 5, so "0123" becomes "0124" and the result is 12.4.
    std::string digits{'0', text[0]};
    digits.append(text + 2, Digits - 1);
    int point = 2; // place of the decimal point in the digits, which have a leading zero to carry into
    // The exponent stands behind the 'e'. from_chars reads a minus but no plus, so a plus is
    // stepped over.
    std::from_chars(text + Digits + 2 + (text[Digits + 2] == '+'), end, point);
    point += 2;
    // Small values need zeros in front to have a digit before the point: 0.004 has its point at
    // -1, gets two more zeros and reads 0 and 004.
    if (point < 1) {
        digits.insert(0, static_cast<size_t>(1 - point), '0');
        point = 1;
    }

    const size_t kept = static_cast<size_t>(point + decimals);
    const bool roundUp = kept < digits.size() && digits[kept] >= '5';
    digits.resize(kept, '0');
    if (roundUp) {
        size_t last = kept - 1;
        // The carry turns nines into zeros and stops at the leading zero at the latest: 9.99 with
        // one decimal goes from "099" to "100", which is 10.0.
        for (; digits[last] == '9'; --last)
            digits[last] = '0';
        ++digits[last];
    }
    // Drops leading zeros, but leaves one digit before the point.
    const size_t first = std::min(digits.find_first_not_of('0'), static_cast<size_t>(point - 1));
    // A value that rounds to nothing loses its minus: -0.04 with one decimal is "0.0".
    const bool negative = value < 0 && digits.find_first_not_of('0') != digits.npos;
    std::string result = (negative ? "-" : "") + digits.substr(first, static_cast<size_t>(point) - first);
    if (decimals > 0)
        result += "." + digits.substr(static_cast<size_t>(point));
    return result;
}

std::string WithoutTrailingZeros(std::string text)
{
    // Without a point the zeros at the end belong to the number, and 100 must not become 1.
    if (text.find('.') == text.npos)
        return text;
    text.erase(text.find_last_not_of('0') + 1);
    if (text.back() == '.')
        text.pop_back();
    return text;
}

std::string AtMost(double value, int decimals)
{
    return WithoutTrailingZeros(Fixed(value, decimals));
}

void AddPairs(std::vector<std::string>& list, const std::string& first, char last)
{
    for (char second = 'a'; second <= last; ++second)
        list.push_back(first + second);
}

// One for each power of 1000, from the first on.
const std::vector<std::string>& GameSuffixes()
{
    static const std::vector<std::string> s_Suffixes = [] {
        std::vector<std::string> list = {"k", "m", "b", "t"};
        AddPairs(list, "a", 'z');
        list.insert(list.end(), {"H", "C", "D", "E", "F", "G"});
        return list;
    }();
    return s_Suffixes;
}

// The same from the power 0 on, and further.
const std::vector<std::string>& LongSuffixes()
{
    static const std::vector<std::string> s_Suffixes = [] {
        std::vector<std::string> list = {"", "k", "m", "b", "t"};
        AddPairs(list, "a", 'z');
        AddPairs(list, "b", 'z');
        list.insert(list.end(), {"H", "C", "D", "E", "F", "G"});
        AddPairs(list, "H", 'f');
        AddPairs(list, "C", 'f');
        return list;
    }();
    return s_Suffixes;
}

double RoundHalfToEven(double value, int decimals)
{
    const double scale = std::pow(10, decimals);
    // nearbyint follows the current rounding mode, by default half to even: 0.125 with two
    // decimals gives 0.12, where Fixed would give 0.13.
    return std::nearbyint(value * scale) / scale;
}

// Up to so many significant digits, with an exponent such as "1E+20" for very large and small values.
template <class Number>
std::string General(Number value, int digits)
{
    char text[40];
    const auto end = std::to_chars(text, std::end(text), value, std::chars_format::general, digits).ptr;
    std::replace(text, end, 'e', 'E');
    return {text, end};
}

template <class Number>
Number Parse(std::string text, Number otherwise)
{
    const size_t begin = text.find_first_not_of(" \t\r\n"), last = text.find_last_not_of(" \t\r\n");
    if (begin == text.npos)
        return otherwise;
    // from_chars accepts no plus in front, so it is skipped here.
    const char* first = text.data() + begin + (text[begin] == '+');
    const char* end = text.data() + last + 1;
    Number value{};
    const auto result = std::from_chars(first, end, value);
    // The whole text must be a number in range: "12a" and an overflow both give the fallback.
    return result.ec == std::errc() && result.ptr == end ? value : otherwise;
}

} // namespace

std::string NumberUtility::FormatForUI(double number, bool showFull)
{
    // Casting a double beyond the range of int64 is undefined, so larger values take the other
    // path.
    const bool fits = std::abs(number) < 9.2e18; // into an int64
    if (fits && (showFull || std::abs(number) < 10000))
        return FormatNumber(static_cast<int64_t>(number));
    return FormatGameNumber(number);
}

std::string NumberUtility::FormatNumber(int64_t number)
{
    static constexpr std::pair<int64_t, char> units[] = {
        {1'000'000'000'000'000, 'q'}, {1'000'000'000'000, 't'}, {1'000'000'000, 'b'}, {1'000'000, 'm'}, {1000, 'k'}};
    // Runs from the largest unit down, so the first that fits is the right one: 1500000 gives
    // "1.5m". Negative numbers reach no unit and are written in full.
    for (const auto& [unit, suffix] : units)
        if (number >= unit)
            return AtMost(static_cast<double>(number) / static_cast<double>(unit), 2) + suffix;
    return std::to_string(number);
}

std::string NumberUtility::FormatGameNumber(double number)
{
    double rest = std::abs(number);
    if (rest < 1000)
        return std::to_string(static_cast<int>(number));
    const std::vector<std::string>& suffixes = GameSuffixes();
    size_t divisions = 0;
    // Stops when the suffixes run out; a still larger number then shows more digits before the
    // last suffix.
    while (rest >= 1000 && divisions < suffixes.size()) {
        rest /= 1000;
        ++divisions;
    }
    // Keeps about three significant digits: 1234567 is divided twice and gives "1.23m", ten times
    // as much gives "12.3m".
    const std::string digits = AtMost(rest, rest >= 100 ? 0 : rest >= 10 ? 1 : 2);
    return (number < 0 ? "-" : "") + digits + (divisions > 0 ? suffixes[divisions - 1] : "");
}

std::string NumberUtility::SimplifyAndRoundNumber(double number)
{
    // Written as a negation so that NaN goes this way too, instead of reaching the logarithm.
    if (!(number < 1000))
        return FormatForUI(number, false);
    // Fewer decimals for more digits in front: 5.678 gives 5.68, 56.78 gives 56.8 and 567.8 gives
    // 568. Values below 1 are settled first, since zero and negative ones have no usable
    // logarithm.
    const int decimals = number < 1 ? 2 : std::clamp(2 - static_cast<int>(std::floor(std::log10(number))), 0, 2);
    return AtMost(RoundHalfToEven(number, decimals), decimals);
}

std::string NumberUtility::SimplifyAndRoundNumber(float number)
{
    // Values below 0.01, negative ones included, keep up to seven significant digits; two decimals
    // would turn many of them into 0.
    return number < 0.01f ? General(number, 7) : SimplifyAndRoundNumber(static_cast<double>(number));
}

std::string NumberUtility::SimplifyAndRoundNumber(int64_t number)
{
    return SimplifyAndRoundNumber(static_cast<double>(number));
}

bool NumberUtility::TryParseNumberParts(int input, int& first, int& second)
{
    first = second = 0;
    if (input < 10000 || input > 99999)
        return false;
    // Drops the first of the five digits and splits the rest into pairs: 51203 gives 12 and 3.
    first = input / 100 % 100;
    second = input % 100;
    return true;
}

float NumberUtility::GetExpRangeValue(float value)
{
    // The steps must fall, as the first one reached is returned: 0.6 gives 0.5. Below 0.15 the
    // value itself comes back.
    for (const float step : {0.75f, 0.5f, 0.25f, 0.15f})
        if (value >= step)
            return step;
    return value;
}

void NumberUtility::SetDouble(std::string_view key, double value)
{
    // Seventeen significant digits are enough for GetDouble to read back exactly the same double.
    GameEntry::Setting->SetString(key, General(value, 17));
}

double NumberUtility::GetDouble(std::string_view key, double otherwise)
{
    std::string text = GameEntry::Setting->GetString(key);
    std::erase(text, ','); // between groups of digits
    return Parse(std::move(text), otherwise);
}

void NumberUtility::SetLong(std::string_view key, int64_t value)
{
    GameEntry::Setting->SetString(key, std::to_string(value));
}

int64_t NumberUtility::GetLong(std::string_view key, int64_t otherwise)
{
    return Parse(GameEntry::Setting->GetString(key), otherwise);
}

std::string NumberUtility::FormatCached(int64_t number)
{
    static std::unordered_map<int64_t, std::string> numberCache;
    if (const auto found = numberCache.find(number); found != numberCache.end())
        return found->second;
    std::string text = FormatGameNumber(static_cast<double>(number));
    // Large numbers are built anew each time, which keeps the map from growing with every high
    // amount.
    if (number <= 999999)
        numberCache[number] = text;
    return text;
}

std::string NumberUtility::FormatValue(float value)
{
    const float tenths = std::floor(value * 10) / 10;
    // Cuts to tenths instead of rounding, and leaves out a zero tenth: 2.79 gives "2.7" and 2.04
    // gives "2".
    return Fixed(tenths, tenths == std::floor(value) ? 0 : 1);
}

std::string NumberUtility::FormatLargeNumberWithSuffix(double number, int decimals)
{
    double rest = std::abs(number);
    // Rounds where FormatGameNumber cuts: 12.7 is "13" here and "12" there.
    if (rest < 1000)
        return Fixed(number, 0);
    const std::vector<std::string>& suffixes = LongSuffixes();
    size_t divisions = 0;
    // This list begins with an empty suffix, so the divisions index it directly and must stay one
    // below its size.
    while (rest >= 1000 && divisions + 1 < suffixes.size()) {
        rest /= 1000;
        ++divisions;
    }
    return (number < 0 ? "-" : "") + AtMost(rest, std::clamp(decimals, 0, 3)) + suffixes[divisions];
}

} // namespace Corvane
