#pragma once

#include "compiler/FigureBook.h"

#include <string>

namespace engine
{
class SkeletonRig;
}

namespace content
{

// What heroes wear is put together and dyed like a figure, but only ever seen as a picture of the same name.
inline bool IsEquipment(const Figure& figure)
{
    return figure.rig == "equipment";
}

// An SVG of 144 × 144 units.
std::string DrawEquipment(const FigureBook& book, const engine::SkeletonRig& rig, const Figure& item);

} // namespace content
