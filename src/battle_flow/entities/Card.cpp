/*
 * Checks that a card is shown with CardData and logs an error otherwise; the card stays shown.
 */
#include "battle_flow/entities/Card.h"

#include "core/entities/CardData.h"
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
