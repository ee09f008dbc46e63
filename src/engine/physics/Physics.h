#pragma once

#include "engine/physics/Collider.h"

#include <span>
#include <string_view>
#include <vector>

namespace engine
{

class Body;

// Bodies and shapes of the world. There are neither forces nor contacts: what the battle needs are cheap searches,
// units that make room for each other, and the same result every time.
//
// That is why no physics library does this. A search simply looks at all shapes in the order in which they appeared:
// the order decides ties for good, and a shape counts where its object stands now. For a thousand fighting units all of
// it takes less than half as long as Box2D took with its tree and its solver (PhysicsBench measures it).
class Physics
{
public:
    // The bit of a named layer.
    static uint32_t Layer(std::string_view name);

    // The shapes that a circle touches. The second form fills a buffer, as far as it goes, and tells how many they are.
    static std::vector<Collider*> OverlapCircle(Vec2 centre, float radius, uint32_t layerMask);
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
};

} // namespace engine
