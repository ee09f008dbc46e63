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
    Heroes, // never lost in a crowd; among soldiers each of them would cut the crowd's batch in two besides
    Projectiles,
    Effects,
    Numbers,
    Bars, // no blow and no number hides how much health is left
    Suns,
};

} // namespace engine
