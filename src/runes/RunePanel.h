#pragma once

#include "battle/entities/Entity.h"

namespace Corvane
{

// The runes' page of the card tab. The tab shows it once, and from then on only switches it on and off.
class RunePanel : public Entity
{
};

} // namespace Corvane
