#pragma once

#include "battle/entities/Entity.h"

namespace Corvane
{

// The button of a skill in the battle bar.
class BattleSkill : public Entity
{
public:
    void HideEffect() {} // of a button that can be used: it has none yet
};

} // namespace Corvane
