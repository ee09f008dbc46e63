#pragma once

#include "battle/entities/Entity.h"

namespace Corvane
{

// A card in the field. Nothing shows one yet.
class Card : public Entity
{
public:
    void OnShow(const framework::UserData& userData) override;
};

} // namespace Corvane
