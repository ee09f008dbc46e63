#pragma once

#include "boosts/CardAttribute.h"
#include "boosts/CardColor.h"

#include <algorithm>
#include <array>
#include <optional>
#include <string>

namespace Corvane
{

struct DRCardHero;

// The attributes that cards raise.
inline constexpr std::array CardBoosts = {CardAttribute::damage, CardAttribute::health, CardAttribute::food,
                                          CardAttribute::coin, CardAttribute::house};

// A card of the catalogue. A boost is what the first level is worth, 0 for none; its bonus comes with each further
// level.
struct CardDO
{
    int CardId = 0;
    CardColor Color = CardColor::Gray;
    std::string Rarity, Name, Description; // text keys, so that the card speaks the language of the moment
    float Damage = 0, DamageBonus = 0;
    float Health = 0, HealthBonus = 0;
    float Food = 0, FoodBonus = 0;
    float Coin = 0, CoinBonus = 0;
    float House = 0, HouseBonus = 0;

    static std::optional<CardDO> Read(const DRCardHero& row); // none when there is no such colour
    float BoostAt(CardAttribute attribute, int level) const;
};

// A card that the player owns.
struct CardBO : CardDO
{
    CardBO() = default;
    explicit CardBO(const CardDO& card) : CardDO(card) {}

    int BuyCount = 0, RemainBuyCount = 0; // copies, and those that no level has taken yet
    bool FirstGet = false;                // it came with the last draw

    int Level() const { return std::max(m_Level, 1); }
    void SetLevel(int level)
    {
        if (level > 0)
            m_Level = level;
    }

private:
    int m_Level = 0;
};

} // namespace Corvane
