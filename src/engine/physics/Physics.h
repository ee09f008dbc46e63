#pragma once

#include <span>
#include <string_view>

#include "engine/physics/Collider.h"

namespace engine
{

class Body;

// Bodies and shapes of the world. There are neither forces nor contacts: what the battle needs are cheap searches, units
// that make room for each other, and the same result every time.
//
// A search looks at all shapes of the wanted layers in the order in which they appeared. With a thousand units that takes
// a few microseconds, less than keeping a tree up to date would, and the order decides ties for good.
class Physics
{
public:
    // The bit of a named layer.
    static uint32_t Layer(std::string_view name);

    // Fills the buffer with the shapes that a circle touches, in the order in which they appeared. A shape counts where
    // its object stands now.
    static int OverlapCircle(Vec2 centre, float radius, uint32_t layerMask, std::span<Collider*> found);

    // Once a frame; stands still with the game.
    static void Step(float seconds);

private:
    friend class Body;
    friend class Collider;
    static void Add(Collider& collider);
    static void Remove(Collider& collider);
    static void Add(Body& body);
    static void Remove(Body& body);
    static void Separate(float seconds);
};

} // namespace engine
