#pragma once

#include "battle/entities/EntityData.h"

namespace Corvane
{

// The projectile of a ranged attack: hands the shot to the component that flies it.
class Weapon : public Entity
{
public:
    void OnShow(const framework::UserData& userData) override;
};

} // namespace Corvane
