#pragma once

#include "compiler/FigureBook.h"

#include <string>
#include <vector>

namespace content
{

constexpr int Hold = 4; // the ease that keeps a value until the next key

// Figures that play in a scene: all their bones and slots become part of it, as "chief/head", and their movements run
// one after the other.

// Adds the actor's bones below `place`, on which he stands with his feet, and his slots on top of what is there.
void AddActor(nlohmann::ordered_json& scene, const std::string& name, size_t place, const nlohmann::ordered_json& rig,
              const Figure& actor);

// What an actor does from a time on, until the next begins.
struct Act
{
    double from = 0;
    std::string movement; // one of his rig's
    double speed = 1;
};

// Writes the keys of these movements into a scene's own one. A bone that the next act leaves alone goes back to its
// rest.
void AddActs(nlohmann::ordered_json& clip, const std::string& name, const nlohmann::ordered_json& rig,
             const std::vector<Act>& acts, double length);

} // namespace content
