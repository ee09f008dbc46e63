#pragma once

#include "core/entities/Entity.h"

namespace Corvane
{

// A hero as he stands on a page, large and alive.
class HeroModel : public Entity
{
};

} // namespace Corvane
