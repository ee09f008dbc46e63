/*
 * Gives a card entity a view of a CardBO that lives elsewhere. It holds a reference and no copy,
 * so the getters follow later changes, and SetLevel and SetDamage alter the player's own card.
 */
#pragma once

#include "battle/entities/EntityData.h"
#include "cards/CardBO.h"

namespace Corvane
{

// A card as an entity stands for one that the player owns, which outlives it.
struct CardData : EntityData
{
    CardData(int entityId, int typeId, CardBO& card) : EntityData(entityId, typeId), cardBO(card) {}

    CardBO& cardBO;

    int CardId() const { return cardBO.CardId; }
    CardColor Color() const { return cardBO.Color; }
    int Level() const { return cardBO.Level(); }
    void SetLevel(int level) { cardBO.SetLevel(level); }
    int BuyCount() const { return cardBO.BuyCount; }
    int RemainBuyCount() const { return cardBO.RemainBuyCount; }
    bool FirstGet() const { return cardBO.FirstGet; }

    float Damage() const { return cardBO.Damage; }
    void SetDamage(float damage)
    {
        // A negative value is dropped and the old damage stays, while 0 is accepted. NaN fails the
        // comparison too.
        if (damage >= 0)
            cardBO.Damage = damage;
    }
    float Health() const { return cardBO.Health; }
    float HouseHealth() const { return cardBO.House; }
    float FoodProduction() const { return cardBO.Food; }
    float GoldAcquisition() const { return cardBO.Coin; }
};

} // namespace Corvane
