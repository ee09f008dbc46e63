#pragma once

#include <cstdint>

namespace engine
{

// World objects draw layer by layer, and within a layer the far ones (larger z) first.
enum class Layer : uint8_t
{
    Map,
    Buildings,
    Units,
    Bars,
    Projectiles,
    Effects,
    Numbers,
    Suns,
};

} // namespace engine
