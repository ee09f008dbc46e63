/*
 * Pins down how numbers turn into short texts: where a suffix begins, how many digits stay, and
 * whether the rest is rounded or cut. The formatters differ in these points on purpose of their
 * callers' screens or not, so their tables must not be merged. Other tests split a number into
 * parts, find the step below a value, and send wide numbers through the settings as text. That
 * last test needs a SettingComponent behind GameEntry::Setting and clears the world when it is
 * done.
 */
#include "core/NumberUtility.h"

#include "core/GameEntry.h"
#include "engine/scene/World.h"

#include <cmath>
#include <gtest/gtest.h>
#include <limits>

namespace Corvane
{
namespace
{

TEST(NumberUtilityTest, GameNumbers)
{
    // With a suffix three digits stay, rounded: 12350 gives 12.4k. The suffix is chosen before
    // rounding, so 999950 becomes 999.95 and then "1000k", not "1m". Below 1000 the fraction is
    // cut, and -0.5 loses its sign as well. From 1e15 on the suffixes are pairs of letters, and
    // 1e111 still uses the G of 1e108.
    const std::pair<double, const char*> cases[] = {
        {0, "0"},         {999, "999"},     {1000, "1k"},      {1500, "1.5k"},   {12345, "12.3k"},
        {12350, "12.4k"}, {123456, "123k"}, {999950, "1000k"}, {1125, "1.13k"},  {1234567, "1.23m"},
        {1e12, "1t"},     {1e15, "1aa"},    {2.5e16, "25aa"},  {-1500, "-1.5k"}, {-999.9, "-999"},
        {1e110, "100G"},  {1e111, "1000G"}, {2e33, "2ag"},     {-0.5, "0"},
    };
    for (const auto& [number, text] : cases)
        EXPECT_EQ(NumberUtility::FormatGameNumber(number), text) << number;
}

TEST(NumberUtilityTest, ShortNumbers)
{
    // Negative numbers are not shortened here, unlike in FormatGameNumber, and 1e15 is "q" instead
    // of "aa".
    const std::pair<int64_t, const char*> cases[] = {
        {999, "999"},
        {1000, "1k"},
        {1234, "1.23k"},
        {999999, "1000k"},
        {1500000, "1.5m"},
        {2'000'000'000, "2b"},
        {1'000'000'000'000'000, "1q"},
        {-5000, "-5000"},
    };
    for (const auto& [number, text] : cases)
        EXPECT_EQ(NumberUtility::FormatNumber(number), text) << number;
}

TEST(NumberUtilityTest, NumbersOnScreens)
{
    EXPECT_EQ(NumberUtility::FormatForUI(1234, false), "1.23k");
    EXPECT_EQ(NumberUtility::FormatForUI(12345, false), "12.3k");
    // With true, two decimals stay where false leaves one: 12.346 becomes 12.35.
    EXPECT_EQ(NumberUtility::FormatForUI(12346, true), "12.35k");
    EXPECT_EQ(NumberUtility::FormatForUI(9999.9, false), "10k");
    // An int64_t ends near 9.2e18, so a value like this has to be formatted without passing
    // through one.
    EXPECT_EQ(NumberUtility::FormatForUI(1e25, true), "10ad") << "no integer holds it";
}

TEST(NumberUtilityTest, RoundedNumbers)
{
    // The decimals shrink as the number grows: 3.456 keeps two, 45.67 one. 0.125 lies exactly
    // halfway and goes to the even 0.12. 999.6 rounds to 1000 without a suffix, since it was below
    // 1000 when that was decided.
    const std::pair<double, const char*> cases[] = {
        {0.125, "0.12"}, {3.456, "3.46"},         {45.67, "45.7"}, {999.6, "1000"}, {1000, "1k"},
        {100, "100"},    {-5000.126, "-5000.13"}, {0, "0"},        {-0.001, "0"},
    };
    for (const auto& [number, text] : cases)
        EXPECT_EQ(NumberUtility::SimplifyAndRoundNumber(number), text) << number;
    EXPECT_EQ(NumberUtility::SimplifyAndRoundNumber(0.005f), "0.005");
    // 0.15f is a little more than 0.15, and that excess must not show in the product.
    EXPECT_EQ(NumberUtility::SimplifyAndRoundNumber(0.15f * 100), "15");
    EXPECT_EQ(NumberUtility::SimplifyAndRoundNumber(int64_t(12345)), "12.3k");
    // NaN fails every comparison with a limit, so it is asked merely that some text comes back.
    EXPECT_FALSE(NumberUtility::SimplifyAndRoundNumber(std::nan("")).empty());
}

TEST(NumberUtilityTest, PartsAndSteps)
{
    int first = 0, second = 0;
    // Of five digits the middle two and the last two are the parts: 1 02 03 gives 2 and 3.
    EXPECT_TRUE(NumberUtility::TryParseNumberParts(10203, first, second));
    EXPECT_EQ(std::pair(first, second), std::pair(2, 3));
    for (const int other : {9999, 100000}) {
        EXPECT_FALSE(NumberUtility::TryParseNumberParts(other, first, second));
        // The parts held 2 and 3 before the first failure, so the zeros show that failing resets
        // them.
        EXPECT_EQ(std::pair(first, second), std::pair(0, 0));
    }
    // A value goes down to the step it has reached, not to the nearest: 0.74 gives 0.5 although
    // 0.75 is closer.
    const std::pair<float, float> steps[] = {{0.1f, 0.1f}, {0.15f, 0.15f}, {0.3f, 0.25f}, {0.74f, 0.5f}, {1.2f, 0.75f}};
    for (const auto& [value, step] : steps)
        EXPECT_EQ(NumberUtility::GetExpRangeValue(value), step);
}

TEST(NumberUtilityTest, LongSuffixes)
{
    EXPECT_EQ(NumberUtility::FormatLargeNumberWithSuffix(12345, 1), "12.3k");
    EXPECT_EQ(NumberUtility::FormatLargeNumberWithSuffix(1e15, 2), "1aa");
    EXPECT_EQ(NumberUtility::FormatLargeNumberWithSuffix(-2e222, 0), "-2Cf");
    // Cut after one decimal, not rounded, and a zero left there is dropped.
    EXPECT_EQ(NumberUtility::FormatValue(2.99f), "2.9");
    EXPECT_EQ(NumberUtility::FormatValue(3.04f), "3");
}

TEST(NumberUtilityTest, WideNumbersInTheSettings)
{
    GameEntry::Setting = &engine::SceneObject::Create("settings").Add<framework::SettingComponent>();
    for (const double value : {0.1, -1e-7, 1e20, 123456789012345680.0, 1e111}) {
        NumberUtility::SetDouble("number", value);
        EXPECT_EQ(NumberUtility::GetDouble("number", 7), value);
    }
    NumberUtility::SetDouble("number", 0.1);
    // Seventeen digits are enough to give back the very same double, which the exact comparison
    // above relies on.
    EXPECT_EQ(GameEntry::Setting->GetString("number"), "0.10000000000000001");
    NumberUtility::SetDouble("number", 1e20);
    EXPECT_EQ(GameEntry::Setting->GetString("number"), "1E+20");
    // The smallest value has no positive counterpart in int64_t, so reading it must not build the
    // number first and negate it later.
    NumberUtility::SetLong("number", std::numeric_limits<int64_t>::min());
    EXPECT_EQ(NumberUtility::GetLong("number", 7), std::numeric_limits<int64_t>::min());

    // Spaces around the number, a plus and commas between digits are accepted. Text that is no
    // number as a whole, such as "12x", gives the default instead of its readable start.
    const std::pair<const char*, double> readable[] = {{" +1,234.5 ", 1234.5}, {"abc", 7}, {"", 7}, {"12x", 7}};
    for (const auto& [text, value] : readable) {
        GameEntry::Setting->SetString("number", text);
        EXPECT_EQ(NumberUtility::GetDouble("number", 7), value) << text;
    }
    GameEntry::Setting->SetString("number", "abc");
    EXPECT_EQ(NumberUtility::GetLong("number", 7), 7);
    EXPECT_EQ(NumberUtility::GetLong("absent", 7), 7);
    engine::World::Clear();
}

} // namespace
} // namespace Corvane
