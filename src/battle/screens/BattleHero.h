#pragma once

#include "battle/entities/Entity.h"

namespace Corvane
{

// The button of a hero in the battle bar.
class BattleHero : public Entity
{
public:
    void HideEffect() {} // of a button that can be used: it has none yet
};

} // namespace Corvane
