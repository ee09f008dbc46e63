#pragma once

#include "engine/scene/SceneObject.h"

namespace Corvane
{

// Over every screen, and below films: there fly rewards, which would else dive below the bar that bears their counter.
class AboveScreens
{
public:
    static engine::SceneObject& Canvas();

    // Moves a thing of the field over the counters, but below all that opens. It stays where it is seen, and as large.
    // Answers the pixels of a field's unit.
    static float Lift(engine::SceneObject& object);
};

} // namespace Corvane
