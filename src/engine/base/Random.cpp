/*
 * Draws all numbers from one shared 64-bit state, which Next advances by one step. The ranges and
 * shapes build on Next, so results depend on the seed and on the order of all draws.
 */
#include "engine/base/Random.h"

namespace engine
{

void Random::Seed(uint64_t seed)
{
    s_State = seed + 0x9e3779b97f4a7c15ULL;
    // Next returns a number made from the state before its step, so one is discarded to mix the
    // seed in.
    Next();
}

// PCG: a linear generator whose upper bits are shuffled by its state.
uint32_t Random::Next()
{
    const uint64_t old = s_State;
    s_State = old * 6364136223846793005ULL + 1442695040888963407ULL;
    const auto mixed = static_cast<uint32_t>(((old >> 18) ^ old) >> 27);
    const auto turn = static_cast<uint32_t>(old >> 59);
    // Rotates right; the mask turns a shift by 32, undefined when turn is 0, into 0.
    return (mixed >> turn) | (mixed << (-turn & 31));
}

float Random::Range(float min, float max)
{
    // 24 bits fit a float exactly, and the largest value divided by steps is 1, so max can be
    // reached.
    constexpr uint32_t steps = (1u << 24) - 1;
    return min + (max - min) * (static_cast<float>(Next() >> 8) / steps);
}

int Random::Range(int min, int max)
{
    const uint64_t count = static_cast<uint64_t>(static_cast<int64_t>(max) - min + 1);
    // The upper half of the product scales without a division: for 1 to 6, a draw of 0x80000000
    // gives 3 and so 4.
    return static_cast<int>(min + static_cast<int64_t>(Next() * count >> 32));
}

Vec2 Random::InsideDisc()
{
    const float angle = Range(0.0f, 2 * Pi);
    // Area grows with the square of the radius; without the root, points would crowd the centre.
    const float radius = std::sqrt(Range(0.0f, 1.0f));
    return {std::cos(angle) * radius, std::sin(angle) * radius};
}

Vec3 Random::InsideSphere()
{
    const float z = Range(-1.0f, 1.0f);
    const float angle = Range(0.0f, 2 * Pi);
    // Volume grows with the cube, hence the cube root.
    const float radius = std::cbrt(Range(0.0f, 1.0f));
    const float flat = std::sqrt(1 - z * z);
    return Vec3(std::cos(angle) * flat, std::sin(angle) * flat, z) * radius;
}

} // namespace engine
