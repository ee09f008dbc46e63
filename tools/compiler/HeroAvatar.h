#pragma once

#include "compiler/FigureBook.h"

#include <string>
#include <string_view>

namespace engine
{
class SkeletonRig;
}

namespace content
{

// The picture that buttons and screens show of a hero, by the name of his figure; empty for everybody else.
std::string AvatarName(std::string_view figure);

// His head and shoulders in a round frame, as an SVG.
std::string DrawAvatar(const FigureBook& book, const engine::SkeletonRig& rig, const Figure& hero);

} // namespace content
