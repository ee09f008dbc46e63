#pragma once

#include "core/entities/Entity.h"

namespace Corvane
{

// A card in the field. Nothing shows one yet.
class Card : public Entity
{
public:
    void OnShow(const framework::UserData& userData) override;
};

} // namespace Corvane
