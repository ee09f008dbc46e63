#pragma once

#include "battle/entities/Entity.h"

namespace Corvane
{

// A mine on the field. Nobody can lay one yet.
class BattleMine : public Entity
{
};

} // namespace Corvane
