/*
 * Shows a card like any other entity, and logs an error when it was not given a CardData.
 */
#include "battle/entities/Card.h"

#include "battle/entities/CardData.h"
#include "engine/base/Log.h"

namespace Corvane
{

REGISTER_COMPONENT(Card);

void Card::OnShow(const framework::UserData& userData)
{
    Entity::OnShow(userData);
    if (!GetData<CardData>())
        engine::Log::Error("Targetable object data is invalid.");
}

} // namespace Corvane
