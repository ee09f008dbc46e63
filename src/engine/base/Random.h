#pragma once

#include <cstdint>

#include "engine/base/Math.h"

namespace engine
{

// The one source of chance. The same seed gives the same game.
class Random
{
public:
    static void Seed(uint64_t seed);

    static uint32_t Next();

    // Both ends are included.
    static float Range(float min, float max);
    static int Range(int min, int max);

    // Uniform by area and by volume, radius 1.
    static Vec2 InsideDisc();
    static Vec3 InsideSphere();

private:
    static inline uint64_t s_State = 0x853c49e6748fea9bULL;
};

} // namespace engine
