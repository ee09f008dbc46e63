// The timetables of sprite animations.

#include "engine/anim/SpriteAnimation.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

namespace engine
{
namespace
{

Curve Make(const char* text, bool repeats = false)
{
    return Curve(Json::parse(text), repeats);
}

// Measures across two milliseconds around the moment, so it must stay at least 0.001 away from an
// end: at 0.999 it reaches just up to 1.
float Slope(const Curve& curve, float seconds)
{
    return (curve.At(seconds + 0.001f).x - curve.At(seconds - 0.001f).x) / 0.002f;
}

TEST(Curve, ReadsConstantsAndKeys)
{
    // One number fills both axes and a pair gives x and y. A key puts its time first, then one or
    // two values.
    EXPECT_EQ(Make("2").At(5), Vec2(2, 2));
    EXPECT_EQ(Make("[1, 3]").At(5), Vec2(1, 3));
    EXPECT_EQ(Make("[[0, 1], [1, 4]]").At(1), Vec2(4, 4));
    EXPECT_EQ(Make("[[0, 1, 2], [1, 4, 5]]").At(0), Vec2(1, 2));
}

TEST(Curve, MeetsItsKeysAndNeverPassesThem)
{
    const Curve jump = Make("[[0, 0], [0.2, 10], [0.3, 10], [1, -2]]");
    // Before the first key and after the last the curve holds their values.
    EXPECT_EQ(jump.At(-1).x, 0);
    EXPECT_FLOAT_EQ(jump.At(0.2f).x, 10);
    EXPECT_FLOAT_EQ(jump.At(0.25f).x, 10);
    EXPECT_EQ(jump.At(9).x, -2);
    // Smoothing may not overshoot: the rise to 10 never turns back, and the fall to -2 stays above
    // it. The small margin is for rounding.
    float last = 0;
    for (float t = 0; t <= 0.2f; t += 0.005f) {
        EXPECT_GE(jump.At(t).x, last);
        EXPECT_LE(jump.At(t).x, 10.0001f);
        last = jump.At(t).x;
    }
    for (float t = 0.3f; t <= 1; t += 0.01f)
        EXPECT_GE(jump.At(t).x, -2.0001f);
}

TEST(Curve, ComesToRestUnlessItRepeats)
{
    EXPECT_NEAR(Slope(Make("[[0, 0], [1, 5]]"), 0.999f), 0, 0.05f);
    // A repeating curve keeps its full 360 a second at both ends, so the turn shows no halt where
    // it begins anew.
    const Curve wheel = Make("[[0, 0], [1, 360]]", true);
    EXPECT_NEAR(Slope(wheel, 0.002f), 360, 1);
    EXPECT_NEAR(Slope(wheel, 0.998f), 360, 1);
}

} // namespace
} // namespace engine
