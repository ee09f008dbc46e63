#pragma once

#include "boosts/Chance.h"
#include "datatables/ProgressionTables.h"

#include <string_view>
#include <vector>

// Which prize comes next, as a rule of rates, luck and patience. It knows the table, but no saves.
namespace Corvane
{

enum class DrawItemRarity
{
    N, // bottles have none
    Common,
    Rare,
    Epic,
    Legendary,
};

// Percent of all draws.
struct HeroDrawRates
{
    float Common = 0, Rare = 0, Epic = 0, Legendary = 0, YellowBottle = 0;
};

// Draws since the last prize that was at least so rare.
struct HeroDrawPity
{
    static constexpr int RareAt = 10, EpicAt = 50, LegendaryAt = 100; // this one is sure

    int Rare = 0, Epic = 0, Legendary = 0;

    DrawItemRarity Due() const; // N while luck decides
    void Reset(DrawItemRarity drawn);
};

HeroDrawRates HeroDrawRatesOf(const std::vector<DRHeroDrawItems>& rows);

// Shortly before the sure one legendary prizes become more likely, at the cost of common ones.
HeroDrawRates RatesAfter(HeroDrawRates rates, int drawsWithoutLegendary);

// One draw. It counts in the pity. There must be rows; the first one is taken when rounding leaves the roll above all.
const DRHeroDrawItems& DrawHeroRow(const std::vector<DRHeroDrawItems>& rows, HeroDrawPity& pity, const Chance& chance);

// What a hero turns into when the player has all copies of him that he can use.
constexpr int BottlesForHero(DrawItemRarity rarity)
{
    return rarity == DrawItemRarity::Rare        ? 20
           : rarity == DrawItemRarity::Epic      ? 40
           : rarity == DrawItemRarity::Legendary ? 80
                                                 : 0;
}

DrawItemRarity DrawItemRarityOf(std::string_view name); // in any case
std::vector<std::string_view> DrawItemKinds(const DRHeroDrawItems& row);

} // namespace Corvane
