#pragma once

#include "engine/platform/Sprite.h"
#include "engine/scene/Template.h"

#include <vector>

namespace framework
{

// Every picture that the template names. Whoever holds them keeps their textures in memory.
std::vector<engine::SpriteRef> PicturesOf(const engine::TemplateNode& node);

} // namespace framework
