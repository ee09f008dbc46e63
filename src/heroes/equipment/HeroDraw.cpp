/*
 * Decides which row of the prize table one draw gives. DrawHeroRow first counts the draw in the
 * pity and asks whether a rarity is due. If so, SureRow picks among the rows that fit; otherwise
 * RolledRow walks the table with the rates that RatesAfter has adjusted. The pity is the only
 * state that lasts from draw to draw, and the caller keeps it.
 */
#include "heroes/equipment/HeroDraw.h"

#include "engine/base/EnumNames.h"
#include "heroes/equipment/SameWord.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace Corvane
{
namespace
{

constexpr int RisesFrom = 80;                       // draws without a legendary prize
constexpr float RisePerDraw = 2, LegendaryMax = 10; // percent

bool HoldsItems(const DRHeroDrawItems& row)
{
    return std::ranges::any_of(DrawItemKinds(row),
                               [](auto kind) { return IsSameWord(kind, "HeroEquipment") || IsSameWord(kind, "Hero"); });
}

float RateOf(const DRHeroDrawItems& row, const HeroDrawRates& rates)
{
    switch (DrawItemRarityOf(row.ItemRarity)) {
    case DrawItemRarity::Common:
        return rates.Common;
    case DrawItemRarity::Rare:
        return rates.Rare;
    case DrawItemRarity::Epic:
        return rates.Epic;
    case DrawItemRarity::Legendary:
        return rates.Legendary;
    default:
        return row.ItemRate;
    }
}

// Null means that no item row has the due rarity; DrawHeroRow then lets luck decide. The pointer
// leads into rows and must not outlive them.
const DRHeroDrawItems* SureRow(const std::vector<DRHeroDrawItems>& rows, DrawItemRarity due, const Chance& chance)
{
    std::vector<int> fitting;
    for (size_t i = 0; i < rows.size(); ++i)
        if (HoldsItems(rows[i]) && DrawItemRarityOf(rows[i].ItemRarity) == due)
            fitting.push_back(static_cast<int>(i));
    return fitting.empty() ? nullptr : &rows[static_cast<size_t>(chance.OneOf(fitting))];
}

const DRHeroDrawItems& RolledRow(const std::vector<DRHeroDrawItems>& rows, const HeroDrawRates& rates,
                                 const Chance& chance)
{
    // The roll, in hundredths of a percent, is held against a running sum. With rows worth 60, 30
    // and 10, a roll of 75 passes the first at 60 and stops at the second, at 90.
    const float roll = std::nearbyint(chance.Percent() * 100) / 100;
    float sum = 0;
    for (const DRHeroDrawItems& row : rows)
        if (roll <= (sum += RateOf(row, rates)))
            return row;
    return rows.front();
}

} // namespace

// The rarest prize that is due goes first. A count past its limit stays due, so a prize that no
// row could grant is tried again on the next draw.
DrawItemRarity HeroDrawPity::Due() const
{
    return Legendary >= LegendaryAt ? DrawItemRarity::Legendary
           : Epic >= EpicAt         ? DrawItemRarity::Epic
           : Rare >= RareAt         ? DrawItemRarity::Rare
                                    : DrawItemRarity::N;
}

// A rarer prize also ends the lesser waits: an epic one clears Rare and Epic but lets Legendary
// count on. N clears nothing.
void HeroDrawPity::Reset(DrawItemRarity drawn)
{
    if (drawn >= DrawItemRarity::Rare)
        Rare = 0;
    if (drawn >= DrawItemRarity::Epic)
        Epic = 0;
    if (drawn == DrawItemRarity::Legendary)
        Legendary = 0;
}

HeroDrawRates HeroDrawRatesOf(const std::vector<DRHeroDrawItems>& rows)
{
    HeroDrawRates rates;
    for (const DRHeroDrawItems& row : rows) {
        const DrawItemRarity rarity = DrawItemRarityOf(row.ItemRarity);
        (!HoldsItems(row)                      ? rates.YellowBottle
         : rarity == DrawItemRarity::Legendary ? rates.Legendary
         : rarity == DrawItemRarity::Epic      ? rates.Epic
         : rarity == DrawItemRarity::Rare      ? rates.Rare
                                               : rates.Common) = row.ItemRate;
    }
    return rates;
}

HeroDrawRates RatesAfter(HeroDrawRates rates, int drawsWithoutLegendary)
{
    if (drawsWithoutLegendary < RisesFrom)
        return rates;
    // The count of 80 already adds 2 points. From a rate of 1 that gives 3, a count of 83 gives 9,
    // and at 84 the limit cuts 11 down to 10.
    const float risen = rates.Legendary + RisePerDraw * static_cast<float>(drawsWithoutLegendary - RisesFrom + 1);
    const float before = std::exchange(rates.Legendary, std::min(risen, LegendaryMax));
    // Common gives up what Legendary gained after the limit, so the sum of both stays the same
    // unless Common would fall below zero.
    rates.Common = std::max(rates.Common - (rates.Legendary - before), 0.0f);
    return rates;
}

const DRHeroDrawItems& DrawHeroRow(const std::vector<DRHeroDrawItems>& rows, HeroDrawPity& pity, const Chance& chance)
{
    ++pity.Rare;
    ++pity.Epic;
    ++pity.Legendary;
    const DrawItemRarity due = pity.Due();
    const DRHeroDrawItems* row = due != DrawItemRarity::N ? SureRow(rows, due, chance) : nullptr;
    if (!row)
        row = &RolledRow(rows, RatesAfter(HeroDrawRatesOf(rows), pity.Legendary), chance);
    // Bottles leave all three counts running.
    if (HoldsItems(*row))
        pity.Reset(DrawItemRarityOf(row->ItemRarity));
    return *row;
}

DrawItemRarity DrawItemRarityOf(std::string_view name)
{
    return engine::EnumNames::FindAnyCase<DrawItemRarity>(name).value_or(DrawItemRarity::N);
}

std::vector<std::string_view> DrawItemKinds(const DRHeroDrawItems& row)
{
    std::vector<std::string_view> kinds;
    for (std::string_view rest = row.ItemType; !rest.empty();) {
        const size_t end = std::min(rest.find(','), rest.size());
        std::string_view kind = rest.substr(0, end);
        // The views point into row.ItemType, so the row must outlive them. A kind of blanks only
        // becomes empty here, and in the next line npos + 1 wraps to 0, which removes nothing
        // more.
        kind.remove_prefix(std::min(kind.find_first_not_of(' '), kind.size()));
        kind.remove_suffix(kind.size() - (kind.find_last_not_of(' ') + 1));
        kinds.push_back(kind);
        rest.remove_prefix(std::min(end + 1, rest.size()));
    }
    return kinds;
}

} // namespace Corvane
