#pragma once

#include "battle/entities/EntityData.h"

namespace Corvane
{

// An enemy as an entity: hands the data of its show to the components beside it.
class GFEnemy : public Entity
{
public:
    void OnShow(const framework::UserData& userData) override;
    void OnHide(bool isShutdown, const framework::UserData& userData) override;

    void OnDie();
};

} // namespace Corvane
