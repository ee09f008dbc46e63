#pragma once

#include "battle/entities/EntityExtension.h"

namespace Corvane
{

// The column of light in which a unit appears. It is drawn from its top, high above the ground.
inline void ShowSpawnFlash(engine::Vec3 place)
{
    constexpr int column = 70002;
    constexpr float height = 10;
    EntityExtension::ShowEffect(column, place + engine::Vec3(0, height));
}

} // namespace Corvane
