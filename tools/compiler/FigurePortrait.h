#pragma once

#include "compiler/FigureBook.h"

#include <string>

namespace engine
{
class SkeletonRig;
}

namespace content
{

// A whole figure as one drawing, in a moment of one of its movements ("" for standing still). It is a group of shapes
// to put into an SVG: the skeleton's origin is at (0, 0), and 100 units are one unit of the world.
std::string Portrait(const FigureBook& book, const engine::SkeletonRig& rig, const Figure& figure,
                     const std::string& skin = "", const std::string& clip = "", float time = 0);

} // namespace content
