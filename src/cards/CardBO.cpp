/*
 * Turns a row of the card table into a card and computes what it is worth at a level. Read refuses
 * a row whose colour is unknown, and BoostAt derives each level from the first one, so no level's
 * value is stored.
 */
#include "cards/CardBO.h"

#include "boosts/CollectionRules.h"
#include "datatables/ProgressionTables.h"
#include "engine/base/EnumNames.h"

namespace Corvane
{

std::optional<CardDO> CardDO::Read(const DRCardHero& row)
{
    const auto color = engine::EnumNames::Find<CardColor>(row.Color);
    if (!color)
        return {};
    CardDO card{
        .CardId = row.Id,
        .Color = *color,
        .Rarity = row.Rarity,
        .Name = row.Name,
        .Description = row.Description,
        .Damage = std::max(row.Damage, 0.0f),
        .DamageBonus = row.DamegeBonus,
        .Health = row.Health,
        .HealthBonus = row.HealthBonus,
        .Food = row.Food,
        .FoodBonus = row.FoodBonus,
        .Coin = row.Coin,
        .CoinBonus = row.CoinBonus,
        .House = row.House,
        .HouseBonus = row.HouseBonus,
    };
    return card;
}

float CardDO::BoostAt(CardAttribute attribute, int level) const
{
    // The first level takes no step, and a level below 1 counts as the first.
    const int steps = std::max(level, 1) - 1;
    // The bonus is a factor here: a boost of 1.2 with a bonus of 1.1 is 1.2 * 1.1 * 1.1 = 1.452 at
    // level 3, before rounding. A boost of 0 stays 0 at each level.
    const auto grown = [steps](float boost, float bonus) {
        return RoundBoost(steps == 0 ? boost : boost * std::pow(static_cast<double>(bonus), steps), 2);
    };
    switch (attribute) {
    case CardAttribute::damage:
        return grown(Damage, DamageBonus);
    case CardAttribute::health:
        return grown(Health, HealthBonus);
    case CardAttribute::food:
        return grown(Food, FoodBonus);
    case CardAttribute::house:
        return grown(House, HouseBonus);
    // Coins grow by adding: 0.5 with a bonus of 0.1 makes 0.7 at level 3.
    case CardAttribute::coin:
        return RoundBoost(Coin + CoinBonus * static_cast<float>(steps), 2);
    default:
        return 0;
    }
}

} // namespace Corvane
